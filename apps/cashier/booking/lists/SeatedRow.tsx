import type { Reservation } from '@meradin/wire/booking/reservations';
import { setReservationStatus } from '../../api/booking/reservations';
import { useT } from '../../i18n/I18nProvider';
import { useOpenTable } from '../../tables/board/useOpenTable';
import { type ListBoard, placeOf, ReservationRow } from './ReservationRow';
import type { ReservationChanges } from './useReservationChanges';

/** Somebody who has come: a tap leads to their order. */
export function SeatedRow(props: {
  row: Reservation;
  board: ListBoard;
  isOpen: boolean;
  onToggle: () => void;
  changes: ReservationChanges;
}) {
  const t = useT();
  const openTable = useOpenTable();
  const { row, board, changes } = props;
  const place = placeOf(row, board);
  const isUnit = place !== undefined && board.kindOf(place.table.id) !== '';
  const [bill] = place?.bills ?? [];
  // Who waits for a unit has no bill yet: the one there is of others.
  const isWaiting = isUnit && !row.arrived_session_id;
  // Until they order, it may have been the wrong row, and they may leave again.
  const isUnsure = place !== undefined && !isUnit && !bill;
  const open = () => place && (bill ? openTable.resume(bill) : openTable.seat(place));
  return (
    <ReservationRow
      testID={`seated-${row.contact_name}`}
      row={row}
      board={board}
      isOpen={isUnsure && props.isOpen}
      next={
        isWaiting || isUnsure
          ? {
              label: t(isWaiting ? 'reservasi.undo' : 'reservasi.notHere'),
              onPress: () => changes.expectAgain(row),
            }
          : undefined
      }
      onToggle={isUnsure ? props.onToggle : place && !isWaiting ? open : undefined}
      more={[
        { label: t('tables.startOrder'), onPress: open },
        {
          label: t('reservasi.gone'),
          onPress: () => void changes.change(() => setReservationStatus(row.id, 'completed')),
        },
      ]}
    />
  );
}
