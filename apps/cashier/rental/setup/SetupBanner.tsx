/*
 * Points to the rental panel of the settings when a saved draft has a step to go on with, or when
 * the outlet still awaits its rental. The unfinished draft decides the wording if both hold.
 */
import { fetchSetupDraft } from '../../api/rental/rentalConfig';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { useFetched } from '../../kit/load/useFetched';
import { useCan } from '../../session/permissions/useCan';
import { requestSettingsPanel } from '../../shell/settingsPanel';
import { NoticeRow } from '../board/NoticeRow';
import { useAwaitsRental } from './useAwaitsRental';
import { bannerStep } from './wizardModel';

/** Whoever hasn't begun to set up a rental, or stopped in the middle, finds the way there. */
export function SetupBanner({ outletId }: { outletId: string }) {
  const t = useT();
  const mayManage = useCan('rental.config.manage');
  const awaitsRental = useAwaitsRental();
  // Without the permission nothing is requested and the result is false, which reads like having
  // no draft. Another outlet or a changed permission fetches anew.
  const saved = useFetched(() => mayManage && fetchSetupDraft(outletId), [outletId, mayManage]);
  const step = saved?.draft ? bannerStep(saved, mayManage) : null;
  if (step === null && !awaitsRental) return null;
  return (
    <NoticeRow text={step === null ? t('rental.notice.none') : t('rental.notice.unfinishedTpl', { n: step })}>
      <GhostButton onPress={() => requestSettingsPanel('rental')}>
        {t(step === null ? 'rental.notice.setUp' : 'rental.notice.goOn')}
      </GhostButton>
    </NoticeRow>
  );
}
