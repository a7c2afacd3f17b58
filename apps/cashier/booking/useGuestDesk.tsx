/*
 * Puts together the list of reservations and waiting guests for a board of tables, as separate
 * pieces that the board places itself. What is open, the form being filled in and the guest for
 * whom a place is being chosen live in the desk state, read with useDesk and altered with
 * changeDesk. Choosing a place for a guest adds the bar and onPick; the next tap then seats them
 * or keeps the place. Somebody without the right to see reservations gets the form and nothing
 * else.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useReservations, useWaitlist } from '../api/booking/useGuestLists';
import { clockNow } from '../api/http/serverClock';
import { useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { I } from '../kit/icons/I';
import { LargeSheet } from '../kit/modal/LargeSheet';
import { Press } from '../kit/Press';
import { useHasOnePane } from '../kit/phone/useHasOnePane';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useCan } from '../session/permissions/useCan';
import type { BoardTable } from '../tables/board/useTablesBoard';
import { changeDesk, useDesk } from './desk';
import { GuestDesk } from './GuestDesk';
import { GuestForm, type GuestFormProps } from './guestForm/GuestForm';
import { expectedToday } from './guestLists';
import { dayOffsetMin } from './openingHours';
import { recordOf, type SeatCandidate } from './seatPlan';
import { useSeating } from './useSeating';

interface DeskOptions {
  outletId: string;
  now: number;
  places: readonly BoardTable[];
  /** Where not all places are alike: only another of the same kind can stand in for one. */
  kindOf?: (tableId: string) => string;
  /** Guests of some places don't simply sit down there. True when that has been seen to. */
  seatInstead?: (guest: SeatCandidate, place: BoardTable) => boolean;
  UnitPart?: GuestFormProps['UnitPart'];
  /** There is little room for the button. */
  isShort?: boolean;
}

/** Who has reserved or waits, for a board of places: each part stands where the board has room for it. */
export function useGuestDesk(options: DeskOptions): {
  button: ReactNode;
  /** While a place is being chosen for somebody. */
  bar: ReactNode;
  /** On a tablet, the list beside the places. */
  beside: ReactNode;
  /**
   * Where there is one pane, the list makes way while a place is chosen or the form is filled in.
   * isOpen isn't touched by that, so the list is back once the choice is called off.
   */
  sheets: ReactNode;
  /** Takes the next tap on a place. */
  onPick?: (place: BoardTable) => void;
  /** Seats those for whom a place is kept. False when they aren't on the list. */
  seatHeld?: (place: BoardTable) => boolean;
} {
  const t = useT();
  const theme = useThemeOnly();
  const hasOnePane = useHasOnePane();
  const { outletId, now, places, kindOf, seatInstead, UnitPart, isShort } = options;
  const { isOpen, draft, placing } = useDesk();
  const maySee = useCan('reservation.view');
  const reservations = useReservations(outletId, now);
  // Null is passed on as it is, so the panel can tell a list that isn't there from an empty one;
  // the count takes it as 0.
  const waiting = useWaitlist(outletId, now)?.filter(({ status }) => status === 'waiting') ?? null;
  const { sheet, seat: sitDown, keep } = useSeating(reservations ?? [], places);
  const form = draft && (
    <GuestForm draft={draft} tables={places.map(({ table }) => table)} kindOf={kindOf} UnitPart={UnitPart} />
  );
  // Has to come after the hooks, which React needs in the same order at each render. Without
  // onPick and seatHeld the board has nothing to call.
  if (!maySee) return { button: null, bar: null, beside: null, sheets: form };

  // Where seatInstead has seen to the guest, the desk is closed and the choice is over. Without
  // it, or when it says no, the usual seating takes over.
  const seat = (guest: SeatCandidate, place: BoardTable) => {
    if (seatInstead?.(guest, place)) changeDesk({ placing: null, isOpen: false });
    else sitDown(guest, place);
  };
  // A now of 0 falls back to clockNow.
  const expected = expectedToday(reservations ?? [], now || clockNow(), dayOffsetMin(outletId));
  const named = [
    [t('reservasi.title'), expected],
    [t('reservasi.waitlist'), waiting?.length ?? 0],
  ] as const;
  const count = named.reduce((sum, [, each]) => sum + each, 0);
  // The first name stays even at 0, the second only with a number: 0 reserved and 3 waiting give
  // the bare title and the waitlist with 3, two empty lists the title alone.
  const label = named.flatMap(([name, each], at) => (each > 0 ? `${name} ${each}` : at === 0 ? name : []));
  const panel = (
    <GuestDesk
      outletId={outletId}
      reservations={reservations}
      waiting={waiting}
      places={places}
      kindOf={kindOf}
      now={now}
      onSeat={seat}
    />
  );
  return {
    seatHeld(place) {
      // The answer says that the reservation was found, not that seating went well. A place
      // without a booking finds none.
      const reservation = reservations?.find(({ id }) => id === place.booking?.reservationId);
      if (reservation) seat({ kind: 'reservation', reservation }, place);
      return reservation !== undefined;
    },
    button: (
      <GhostButton
        icon={I.Calendar}
        testID="open-guest-desk"
        accessibilityLabel={label.join(', ')}
        onPress={() => changeDesk({ isOpen: !isOpen, placing: null })}
      >
        {hasOnePane || isShort || isOpen ? String(count) : label.join(' · ')}
      </GhostButton>
    ),
    bar: placing && (
      <View testID="placing" style={[styles.placing, { backgroundColor: theme.chosen }]}>
        <Text style={[styles.placingText, { color: theme.onChosen }]}>
          {t(placing.how === 'seat' ? 'reservasi.tapTableTpl' : 'reservasi.tapToKeepTpl', {
            name: recordOf(placing.guest).contact_name,
          })}
        </Text>
        <Press
          label={t('common.cancel')}
          onPress={() => changeDesk({ placing: null })}
          style={styles.placingEnd}
        >
          <I.X size={20} color={theme.onChosen} />
        </Press>
      </View>
    ),
    beside: isOpen && !hasOnePane && <View style={styles.beside}>{panel}</View>,
    sheets: (
      <>
        {isOpen && hasOnePane && !placing && !draft && (
          <LargeSheet label={t('reservasi.title')} onClose={() => changeDesk({ isOpen: false })}>
            <View style={styles.sheet}>{panel}</View>
          </LargeSheet>
        )}
        {form}
        {sheet}
      </>
    ),
    ...(placing && {
      // Only there while a place is being chosen, so the board can tell by it whether a tap is
      // taken.
      onPick: (place: BoardTable) => {
        const { guest, how } = placing;
        // Only a reservation can have a place kept; a waiting guest is seated whatever how says.
        if (how === 'keep' && guest.kind === 'reservation') {
          keep(guest.reservation, place, Boolean(kindOf?.(place.table.id)));
        } else seat(guest, place);
      },
    }),
  };
}

const styles = StyleSheet.create({
  beside: { width: 400, padding: 16 },
  sheet: { flex: 1, minHeight: 0, padding: 16 },
  placing: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    minHeight: 48,
    paddingLeft: 16,
    borderRadius: 14,
  },
  placingText: { flex: 1, fontSize: 16, lineHeight: 22, fontWeight: '700' },
  placingEnd: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
});
