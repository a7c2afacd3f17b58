import type { SiteOrderSettings } from '@meradin/wire/guests/siteRequests';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { SettingsCard } from '../../kit/settings/SettingsCard';
import { ReasonRows } from './ReasonRows';

/** Why somebody is turned down, as they read it. */
export function ReasonsCard(props: {
  settings: SiteOrderSettings;
  onChange: (part: Partial<SiteOrderSettings>) => void;
}) {
  const t = useT();
  return (
    <SettingsCard
      icon={I.Chat}
      title={t('siteOrderSettings.reasons')}
      desc={t('siteOrderSettings.reasonsDesc')}
    >
      <ReasonRows
        reasons={props.settings.decline_reasons}
        onChange={(decline_reasons) => props.onChange({ decline_reasons })}
      />
    </SettingsCard>
  );
}
