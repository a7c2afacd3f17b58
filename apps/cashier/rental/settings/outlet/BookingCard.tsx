import { useT } from '../../../i18n/I18nProvider';
import { Segmented } from '../../../kit/settings/Segmented';
import { SettingsCard } from '../../../kit/settings/SettingsCard';
import { SettingsRow } from '../../../kit/settings/SettingsRow';
import { ToggleRow } from '../../../kit/settings/ToggleRow';

const MINUTES = [0, 5, 10, 15, 30];

/** How units are kept for guests who book them. */
export function BookingCard(props: {
  settings: Record<string, unknown>;
  onChange: (patch: Record<string, unknown>) => void;
}) {
  const t = useT();
  const { settings, onChange } = props;
  const buffer = Number(settings['cleaning_buffer_min']) || 0;
  return (
    <SettingsCard title={t('rental.outlet.booking.title')}>
      <SettingsRow label={t('rental.outlet.booking.clean')} desc={t('rental.outlet.booking.clean.sub')}>
        <Segmented
          value={String(buffer)}
          onChange={(minutes) => onChange({ cleaning_buffer_min: Number(minutes) })}
          options={(MINUTES.includes(buffer) ? MINUTES : [...MINUTES, buffer]).map((n) => ({
            id: String(n),
            label: String(n),
          }))}
        />
      </SettingsRow>
      <ToggleRow
        last
        label={t('rental.outlet.booking.ayo')}
        desc={t('rental.outlet.booking.ayo.sub')}
        value={settings['booking_ayo'] === true}
        onChange={(booking_ayo) => onChange({ booking_ayo })}
      />
    </SettingsCard>
  );
}
