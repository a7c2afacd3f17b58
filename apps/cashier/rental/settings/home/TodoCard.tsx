/*
 * Gathers what still has to be settled for an outlet and shows each item as a row whose button
 * opens the page for it. The checks run anew on each render, so an item goes away once the
 * configuration passed in no longer calls for it. An empty list draws no card at all.
 */
import type { RentalConfig, RentalOutlet } from '@meradin/domain/rental/config';
import { rentalPajakNeedsAction, rentalPajakStatus } from '@meradin/domain/rental/setup/pajakStatus';
import { clockNow } from '../../../api/http/serverClock';
import { useTillPairing } from '../../../api/outlet/useTillOutlet';
import { useLocale, useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { SettingsCard } from '../../../kit/settings/SettingsCard';
import { SettingsRow } from '../../../kit/settings/SettingsRow';
import { readAlarmTested } from '../../alarm/alarmTested';
import { dateText } from '../outlet/holidayDates';
import { soonUnchecked } from '../outlet/soonUnchecked';
import { openRentalPage } from '../settingsPage';
import { unpricedHours } from '../unpricedHours';
import { chargesUnchecked } from './homeTexts';

/** What costs money until somebody settles it, each with its own button. Nothing when all is well. */
export function TodoCard({ config, outlet }: { config: RentalConfig; outlet: RentalOutlet }) {
  const t = useT();
  const locale = useLocale();
  const hours = unpricedHours(config, outlet.id);
  // Undefined while the till has no pairing; the alarm reminder is then left out, as the test is
  // recorded per device.
  const deviceId = useTillPairing()?.deviceId;
  const unchecked = soonUnchecked(config, outlet, clockNow());
  const holidays = unchecked.holidays.map(({ date, name }) => `${dateText(date, locale)} ${name}`);
  // Added after the named holidays, so a year that is still open brings up the holiday row even
  // when no single date is listed.
  if (unchecked.year !== null) holidays.push(t('rental.home.todo.holidayRest', { year: unchecked.year }));
  // A check that fails leaves `false`, which the filter removes. Each `key` stands for three
  // texts: `gap` needs `gap`, `gapSub` and `gapDo`. It is also the React key, so two items must
  // not share one.
  const todos = [
    hours > 0 && { key: 'gap', value: String(hours), go: () => openRentalPage('unitHarga') },
    rentalPajakNeedsAction(rentalPajakStatus(config, outlet.id)) && {
      key: chargesUnchecked(config, outlet.id) ? 'rate' : 'tax',
      go: () => openRentalPage('outlet'),
    },
    holidays.length > 0 && {
      key: 'holiday',
      value: holidays.join(', '),
      go: () => openRentalPage('outlet'),
    },
    deviceId !== undefined &&
      readAlarmTested(deviceId) === null && { key: 'alarm', go: () => openRentalPage('outlet') },
  ].filter((todo) => todo !== false);
  if (todos.length === 0) return null;
  return (
    <SettingsCard title={t('rental.home.todo')}>
      {todos.map(({ key, value = '', go }, index) => (
        <SettingsRow
          key={key}
          label={t(`rental.home.todo.${key}`, { value })}
          desc={t(`rental.home.todo.${key}Sub`, { value })}
          last={index === todos.length - 1}
          controlEnd
        >
          <GhostButton onPress={go}>{t(`rental.home.todo.${key}Do`)}</GhostButton>
        </SettingsRow>
      ))}
    </SettingsCard>
  );
}
