import type { Reservation } from '@meradin/wire/booking/reservations';
import { type ReactNode, useState } from 'react';
import { changeReservation, setReservationStatus } from '../api/booking/reservations';
import { setWaitlistStatus } from '../api/booking/waitlist';
import { clockNow } from '../api/http/serverClock';
import { useT } from '../i18n/I18nProvider';
import { useToast } from '../kit/toast/useToast';
import { useOpenTable } from '../tables/board/useOpenTable';
import type { BoardTable } from '../tables/board/useTablesBoard';
import { changeDesk } from './desk';
import { MoveHoldSheet } from './MoveHoldSheet';
import { SeatReservedSheet } from './SeatReservedSheet';
import { recordOf, type SeatCandidate, type SeatDoubt, seatPickPlan } from './seatPlan';
import { useGuestChange } from './useGuestChange';

/** Seats guests at a table, or keeps it for them. `sheet` asks when others have reserved it. */
export function useSeating(reservations: readonly Reservation[]): {
  sheet: ReactNode;
  seat: (guest: SeatCandidate, place: BoardTable) => void;
  /** On a unit that is rented by the hour, a reservation without an end asks for how long. */
  keep: (reservation: Reservation, place: BoardTable, isUnit?: boolean) => void;
} {
  const t = useT();
  const toast = useToast();
  const openTable = useOpenTable();
  const [asked, setAsked] = useState<{
    guest: SeatCandidate;
    place: BoardTable;
    why: SeatDoubt;
    holder: Reservation | null;
  } | null>(null);
  const [moved, askHowLong] = useState<{ reservation: Reservation; place: BoardTable } | null>(null);
  const once = useGuestChange();

  function seat(guest: SeatCandidate, place: BoardTable, confirmed = false) {
    const { table } = place;
    const plan = seatPickPlan(guest, place, { reservations, now: clockNow(), confirmed });
    if (plan.kind === 'occupied') {
      toast.show(t('seat.pickOccupiedToast', { code: table.code }), { tone: 'warn' });
    } else if (plan.kind === 'ask') setAsked({ guest, place, why: plan.why, holder: plan.holder });
    else {
      void once(async () => {
        const { id, contact_name: name, customer_id: customerId, party_size: partySize } = recordOf(guest);
        await (guest.kind === 'reservation'
          ? setReservationStatus(id, 'seated', { seated_table_id: table.id })
          : setWaitlistStatus(id, 'seated', table.id));
        changeDesk({ placing: null, isOpen: false });
        openTable.start(table, { name, customerId, partySize });
        toast.show(t('reservasi.seatedStartToast', { name, code: table.code }), { tone: 'success' });
      });
    }
  }

  const keep = (reservation: Reservation, place: BoardTable, isUnit = false) => {
    if (isUnit && !reservation.ends_at) askHowLong({ reservation, place });
    else void move(reservation, place);
  };
  const move = (reservation: Reservation, { table }: BoardTable, hold_minutes?: number) =>
    once(async () => {
      await changeReservation(reservation.id, { table_id: table.id, ...(hold_minutes && { hold_minutes }) });
      askHowLong(null);
      changeDesk({ placing: null, isOpen: true });
      toast.show(t('reservasi.keptTpl', { name: reservation.contact_name, code: table.code }), {
        tone: 'success',
      });
    });

  if (moved) {
    const { reservation, place } = moved;
    const sheet = (
      <MoveHoldSheet
        reservation={reservation}
        code={place.table.code}
        onBack={() => askHowLong(null)}
        onConfirm={(minutes) => move(reservation, place, minutes)}
      />
    );
    return { sheet, seat, keep };
  }
  const sheet = asked && (
    <SeatReservedSheet
      code={asked.place.table.code}
      outletId={asked.place.table.outlet_id}
      guestName={recordOf(asked.guest).contact_name}
      why={asked.why}
      holder={asked.holder}
      onSeatAnyway={() => {
        setAsked(null);
        seat(asked.guest, asked.place, true);
      }}
      onPickOther={() => {
        setAsked(null);
        changeDesk({ placing: { guest: asked.guest, how: 'seat' } });
      }}
    />
  );
  return { sheet, seat, keep };
}
