import type { Outlet } from '@meradin/wire/outlet/outlets';
import { applyTypeSetup } from '../../api/onboarding/typeSetup';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { seedTypePack } from '../../catalog/starterMenu/seedTypePack';
import { useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { useAttempt } from '../../kit/load/useAttempt';
import { Note } from '../../kit/settings/Note';
import { SettingsCard } from '../../kit/settings/SettingsCard';

/** Gives a service what belongs to its type, its usual list too. What its owner has switched off meanwhile stays off. */
export function TypeResumeCard({ outlet, name }: { outlet: Outlet; name: string }) {
  const t = useT();
  const { busy, problem, attempt } = useAttempt();
  const { id, business_type = '' } = outlet;
  return (
    <SettingsCard
      icon={I.Sparkles}
      title={t('setupList.resumeTpl', { name })}
      desc={t('setupList.resumeHint')}
    >
      {problem && <Note tone="danger">{problem}</Note>}
      <PrimaryCta
        size="md"
        label={t(problem ? 'common.retry' : 'setupList.resume')}
        busy={busy}
        onPress={() =>
          void attempt(async () => {
            await applyTypeSetup(id, { business_type, resume: true });
            await seedTypePack(getTillOutlet() ?? outlet);
          })
        }
      />
    </SettingsCard>
  );
}
