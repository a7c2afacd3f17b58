import { useBoolPref } from '../../../api/outlet/settingsPrefs';
import { useT } from '../../../i18n/I18nProvider';
import { I } from '../../../kit/icons/I';
import { LangSwitcher } from '../../../kit/LanguageSwitcher';
import { useIsPhone } from '../../../kit/phone/useIsPhone';
import { Segmented } from '../../../kit/settings/Segmented';
import { SettingsCard } from '../../../kit/settings/SettingsCard';
import { SettingsRow } from '../../../kit/settings/SettingsRow';
import { ToggleRow } from '../../../kit/settings/ToggleRow';
import { chooseTextScale, TEXT_SCALE_CHOICES, useTextScaleChoice } from '../../../kit/text/textScale';
import { useSchemeChoice, useSidebarState } from '../../../kit/theme/useTheme';
import { setSoundEnabled, useSoundEnabled } from '../../../shell/newOrderChime';
import { useStaysLit } from '../../../shell/StaysLit';

const SCHEMES = ['auto', 'solid-light', 'solid-dark'] as const;

/** How this device looks and calls. None of it needs the server. */
export function DeviceCards() {
  const t = useT();
  const [scheme, chooseScheme] = useSchemeChoice();
  const [staysLit, setStaysLit] = useStaysLit();
  const [onlineOrder, setOnlineOrder] = useBoolPref('notif.onlineOrder', true);
  const [lowStock, setLowStock] = useBoolPref('notif.lowStock', true);
  const isPhone = useIsPhone();
  const { sidebarExpanded, toggleSidebar } = useSidebarState();
  return (
    <>
      <SettingsCard icon={I.Monitor} title={t('device.screen')}>
        <SettingsRow label={t('device.colours')} controlEnd>
          <Segmented
            options={SCHEMES.map((id) => ({ id, label: t(`device.colours.${id}`) }))}
            value={SCHEMES.find((id) => id === scheme) ?? 'auto'}
            onChange={(id) => chooseScheme(id === 'auto' ? null : id)}
          />
        </SettingsRow>
        <SettingsRow label={t('device.text')} controlEnd>
          <Segmented
            options={TEXT_SCALE_CHOICES.map((id) => ({ id, label: t(`device.text.${id}`) }))}
            value={useTextScaleChoice()}
            onChange={chooseTextScale}
          />
        </SettingsRow>
        {!isPhone && (
          <ToggleRow
            label={t('device.wideRail')}
            desc={t('device.wideRailDesc')}
            value={sidebarExpanded}
            onChange={toggleSidebar}
          />
        )}
        <SettingsRow label={t('device.language')} controlEnd>
          <LangSwitcher />
        </SettingsRow>
        <ToggleRow
          label={t('device.lit')}
          desc={t('device.litDesc')}
          value={staysLit}
          onChange={setStaysLit}
          last
        />
      </SettingsCard>
      <SettingsCard icon={I.Bell} title={t('device.notices')}>
        <ToggleRow
          label={t('device.sound')}
          desc={t('device.soundDesc')}
          value={useSoundEnabled()}
          onChange={setSoundEnabled}
        />
        <ToggleRow
          label={t('device.onlineOrder')}
          desc={t('device.onlineOrderDesc')}
          value={onlineOrder}
          onChange={setOnlineOrder}
        />
        <ToggleRow label={t('device.lowStock')} value={lowStock} onChange={setLowStock} last />
      </SettingsCard>
    </>
  );
}
