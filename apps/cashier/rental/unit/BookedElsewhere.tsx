/*
 * Looks for a booking at another unit that belongs to the guest in the start draft, and offers to
 * move it here. The candidates come from the reservation list, but one counts only if the board
 * also has it at its unit and `isDue` accepts it. A yes changes the reservation first and then
 * seats it at this unit.
 */
import { dueBySame, knownAs } from '../../api/booking/paidAhead';
import { changeReservation } from '../../api/booking/reservations';
import { useKnownReservations } from '../../api/booking/useGuestLists';
import { peekCachedTables } from '../../api/tables/tables';
import { asManager } from '../../booking/asManager';
import { QuestionRow } from '../../booking/newBooking/QuestionRow';
import { useGuestChange } from '../../booking/useGuestChange';
import { useT } from '../../i18n/I18nProvider';
import type { UnitBooking } from '../session/mergeBoard';
import { useRentalView } from '../session/useRentalBoard';
import { seatAtUnit } from './seatAtUnit';
import { changeStart, type StartDraft } from './startDraft';

/** Whoever is chosen here may be expected at another unit, where they would be late while they play. */
export function BookedElsewhere(props: {
  outletId: string;
  tableId: string;
  categoryId: string;
  draft: Pick<StartDraft, 'member' | 'guestName'>;
  isDue: (booking: UnitBooking) => boolean;
  clock: (second: number) => string;
}) {
  const t = useT();
  const once = useGuestChange();
  const { outletId, tableId, categoryId, draft } = props;
  const { member, guestName } = draft;
  const { bookingsByTable } = useRentalView(outletId);
  useKnownReservations(outletId);
  // The first match wins. A reservation without a table finds no booking under the empty key and
  // drops out, as does one that is already at this unit.
  const row = dueBySame(outletId, knownAs(member, guestName)).find(({ id, status, table_id }) => {
    const booking = bookingsByTable.get(table_id ?? '')?.find((each) => each.id === id);
    return status === 'booked' && table_id !== tableId && booking !== undefined && props.isDue(booking);
  });
  // The question names the other unit by its code, so nothing is asked while that table isn't in
  // the cache.
  const table = row && peekCachedTables(outletId)?.find(({ id }) => id === row.table_id);
  if (!row || !table) return null;
  const { id, contact_name: name, customer_id } = row;
  const move = () =>
    once(async () => {
      // A customer already on the reservation stays; the member of the draft only fills a gap.
      const change = { table_id: tableId, customer_id: customer_id ?? member?.id ?? null };
      const reservation = await asManager(name, (request) => changeReservation(id, change, request));
      // Takes the reservation that the change returned, so it has to wait for the change.
      await seatAtUnit({ kind: 'reservation', reservation }, { outletId, tableId, categoryId });
      // At the price that has just been told; hours that are paid ahead don't pay for what was booked.
      if (member) changeStart({ member, paysMoney: true });
    });
  // `reserved_for` is parsed to milliseconds, while `clock` takes whole seconds: 61500 becomes 61.
  const time = props.clock(Math.floor(Date.parse(row.reserved_for) / 1000));
  return (
    <QuestionRow
      testID="booked-elsewhere"
      ask={t('rental.booking.elsewhereTpl', { name, code: table.code, time })}
      yes={t('place.theyMove')}
      onYes={() => void move()}
    />
  );
}
