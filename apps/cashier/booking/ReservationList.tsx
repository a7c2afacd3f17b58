/*
 * Splits the reservations of an outlet into expected, seated and over, and draws each group as
 * rows whose buttons depend on the time, the table and what the user may do. For expected guests
 * nextFor settles the next step, and rowOf adds the alert and the further actions around it.
 * Status changes and moves run inside change, some of them by way of asManager, which sends again
 * with a manager's approval. Choosing a table is handed to the desk through changeDesk, and
 * sitting down at a known one to the caller through onSeat. Expected and seated rows share openId,
 * so at most one reservation is open at a time.
 */
import { seatOf, tablesOf } from '@meradin/domain/booking/holds';
import type { Reservation } from '@meradin/wire/booking/reservations';
import { useState } from 'react';
import { Linking, StyleSheet, View } from 'react-native';
import { changeReservation, setReservationStatus } from '../api/booking/reservations';
import { outletUtcOffsetMin } from '../api/outlet/outlets';
import { useCurrentLang, useT } from '../i18n/I18nProvider';
import { langToLocale } from '../i18n/lang';
import { fmtWall } from '../kit/format/clock';
import { fmtIDR } from '../kit/format/money';
import { elapsedMins, elapsedShort } from '../kit/format/orderAge';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useToast } from '../kit/toast/useToast';
import { leaveTable, useOpenTable } from '../tables/board/useOpenTable';
import type { BoardTable } from '../tables/board/useTablesBoard';
import { asManager } from './asManager';
import { missedFrom } from './cancelTerms';
import { changeDesk, editReservation } from './desk';
import { GuestRow, type GuestRowAction } from './GuestRow';
import { reservationPhase, sortReservations } from './guestLists';
import { dayOffsetMin } from './openingHours';
import { dayOfOutlet, daysAhead } from './outletDays';
import { nextStep, type SeatCandidate } from './seatPlan';
import { useEndReservation } from './useEndReservation';
import { useGuestChange } from './useGuestChange';
import { useMayKeepUnits } from './useMayKeepUnits';

/** Who comes today and later, who sits already, and what became of the others. */
export function ReservationList(props: {
  outletId: string;
  rows: readonly Reservation[];
  places: readonly BoardTable[];
  /**
   * An empty string means an ordinary table, and other text a unit with rules of its own. Without
   * this function every table counts as ordinary.
   */
  kindOf?: ((tableId: string) => string) | undefined;
  now: number;
  onSeat: (guest: SeatCandidate, place: BoardTable) => void;
}) {
  const { outletId, rows, places, now, onSeat, kindOf = () => '' } = props;
  const t = useT();
  const theme = useThemeOnly();
  const toast = useToast();
  const openTable = useOpenTable();
  const locale = langToLocale(useCurrentLang());
  const offset = outletUtcOffsetMin(outletId);
  // Clock times are written with offset, while days are counted with this one. Keep the two apart:
  // each daysAhead and dayOfOutlet call here needs days.
  const days = dayOffsetMin(outletId);
  const { expected, seated, over } = sortReservations(rows);
  const isLate = (row: Reservation) => reservationPhase(row.reserved_for, now) === 'late';
  // The first late guest starts open. useState reads this on the first render only, so a guest who
  // becomes late afterwards doesn't close the row somebody is working in.
  const [openId, setOpenId] = useState<string | null>(expected.find(isLate)?.id ?? null);

  const clock = (row: Reservation) => fmtWall(Date.parse(row.reserved_for), offset, locale);
  // Finds the one table they sit at or will sit at. It is undefined without a table, and also when
  // the table isn't among places, so whoever calls this has to cope with both.
  const placeOf = (row: Reservation) => places.find(({ table }) => table.id === seatOf(row));
  // Joins what is known about a guest; missing parts are falsy and drop out before the join. A
  // deposit can show up twice: with dp_amount 100000 and dp_paid 40000, the line has 40000 as paid
  // and 60000 as unpaid. With nothing paid, the whole 100000 is unpaid.
  const about = (row: Reservation) => {
    const kept = tablesOf(row);
    const code = places
      .filter(({ table }) => kept.includes(table.id))
      .map(({ table }) => table.code)
      .join(', ');
    return [
      t('reservasi.partyCount', { n: row.party_size }),
      code ? t('sellCart.tableTpl', { code }) : t('reservasi.noTable'),
      row.booking_platform && ['AYO', row.booking_platform_ref].filter(Boolean).join(' #'),
      row.dp_paid ? t('reservasi.deposit.paidTpl', { amount: fmtIDR(row.dp_paid) }) : null,
      row.dp_forfeited ? t('reservasi.deposit.lostTpl', { amount: fmtIDR(row.dp_forfeited) }) : null,
      (row.dp_amount ?? 0) > (row.dp_paid ?? 0)
        ? t('reservasi.deposit.unpaidTpl', { amount: fmtIDR(row.dp_amount! - (row.dp_paid ?? 0)) })
        : null,
      row.note?.trim(),
    ]
      .filter(Boolean)
      .join(' · ');
  };
  const mayKeepUnits = useMayKeepUnits();
  // The right is needed for units only: a reservation without a table or on an ordinary table may
  // be changed by everybody.
  const mayChange = ({ table_id: id }: Reservation) => mayKeepUnits || !id || kindOf(id) === '';
  const change = useGuestChange();
  // Sets a reservation back to booked; the undo buttons, "not here" and "back" all come through
  // here. The table may have gone to others meanwhile: then the answer names its holder, and a
  // warning says who has it and from what time.
  const expectAgain = (row: Reservation) =>
    void change(async () => {
      const { table_holder: holder } = await asManager(row.contact_name, (request) =>
        setReservationStatus(row.id, 'booked', {}, request),
      );
      // Comes after the await on purpose: when the server or the manager refuses, asManager throws
      // and the table on the screen stays as it was.
      leaveTable(row.table_id);
      if (!holder) return;
      const about = {
        name: row.contact_name,
        code: places.find(({ table }) => table.id === row.table_id)?.table.code ?? '',
        holder: holder.contact_name,
        time: fmtWall(Date.parse(holder.reserved_for), offset, locale),
      };
      toast.show(t('reservasi.backWithoutTableTpl', about), { tone: 'warn' });
    });
  const { sheet, end: endReservation } = useEndReservation();
  const end = (row: Reservation, status: 'cancelled' | 'no_show' | 'gone') =>
    change(async () => {
      const guest = {
        id: row.id,
        name: row.contact_name,
        paid: row.dp_paid ?? 0,
        reservedFor: Date.parse(row.reserved_for),
        outletId,
      };
      const outcome = await endReservation(guest, status);
      // A missing outcome, 'used' and the status 'gone' finish without a toast. Of the rest, only
      // 'ended' offers to undo, and undoing is a new request that can itself come back without the
      // table.
      if (!outcome || outcome === 'used' || status === 'gone') return;
      const said = status === 'no_show' ? 'reservasi.noShowTpl' : 'reservasi.cancelledTpl';
      toast.show(t(said, { name: row.contact_name }), {
        ms: 6000,
        // Money that has gone back doesn't come with them.
        ...(outcome === 'ended' && {
          action: { label: t('reservasi.undo'), onPress: () => expectAgain(row) },
        }),
      });
    });

  /** What is pressed next for whoever is expected. */
  function nextFor(row: Reservation): GuestRowAction & { isBlocked?: boolean } {
    const place = placeOf(row);
    const guest = { kind: 'reservation', reservation: row } as const;
    const isUnit = place !== undefined && kindOf(place.table.id) !== '';
    // Worked out from the current board at each render, with all rows and not only the expected
    // ones, so that other reservations can count too. Besides 'seat' and 'pick' there is one more
    // outcome, which carries the table to move to.
    const step = nextStep(row, { places, kindOf, reservations: rows, now });
    if (step.kind === 'seat')
      return {
        label: t(isUnit ? 'reservasi.begin' : 'reservasi.sit'),
        // With a known table the caller takes over. Without one the desk has the user choose
        // first, and 'seat' tells it that the guests want to sit down, not only to have a table
        // kept.
        onPress: () => (place ? onSeat(guest, place) : changeDesk({ placing: { guest, how: 'seat' } })),
      };
    // Blocked only if they have a table: whoever has none yet gets no alert about it and can still
    // be the main row.
    if (step.kind === 'pick')
      return {
        label: t('reservasi.pickTable'),
        isBlocked: Boolean(place),
        onPress: () => changeDesk({ placing: { guest, how: 'keep' } }),
      };
    // Their own table doesn't serve them now, so this counts as blocked even though the button
    // works. Such a row gets the alert and is never the main one.
    return {
      label: t('reservasi.moveToTpl', { code: step.to.code }),
      isBlocked: true,
      onPress: () =>
        void change(() =>
          asManager(row.contact_name, (request) =>
            changeReservation(row.id, { table_id: step.to.id }, request),
          ),
        ),
    };
  }

  // The first expected guest whose time is no longer 'future' and who isn't blocked gets the main
  // button. If the first one's table is still taken and the second can sit down, it is the second;
  // if nobody qualifies, no row is main. rowOf compares by reference, which works because both
  // take their rows from expected.
  const main = expected.find(
    (row) => reservationPhase(row.reserved_for, now) !== 'future' && !nextFor(row).isBlocked,
  );
  const rowOf = (row: Reservation) => {
    // A blocked table goes before lateness in the alert: a late guest whose table is still in use
    // gets only the message about the table.
    const next = nextFor(row);
    const place = placeOf(row);
    const phone = row.contact_phone?.trim();
    const guest = { kind: 'reservation', reservation: row } as const;
    const hasBegun = reservationPhase(row.reserved_for, now) !== 'future';
    // Zero or less also takes in rows left from earlier days. hasBegun covers midnight: a booking
    // shortly after it can be one day ahead by the calendar and yet no longer 'future'.
    const isToday = daysAhead(row.reserved_for, now, days) <= 0 || hasBegun;
    return (
      <GuestRow
        key={row.id}
        testID={`reservation-${row.contact_name}`}
        lead={clock(row)}
        name={row.contact_name}
        about={about(row)}
        alert={
          next.isBlocked && isToday
            ? {
                text: t(place?.status === 'rusak' ? 'tables.outOfOrderTpl' : 'reservasi.stillUsedTpl', {
                  code: place?.table.code ?? '',
                }),
                tone: 'gold',
              }
            : isLate(row)
              ? {
                  text: t('reservasi.lateTpl', { time: elapsedShort(elapsedMins(row.reserved_for, now), t) }),
                  tone: 'rose',
                }
              : undefined
        }
        // Nobody sits down today who comes on Saturday.
        next={isToday || !placeOf(row) ? { ...next, isMain: row === main } : undefined}
        isOpen={openId === row.id}
        onToggle={() => setOpenId(openId === row.id ? null : row.id)}
        more={[
          // A table is taken for long, but on a unit the others have an end.
          ...(next.isBlocked && place && place.status !== 'rusak' && kindOf(place.table.id)
            ? [{ label: t('reservasi.waitHere'), onPress: () => onSeat(guest, place) }]
            : []),
          ...(phone
            ? [
                {
                  label: t('reservasi.call'),
                  // openURL rejects where nothing can open a tel: link, such as on a tablet
                  // without a phone app. The press then simply does nothing.
                  onPress: () => void Linking.openURL(`tel:${phone}`).catch(() => {}),
                },
              ]
            : []),
          ...(mayChange(row)
            ? [
                {
                  label: t('reservasi.change'),
                  // The day goes along as a distance from today, counted in the outlet's days: 0
                  // is today, 1 tomorrow.
                  onPress: () => editReservation(row, daysAhead(row.reserved_for, now, days)),
                },
                {
                  label: t('reservasi.move'),
                  onPress: () => changeDesk({ placing: { guest, how: 'keep' } }),
                },
                // Until their time, guests can only cancel.
                missedFrom(outletId, Date.parse(row.reserved_for)) <= now
                  ? { label: t('reservasi.noShow'), onPress: () => void end(row, 'no_show') }
                  : { label: t('reservasi.cancel'), onPress: () => void end(row, 'cancelled') },
              ]
            : []),
        ]}
      />
    );
  };

  // The text is also the key, because headings stand in the same arrays as the rows. Two equal
  // headings in one array would clash.
  const heading = (text: string) => (
    <Text key={text} role="heading" style={[styles.heading, { color: theme.textMuted }]}>
      {text}
    </Text>
  );
  // Starts at the day of now, so today's guests come without a heading. The flatMap below changes
  // it while drawing, which needs expected to be in order of time.
  let day = daysAhead(new Date(now).toISOString(), now, days);
  return (
    <View>
      {sheet}
      {expected.flatMap((row) => {
        // Rows from days past are counted as today. Distances of -1, 0, 1, 1 and 3 become 0, 0, 1,
        // 1 and 3, with a heading before the first 1 and before the 3.
        const on = Math.max(0, daysAhead(row.reserved_for, now, days));
        const isNew = on !== day;
        day = on;
        return isNew ? [heading(dayOfOutlet(on, now, days, locale, t)), rowOf(row)] : [rowOf(row)];
      })}
      {seated.length > 0 && heading(t('reservasi.seated'))}
      {seated.map((row) => {
        const place = placeOf(row);
        const [bill] = place?.bills ?? [];
        // Who waits for a unit has no bill yet: the one there is of others.
        const isWaiting = place && kindOf(place.table.id) !== '' && !row.arrived_session_id;
        // Until they order, it may have been the wrong row, and they may leave again.
        const isUnsure = place && kindOf(place.table.id) === '' && !bill;
        // What a press does depends on the row: an unsure one unfolds its actions, one with an
        // ordinary bill or a running unit opens the table, and one that waits or has no place
        // can't be pressed.
        const toggle = () => setOpenId(openId === row.id ? null : row.id);
        // Goes on with the first bill if there is one, else starts at the empty table. Without a
        // place it does nothing.
        const open = () => place && (bill ? openTable.resume(bill) : openTable.seat(place));
        return (
          <GuestRow
            key={row.id}
            testID={`seated-${row.contact_name}`}
            lead={clock(row)}
            name={row.contact_name}
            about={about(row)}
            isOpen={isUnsure === true && openId === row.id}
            next={
              isWaiting || isUnsure
                ? {
                    label: t(isWaiting ? 'reservasi.undo' : 'reservasi.notHere'),
                    onPress: () => expectAgain(row),
                  }
                : undefined
            }
            onToggle={isUnsure ? toggle : place && !isWaiting ? open : undefined}
            more={[
              { label: t('tables.startOrder'), onPress: open },
              {
                label: t('reservasi.gone'),
                onPress: () => void change(() => setReservationStatus(row.id, 'completed')),
              },
            ]}
          />
        );
      })}
      {over.length > 0 && heading(t('reservasi.over'))}
      {over.map((row) => (
        <GuestRow
          key={row.id}
          testID={`over-${row.contact_name}`}
          lead={clock(row)}
          name={row.contact_name}
          about={[
            t(`reservasi.status.${row.status}`),
            ...(daysAhead(row.reserved_for, now, days) === 0
              ? []
              : [dayOfOutlet(daysAhead(row.reserved_for, now, days), now, days, locale, t)]),
            about(row),
          ].join(' · ')}
          next={
            row.dp_waits
              ? { label: t('reservasi.deposit.decide'), onPress: () => void end(row, 'gone') }
              : row.status === 'completed' || !mayChange(row)
                ? undefined
                : {
                    label: t('reservasi.back'),
                    // Offered only when no deposit waits for a decision, the visit isn't completed
                    // and the user may change the row. While dp_waits is set, the money has to be
                    // decided first.
                    onPress: () => expectAgain(row),
                  }
          }
          isOpen={false}
          more={[]}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  heading: { paddingTop: 20, paddingBottom: 4, fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
