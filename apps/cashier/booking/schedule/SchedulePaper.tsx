/*
 * Chooses the one paper that is drawn beside the day. The kind comes from the schedule store, the
 * opened booking and the plans come as props, and the draft from a store of its own. The branches
 * are tried from top to bottom and the first that fits returns, so their order matters: a kind
 * whose data isn't there falls through to a later one, and at the end to the list.
 */
import { holdsTime } from '@meradin/domain/booking/day/types';
import { addDays } from '@meradin/domain/schedule/businessDay';
import type { BookingAttentionRow, BookingCredit } from '@meradin/wire/booking/bookings';
import type { ReactNode } from 'react';
import { ScrollView } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { MonthGrid } from '../../kit/dates/MonthGrid';
import { LoadError } from '../../kit/settings/LoadError';
import { SkeletonRows } from '../../kit/settings/SkeletonRows';
import { HandOverPaper } from '../attention/HandOverPaper';
import { useBookingDraft } from '../newBooking/bookingDraft';
import { NewBookingPaper } from '../newBooking/NewBookingPaper';
import type { DraftPlan } from '../newBooking/usePlan';
import { BookingPaper } from '../visit/BookingPaper';
import { MovePaper } from '../visit/MovePaper';
import type { MovePlan } from '../visit/useMove';
import { type DayFacts, ListPaper } from './ListPaper';
import { PaperFrame } from './PaperFrame';
import { closePaper, showDate, useSchedule } from './scheduleStore';
import type { ChosenBooking } from './useChosenBooking';

/**
 * In days, before and after today alike: the grid reaches two years of 365 days either way.
 */
const FAR_DAYS = 730;

/** What is being done, beside the day. */
export function SchedulePaper(props: {
  outletId: string;
  facts: DayFacts;
  /** The booking that was opened. */
  chosen: ChosenBooking;
  plan: DraftPlan;
  move: MovePlan | null;
  attention: readonly BookingAttentionRow[];
  credits: readonly BookingCredit[];
  /** To choose another day from the page that covers them. */
  days?: ReactNode;
  hasDue?: boolean;
}) {
  const t = useT();
  const { paper } = useSchedule();
  const draft = useBookingDraft();
  const { outletId, facts, plan } = props;
  const { day, date, today, now } = facts;

  // The kind alone isn't enough: without a draft no later branch fits 'new' either, and the list
  // is shown. The draft's id as key makes another draft start with fresh component state.
  if (paper.kind === 'new' && draft) {
    return (
      <NewBookingPaper
        key={draft.id}
        outletId={outletId}
        day={day}
        draft={draft}
        credits={props.credits}
        plan={plan}
        isToday={date === today}
        now={now}
        days={props.days}
      />
    );
  }
  // Going back also runs through showDate, with the date that is already shown, because that call
  // puts back the paper kept in `then`. Today is passed as null, so that the schedule goes on to
  // the next day after midnight.
  if (paper.kind === 'month') {
    return (
      <PaperFrame title={t('booking.board.otherDay')} onBack={() => showDate(date === today ? null : date)}>
        <ScrollView>
          <MonthGrid
            from={date}
            to={date}
            earliest={addDays(today, -FAR_DAYS)}
            today={addDays(today, FAR_DAYS)}
            onPick={(next) => showDate(next === today ? null : next)}
          />
        </ScrollView>
      </PaperFrame>
    );
  }
  if (paper.kind === 'handOver') {
    return <HandOverPaper day={day} staffId={paper.staffId} date={paper.date} />;
  }
  const { booking, isMissing, retry } = props.chosen;
  // Another till may have called it off meanwhile: then the booking itself says so.
  if (paper.kind === 'move' && props.move && holdsTime(props.move.booking))
    return <MovePaper move={props.move} day={day} date={date} days={props.days} />;
  // A move comes this far when it has no plan or its booking no longer holds time; it is then
  // shown as an ordinary booking.
  const hasBooking = paper.kind === 'booking' || paper.kind === 'move';
  // The title stays empty since nobody's name is known yet. Placeholder rows stand here until
  // isMissing is set, then the error with its retry.
  if (hasBooking && !booking) {
    return (
      <PaperFrame title="" onBack={closePaper}>
        {isMissing ? <LoadError message={t('load.error')} onRetry={retry} /> : <SkeletonRows rows={3} />}
      </PaperFrame>
    );
  }
  if (hasBooking && booking) {
    // A move carries no isPaying, so one that fell through to here never opens the payment. For a
    // booking the value may also be 'code', which is why it isn't turned into a boolean.
    const isPaying = paper.kind === 'booking' && paper.isPaying;
    return (
      <BookingPaper
        key={booking.id}
        booking={booking}
        day={day}
        today={today}
        now={now}
        isPaying={isPaying}
      />
    );
  }
  return <ListPaper facts={facts} attention={props.attention} hasDue={props.hasDue} />;
}
