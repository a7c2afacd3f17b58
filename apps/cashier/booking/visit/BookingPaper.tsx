import { groupSplit, otherDayClash } from '@meradin/domain/booking/day/arrivals';
import { blockState, isLateBy, lateMinutes } from '@meradin/domain/booking/day/board';
import { dpPaid, liveLinesOf } from '@meradin/domain/booking/day/types';
import { localDate } from '@meradin/domain/schedule/localDate';
import { openDayAt } from '@meradin/domain/schedule/openDay';
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import type { ShownBooking, ShownDay } from '../../api/booking/bookingOverlay';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { fmtWall } from '../../kit/format/clock';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { useCan } from '../../session/permissions/useCan';
import { startBooking } from '../newBooking/bookingDraft';
import { longDay } from '../schedule/outletDay';
import { PaperFrame } from '../schedule/PaperFrame';
import { closePaper, leavePaper } from '../schedule/scheduleStore';
import { lateWord } from '../schedule/stateWord';
import { EarlyHint, InsteadHint, LateHint, type Reassigned, waitOf } from './ArrivalHints';
import { CodeAhead } from './CodeAhead';
import { EditPart } from './EditPart';
import { HistoryPart } from './HistoryPart';
import { LeavePart } from './LeavePart';
import { openVisitBill, visitCart } from './openVisitBill';
import { PayAheadPart } from './PayAheadPart';
import { SettlePart } from './SettlePart';
import { useUnsureSettles } from './unsureSettle';
import { useRestore } from './useRestore';
import { useVisit } from './useVisit';
import { VisitActions } from './VisitActions';
import { VisitLines } from './VisitLines';
import { promisedTotal, visitTotal } from './visitTotal';

/** One visit: what was agreed, and the one thing that comes next. */
export function BookingPaper(props: {
  booking: ShownBooking;
  day: ShownDay;
  today: string;
  now: number;
  isPaying?: boolean | 'code' | undefined;
}) {
  const t = useT();
  const toast = useToast();
  const theme = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
  const mayManage = useCan('booking.manage');
  const mayTakeMoney = useCan('sales.payment.take');
  const isOnline = useOnlineStatus() === 'online';
  const { mark, busyId } = useVisit();
  const restore = useRestore();
  const { booking, day, today, now } = props;
  const outlet = useTillOutlet();
  const [open, setOpen] = useState<'cancel' | 'edit' | 'leave' | 'pay' | null>(
    props.isPaying === true ? 'pay' : null,
  );
  // Right after it was written down: how much is agreed, and only the code is missing.
  const [code, setCode] = useState(props.isPaying === 'code' ? (props.booking.dp_amount ?? 0) : 0);
  const [reassign, setReassign] = useState<Reassigned>([]);
  // Well before their time, or on an earlier day: who is taken now only matters once they stand here.
  const [isEarly, setEarly] = useState(false);

  const { id, status, settings } = { ...booking, settings: day.settings };
  const start = Date.parse(booking.starts_at);
  const date = openDayAt(day, start);
  const wall = (time: string) => fmtWall(Date.parse(time), day.utc_offset_min, locale);
  const state = blockState(booking, now, settings?.no_show_grace_min ?? 10);
  const late = lateMinutes(booking, now);
  const isMissed = isLateBy(settings?.no_show_after_min ?? 15, booking, now);
  const word =
    state === 'late'
      ? lateWord(late, t)
      : status === 'cancelled'
        ? t('booking.board.state.cancelled')
        : state === 'booked'
          ? ''
          : t(`booking.board.state.${state}`);
  const wordInk = ['late', 'conflicted', 'failed'].includes(state)
    ? theme.tonesRose.fg
    : state === 'pending_dp'
      ? theme.tonesGold.fg
      : theme.textMuted;
  const billOf = (guestNo?: number) => visitTotal(visitCart(booking, guestNo).order ?? [], outlet);
  const { guests, excess } = groupSplit(
    booking,
    groupSplit(booking).guests.map(({ no }) => billOf(no)),
  );
  const total = promisedTotal(liveLinesOf(booking), outlet);
  const isExpected = status === 'booked' || status === 'pending_dp';
  // Whoever has left may not have used what they had paid ahead.
  const isOver = status === 'no_show' || status === 'cancelled' || (status === 'done' && booking.dp_waits);
  const isHeld =
    isOver && booking.dp_paid > 0 && (booking.dp_outcome === null || booking.dp_outcome === 'credit');
  const isUnsure = useUnsureSettles().some((settle) => settle.booking.id === id);
  const isBusy = busyId === id;
  const isBusyWith = open === 'cancel' || open === 'edit' || open === 'leave';
  const pay = (guestNo?: number) => {
    if (openVisitBill(booking, guestNo)) toast.show(t('till.putAside'));
  };

  const bookAgain = () =>
    startBooking({
      date: today,
      name: booking.contact_name,
      phone: booking.contact_phone_e164,
      customerId: booking.customer_id,
      credit: { bookingId: id, amount: booking.dp_paid, name: booking.contact_name },
    });

  const arrival = { to: 'arrived' as const, ...(reassign.length > 0 && { reassign: [...reassign] }) };
  const main = !mayManage ? null : isExpected ? (
    <PrimaryCta
      testID="bk-arrive"
      label={t(date !== today ? 'booking.datang.today' : 'booking.list.arrived')}
      busy={isBusy}
      onPress={() => {
        const waits =
          date > today ? otherDayClash(booking, day, now).length > 0 : waitOf(booking, day, now) !== null;
        const isAsked = waits && !isEarly;
        if (isAsked) setEarly(true);
        else void mark(booking, arrival);
      }}
      style={styles.grow}
    />
  ) : status === 'arrived' && mayTakeMoney ? (
    <PrimaryCta
      testID="bk-pay"
      label={t('booking.datang.pay')}
      amount={Math.max(0, billOf() - dpPaid(booking))}
      onPress={() => pay()}
      style={styles.grow}
    />
  ) : status === 'no_show' ? (
    <GhostButton
      testID="bk-arrive"
      style={styles.grow}
      disabled={isBusy}
      onPress={() => void mark(booking, arrival, booking.dp_outcome !== null)}
    >
      {t('booking.datang.afterAll')}
    </GhostButton>
  ) : status === 'cancelled' && date >= today ? (
    <GhostButton
      testID="bk-restore"
      style={styles.grow}
      disabled={!isOnline}
      onPress={() => void restore(booking)}
    >
      {t('booking.attention.a.restore')}
    </GhostButton>
  ) : null;

  return (
    <PaperFrame
      title={booking.contact_name}
      sub={`${date === today ? t('booking.create.today') : longDay(localDate(start, day.utc_offset_min), locale)}, ${wall(booking.starts_at)}–${wall(booking.ends_at)}`}
      onBack={closePaper}
      foot={
        main &&
        !isBusyWith && (
          <View style={styles.buttons}>
            {isExpected && isMissed && (
              <GhostButton
                testID="bk-no-show"
                disabled={isBusy}
                onPress={() => void mark(booking, { to: 'no_show' })}
              >
                {t('booking.list.noShow')}
              </GhostButton>
            )}
            {main}
          </View>
        )
      }
    >
      <ScrollView
        style={styles.scroll}
        contentContainerStyle={styles.content}
        keyboardShouldPersistTaps="handled"
      >
        {word !== '' && <Text style={[styles.word, { color: wordInk }]}>{word}</Text>}
        {(isExpected || status === 'no_show') && mayManage && (date <= today || isEarly) && (
          <InsteadHint booking={booking} day={day} now={now} chosen={reassign} onChoose={setReassign} />
        )}
        {isExpected && date === today && isEarly && <EarlyHint booking={booking} day={day} now={now} />}
        {(status === 'arrived' || isExpected) && date === today && (
          <LateHint booking={booking} day={day} now={now} chosen={reassign} onChoose={setReassign} />
        )}
        <VisitLines booking={booking} day={day} />
        {status === 'arrived' && guests.length > 1 && mayTakeMoney && (
          <View style={styles.apart}>
            <Text style={[styles.fact, { color: theme.textMuted }]}>
              {excess > 0
                ? t('booking.datang.apartExcess', { amount: fmtIDR(excess) })
                : t('booking.datang.apart')}
            </Text>
            <View style={styles.actions}>
              {guests.map(({ no, name }) => (
                <GhostButton key={no} testID={`bk-pay-${no}`} onPress={() => pay(no)}>
                  {name || t('booking.create.guestTpl', { n: no })}
                </GhostButton>
              ))}
            </View>
          </View>
        )}
        {isHeld && booking.dp_outcome === 'credit' && mayManage && (
          <GhostButton testID="bk-use-credit" icon={I.Plus} onPress={bookAgain}>
            {t('booking.attention.a.useCredit')}
          </GhostButton>
        )}
        {(isHeld || isUnsure) && settings && open !== 'cancel' && mayManage && (
          <SettlePart
            booking={booking}
            paid={booking.dp_paid}
            settings={settings}
            now={now}
            onDone={() => undefined}
          />
        )}
        {open === 'cancel' && settings && (
          <SettlePart
            booking={booking}
            paid={booking.dp_paid}
            settings={settings}
            now={now}
            onDone={(outcome) => {
              // Whoever can't come today often wants another day at once.
              if (outcome === 'credit') setOpen(null);
              else leavePaper({ kind: 'booking', id });
            }}
            onClose={() => setOpen(null)}
          />
        )}
        {open === 'edit' && <EditPart booking={booking} onClose={() => setOpen(null)} />}
        {open === 'leave' && (
          <LeavePart
            booking={booking}
            onLeft={() => {
              setOpen(null);
              void mark(booking, { to: 'done' });
            }}
            onClose={() => setOpen(null)}
          />
        )}
        {mayManage && !isBusyWith && booking.pending !== 'queued' && (
          <VisitActions
            booking={booking}
            utcOffsetMin={day.utc_offset_min}
            now={now}
            canPayAhead={mayTakeMoney && total > booking.dp_paid}
            mark={mark}
            onOpen={setOpen}
          />
        )}
        {isOnline && booking.pending !== 'queued' && open !== 'cancel' && (
          <HistoryPart
            id={id}
            utcOffsetMin={day.utc_offset_min}
            mayShare={mayManage && isExpected}
            version={`${status} ${booking.starts_at} ${booking.dp_paid} ${booking.dp_outcome}`}
          />
        )}
      </ScrollView>
      {code > 0 && <CodeAhead booking={booking} amount={code} onClose={() => setCode(0)} />}
      {open === 'pay' && (
        <PayAheadPart booking={booking} total={total} onCode={setCode} onClose={() => setOpen(null)} />
      )}
    </PaperFrame>
  );
}

const styles = StyleSheet.create({
  scroll: { flex: 1, minHeight: 0 },
  content: { paddingBottom: 16 },
  word: { paddingTop: 4, paddingBottom: 8, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  grow: { flex: 1, minWidth: 0 },
  fact: { fontSize: 13, lineHeight: 18 },
  apart: { gap: 8, paddingTop: 12 },
  actions: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, paddingTop: 12 },
  buttons: { flexDirection: 'row', gap: 8 },
});
