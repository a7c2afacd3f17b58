/*
 * Sets after how many hours a long session is to be checked, and which till is the primary one
 * offline. Both values are read from the settings passed in, and a choice goes back through
 * onChange as a patch with just the key that changed, so nothing is kept in state here.
 */
import { longPlayHours } from '@meradin/domain/rental/session/longPlay';
import { getPairedDeviceId } from '../../../api/http/pairedDevice';
import { useT } from '../../../i18n/I18nProvider';
import { Segmented } from '../../../kit/settings/Segmented';
import { SettingsCard } from '../../../kit/settings/SettingsCard';
import { SettingsRow } from '../../../kit/settings/SettingsRow';

/**
 * The usual choices, not a limit: an outlet with 10 hours gets 4, 6, 8, 10, 12, 24, so that its
 * own value can still be shown as selected.
 */
const HOURS = [4, 6, 8, 12, 24];

/** When the board wants somebody to look, and which till goes on without a connection. */
export function BoardCard(props: {
  settings: Record<string, unknown>;
  onChange: (patch: Record<string, unknown>) => void;
}) {
  const t = useT();
  const { settings, onChange } = props;
  const hours = longPlayHours(settings);
  const here = getPairedDeviceId();
  const leader = settings['offline_primary_device_id'];
  // Anything but a non-empty string means that no till is singled out, which shows as 'all'.
  const isLed = typeof leader === 'string' && leader !== '';
  // 'here' needs a paired device id, and 'other' appears just while a different till is the stored
  // one. Picking 'other' writes nothing, because this card has no id to write for it; 'all' writes
  // null.
  const tills = [
    { id: 'all', label: t('rental.outlet.offline.all') },
    ...(here ? [{ id: 'here', label: t('rental.outlet.offline.here') }] : []),
    ...(isLed && leader !== here ? [{ id: 'other', label: t('rental.outlet.offline.other') }] : []),
  ];
  return (
    <SettingsCard title={t('rental.outlet.board.title')}>
      <SettingsRow label={t('rental.outlet.long')} desc={t('rental.outlet.long.sub')}>
        <Segmented
          value={hours}
          onChange={(long_session_check_hours) => onChange({ long_session_check_hours })}
          options={(HOURS.includes(hours) ? HOURS : [...HOURS, hours].sort((a, b) => a - b)).map((id) => ({
            id,
            label: String(id),
          }))}
        />
      </SettingsRow>
      <SettingsRow last label={t('rental.outlet.offline')} desc={t('rental.outlet.offline.sub')}>
        <Segmented
          value={isLed ? (leader === here ? 'here' : 'other') : 'all'}
          onChange={(id) =>
            id !== 'other' && onChange({ offline_primary_device_id: id === 'here' ? (here ?? null) : null })
          }
          options={tills}
        />
      </SettingsRow>
    </SettingsCard>
  );
}
