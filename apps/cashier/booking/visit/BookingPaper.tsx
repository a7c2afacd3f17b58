import { isExpected, liveLinesOf } from '@meradin/domain/booking/day/types';
import { localDate } from '@meradin/domain/schedule/localDate';
import { openDayAt } from '@meradin/domain/schedule/openDay';
import { useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import type { ShownBooking, ShownDay } from '../../api/booking/bookingOverlay';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { fmtWall } from '../../kit/format/clock';
import { I } from '../../kit/icons/I';
import { useToast } from '../../kit/toast/useToast';
import { useCan } from '../../session/permissions/useCan';
import { startBooking } from '../newBooking/bookingDraft';
import { longDay } from '../schedule/outletDay';
import { PaperFrame } from '../schedule/PaperFrame';
import { closePaper, endPaying, leavePaper } from '../schedule/scheduleStore';
import { EarlyHint, InsteadHint, LateHint, type Reassigned } from './ArrivalHints';
import { CodeAhead } from './CodeAhead';
import { EditPart } from './EditPart';
import { HistoryPart } from './HistoryPart';
import { LeavePart } from './LeavePart';
import { NextStep } from './NextStep';
import { openVisitBill, visitCart } from './openVisitBill';
import { PayAheadPart } from './PayAheadPart';
import { PayApart } from './PayApart';
import { SettlePart } from './SettlePart';
import { StateWord } from './StateWord';
import { useUnsureSettles } from './unsureSettle';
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
  const locale = useLocale();
  const mayManage = useCan('booking.manage');
  const mayTakeMoney = useCan('sales.payment.take');
  const isOnline = useOnlineStatus() === 'online';
  const visit = useVisit();
  const { mark } = visit;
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

  const { id, status } = booking;
  const { settings } = day;
  const start = Date.parse(booking.starts_at);
  const date = openDayAt(day, start);
  const wall = (time: string) => fmtWall(Date.parse(time), day.utc_offset_min, locale);
  const billOf = (guestNo?: number) => visitTotal(visitCart(booking, guestNo).order ?? [], outlet);
  const total = promisedTotal(liveLinesOf(booking), outlet);
  // Whoever has left may not have used what they had paid ahead.
  const isOver = status === 'no_show' || status === 'cancelled' || (status === 'done' && booking.dp_waits);
  const isHeld =
    isOver && booking.dp_paid > 0 && (booking.dp_outcome === null || booking.dp_outcome === 'credit');
  const isUnsure = useUnsureSettles().some((settle) => settle.booking.id === id);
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

  return (
    <PaperFrame
      title={booking.contact_name}
      sub={`${date === today ? t('booking.create.today') : longDay(localDate(start, day.utc_offset_min), locale)}, ${wall(booking.starts_at)}–${wall(booking.ends_at)}`}
      onBack={closePaper}
      foot={
        mayManage &&
        !isBusyWith && (
          <NextStep
            booking={booking}
            day={day}
            today={today}
            now={now}
            visit={visit}
            reassign={reassign}
            total={billOf()}
            isEarly={isEarly}
            onEarly={() => setEarly(true)}
            onPay={() => pay()}
          />
        )
      }
    >
      <ScrollView
        style={styles.scroll}
        contentContainerStyle={styles.content}
        keyboardShouldPersistTaps="handled"
      >
        <StateWord booking={booking} day={day} now={now} />
        {(isExpected(booking) || status === 'no_show') && mayManage && (date <= today || isEarly) && (
          <InsteadHint booking={booking} day={day} now={now} chosen={reassign} onChoose={setReassign} />
        )}
        {isExpected(booking) && date === today && isEarly && (
          <EarlyHint booking={booking} day={day} now={now} />
        )}
        {(status === 'arrived' || isExpected(booking)) && date === today && (
          <LateHint booking={booking} day={day} now={now} chosen={reassign} onChoose={setReassign} />
        )}
        <VisitLines booking={booking} day={day} />
        {status === 'arrived' && mayTakeMoney && <PayApart booking={booking} billOf={billOf} onPay={pay} />}
        {isHeld && booking.dp_outcome === 'credit' && mayManage && (
          <GhostButton testID="bk-use-credit" icon={I.Plus} onPress={bookAgain}>
            {t('booking.attention.a.useCredit')}
          </GhostButton>
        )}
        {(isHeld || isUnsure) && settings && open !== 'cancel' && mayManage && (
          <SettlePart booking={booking} settings={settings} now={now} onDone={() => undefined} />
        )}
        {open === 'cancel' && settings && (
          <SettlePart
            booking={booking}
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
            mayShare={mayManage && isExpected(booking)}
            version={`${status} ${booking.starts_at} ${booking.dp_paid} ${booking.dp_outcome}`}
          />
        )}
      </ScrollView>
      {code > 0 && (
        <CodeAhead
          booking={booking}
          amount={code}
          onClose={() => {
            setCode(0);
            endPaying(id);
          }}
        />
      )}
      {open === 'pay' && (
        <PayAheadPart
          booking={booking}
          total={total}
          onCode={setCode}
          onClose={() => {
            setOpen(null);
            endPaying(id);
          }}
        />
      )}
    </PaperFrame>
  );
}

const styles = StyleSheet.create({
  scroll: { flex: 1, minHeight: 0 },
  content: { paddingBottom: 16 },
});
