import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useT } from '../../../i18n/I18nProvider';
import { I } from '../../../kit/icons/I';
import { SettingsCard } from '../../../kit/settings/SettingsCard';
import { SettingsRow } from '../../../kit/settings/SettingsRow';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { rentsAt } from '../../../rental/alarm/bell';
import { taxText } from '../../../rental/settings/home/homeTexts';
import { useRentalConfig } from '../../../rental/useRentalConfig';
import { useCan } from '../../../session/permissions/useCan';
import { chooseSettingsPanel } from '../../../shell/settingsPanel';

/** The tax on played time, which isn't among the rates of the menu. */
export function RentalTaxCard({ outlet }: { outlet: Outlet }) {
  const t = useT();
  const theme = useThemeOnly();
  const canOpen = useCan('rental.config.manage');
  const { config } = useRentalConfig();
  if (!config || !rentsAt(config, outlet.id)) return null;
  return (
    <SettingsCard>
      <SettingsRow
        label={t('hiburan.panel')}
        desc={t('settings.tax.onPlayedTpl', { rate: taxText(config, outlet.id, t) })}
        onPress={canOpen ? () => chooseSettingsPanel('rental') : undefined}
        last
      >
        {canOpen && <I.Chevron size={18} color={theme.textMuted} />}
      </SettingsRow>
    </SettingsCard>
  );
}
