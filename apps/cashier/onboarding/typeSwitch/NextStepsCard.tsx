import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { SettingsCard } from '../../kit/settings/SettingsCard';
import { SettingsRow } from '../../kit/settings/SettingsRow';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { TextLink } from '../../session/signin/TextLink';
import { openView } from '../../shell/currentView';
import { requestSettingsPanel } from '../../shell/settingsPanel';
import { dismissVerticalNextSteps, useVerticalNextSteps } from './nextSteps';

/** After another kind of business was chosen: its menu, its tax and what it can do. */
export function NextStepsCard({ outletId }: { outletId: string }) {
  const t = useT();
  const { textMuted } = useThemeOnly();
  const next = useVerticalNextSteps(outletId);
  if (!next) return null;
  const chevron = <I.Chevron size={18} color={textMuted} />;
  return (
    <SettingsCard
      icon={I.Sparkles}
      title={t('vswitch.nextSteps.title')}
      right={
        <TextLink label={t('vswitch.nextSteps.dismiss')} onPress={() => dismissVerticalNextSteps(outletId)} />
      }
    >
      <SettingsRow label={t('vswitch.nextSteps.items')} onPress={() => openView('menu')}>
        {chevron}
      </SettingsRow>
      <SettingsRow
        label={t('vswitch.nextSteps.tax')}
        desc={t(next.pb1 === 'on' ? 'vswitch.nextSteps.pb1On' : 'vswitch.nextSteps.pb1Off')}
        onPress={() => requestSettingsPanel('tax')}
        last={!next.features}
      >
        {chevron}
      </SettingsRow>
      {next.features && (
        <SettingsRow
          label={t('vswitch.nextSteps.features')}
          onPress={() => requestSettingsPanel('features')}
          last
        >
          {chevron}
        </SettingsRow>
      )}
    </SettingsCard>
  );
}
