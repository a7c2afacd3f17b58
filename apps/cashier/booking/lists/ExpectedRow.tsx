import type { Reservation } from '@meradin/wire/booking/reservations';
import { Linking } from 'react-native';
import { changeReservation } from '../../api/booking/reservations';
import { useT } from '../../i18n/I18nProvider';
import { elapsedMins, elapsedShort } from '../../kit/format/orderAge';
import type { BoardTable } from '../../tables/board/useTablesBoard';
import { asManager } from '../asManager';
import { missedFrom } from '../cancelTerms';
import { changeDesk, editReservation } from '../desk';
import { reservationPhase } from '../guestLists';
import { dayOffsetMin, isClosedAt } from '../openingHours';
import { daysAhead } from '../outletDays';
import type { NextStep, SeatCandidate } from '../seatPlan';
import type { GuestRowAction } from './GuestRow';
import { type ListBoard, placeOf, ReservationRow } from './ReservationRow';
import type { ReservationChanges } from './useReservationChanges';

/** Somebody who is still to come: where they go next, and what else may become of them. */
export function ExpectedRow(props: {
  row: Reservation;
  board: ListBoard;
  step: NextStep;
  /** The next one to be seated. */
  isMain: boolean;
  mayChange: boolean;
  isOpen: boolean;
  onToggle: () => void;
  onSeat: (guest: SeatCandidate, place: BoardTable) => void;
  changes: ReservationChanges;
}) {
  const t = useT();
  const { row, board, step, onSeat, changes } = props;
  const { outletId, kindOf, now } = board;
  const place = placeOf(row, board);
  const isUnit = place !== undefined && kindOf(place.table.id) !== '';
  const isBlocked = place !== undefined && step.kind !== 'seat';
  const phase = reservationPhase(row.reserved_for, now);
  const ahead = daysAhead(row.reserved_for, now, dayOffsetMin(outletId));
  const isToday = ahead <= 0 || phase !== 'future';
  const phone = row.contact_phone?.trim();
  const guest = { kind: 'reservation', reservation: row } as const;
  const keepPlace = () => changeDesk({ placing: { guest, how: 'keep' } });

  const next: GuestRowAction =
    step.kind === 'seat'
      ? {
          label: t(isUnit ? 'reservasi.begin' : 'reservasi.sit'),
          onPress: () => (place ? onSeat(guest, place) : changeDesk({ placing: { guest, how: 'seat' } })),
        }
      : step.kind === 'pick'
        ? { label: t('reservasi.pickTable'), onPress: keepPlace }
        : {
            label: t('reservasi.moveToTpl', { code: step.to.code }),
            onPress: () =>
              void changes.change(() =>
                asManager(row.contact_name, (request) =>
                  changeReservation(row.id, { table_id: step.to.id }, request),
                ),
              ),
          };

  const more: GuestRowAction[] = [];
  // A table is taken for long, but on a unit the others have an end.
  if (isBlocked && isUnit && place.status !== 'rusak')
    more.push({ label: t('reservasi.waitHere'), onPress: () => onSeat(guest, place) });
  if (phone)
    more.push({
      label: t('reservasi.call'),
      onPress: () => void Linking.openURL(`tel:${phone}`).catch(() => {}),
    });
  if (props.mayChange)
    more.push(
      { label: t('reservasi.change'), onPress: () => editReservation(row, ahead) },
      { label: t('reservasi.move'), onPress: keepPlace },
      // Until their time, guests can only cancel.
      missedFrom(outletId, Date.parse(row.reserved_for)) <= now
        ? { label: t('reservasi.noShow'), onPress: () => changes.end(row, 'no_show') }
        : { label: t('reservasi.cancel'), onPress: () => changes.end(row, 'cancelled') },
    );

  const alert =
    // Of whoever hasn't come since yesterday, that matters more than their table.
    isBlocked && isToday && ahead >= 0
      ? {
          text: t(place.status === 'rusak' ? 'tables.outOfOrderTpl' : 'reservasi.stillUsedTpl', {
            code: place.table.code,
          }),
          tone: 'gold' as const,
        }
      : phase === 'late'
        ? {
            text: t('reservasi.lateTpl', { time: elapsedShort(elapsedMins(row.reserved_for, now), t) }),
            tone: 'rose' as const,
          }
        : isClosedAt(outletId, Date.parse(row.reserved_for))
          ? { text: t('booking.attention.shop_closed'), tone: 'gold' as const }
          : undefined;
  return (
    <ReservationRow
      testID={`reservation-${row.contact_name}`}
      row={row}
      board={board}
      alert={alert}
      // Nobody sits down today who comes on Saturday.
      next={isToday || !place ? { ...next, isMain: props.isMain } : undefined}
      isOpen={props.isOpen}
      onToggle={props.onToggle}
      more={more}
    />
  );
}
