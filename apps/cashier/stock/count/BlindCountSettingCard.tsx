import { patchOutlet } from '../../api/outlet/outlets';
import { useOutletAsSet } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { SettingsCard } from '../../kit/settings/SettingsCard';
import { trackSave } from '../../kit/settings/saveStatus';
import { ToggleRow } from '../../kit/settings/ToggleRow';
import { ServerSettings } from '../../session/permissions/ServerSettings';

export function BlindCountSettingCard() {
  const t = useT();
  const outlet = useOutletAsSet();
  if (!outlet) return null;
  const change = (stock_count_blind: boolean) => {
    // The save status tells whether it worked; what is shown is the outlet's own.
    trackSave(patchOutlet(outlet.id, { stock_count_blind })).catch(() => undefined);
  };
  return (
    <ServerSettings needs="settings.outlet.manage">
      <SettingsCard icon={I.Rows} title={t('countBlind.title')}>
        <ToggleRow
          label={t('countBlind.label')}
          desc={t('countBlind.desc')}
          value={outlet.stock_count_blind === true}
          onChange={change}
          last
        />
      </SettingsCard>
    </ServerSettings>
  );
}
