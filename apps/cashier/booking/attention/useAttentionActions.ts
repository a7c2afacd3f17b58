/*
 * Chooses the one action offered for each attention matter and runs those that need a request.
 * actionOf branches on the source, and forRow on the kind of a server row and on what the server
 * allows for it. Some actions only open a paper or start a booking, while others go through run,
 * which shares a single busy flag and reports the outcome in a toast. Writes that go straight to
 * the server are disabled while offline.
 */
import { freeFor, handedOver } from '@meradin/domain/booking/day/moves';
import { liveLinesOf, shownName } from '@meradin/domain/booking/day/types';
import type { BookingAttentionRow } from '@meradin/wire/booking/bookings';
import { useState } from 'react';
import type { ShownDay } from '../../api/booking/bookingOverlay';
import { moveBookingOnline, restoreBookingOnline, undoLinkActionOnline } from '../../api/booking/bookings';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { isDeviceRevokedEntry } from '../../api/outbox/queue/kinds';
import { requeueOwnQuarantine } from '../../api/outbox/refused/quarantine';
import { newClientEventId } from '../../api/write/clientEventId';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { requestSalesOf } from '../../shell/serviceRequests';
import { translateBookingError } from '../bookingError';
import { startBooking } from '../newBooking/bookingDraft';
import { openPaper, showDate } from '../schedule/scheduleStore';
import { saidOfReturn } from '../visit/useRestore';
import type { AttentionItem } from './attentionItems';
import { dayAt } from './attentionWords';

/**
 * For these kinds somebody decides in the booking itself, so the action only opens it. They are
 * checked last: an undo or a restore that the server allows comes before.
 */
const MONEY = ['forgotten', 'no_show_ask', 'left_ask', 'cancel_ask', 'credit_expired', 'dp_after_cancel'];

interface Action {
  label: string;
  onPress: () => void;
  disabled?: boolean;
}

/** The one thing to do about each matter; one after the other. */
export function useAttentionActions(day: ShownDay | undefined, today: string) {
  const t = useT();
  const toast = useToast();
  const isOnline = useOnlineStatus() === 'online';
  const [isBusy, setBusy] = useState(false);

  // The wording may be a function of the answer, for results known only afterwards. Errors end
  // here as a toast and are not thrown on, which is why callers can drop the promise with void.
  const run = async <T>(work: () => Promise<T>, done: string | ((answer: T) => string)) => {
    if (isBusy) return;
    setBusy(true);
    try {
      const answer = await work();
      toast.show(typeof done === 'string' ? done : done(answer), { tone: 'success', wrap: true });
    } catch (error) {
      toast.show(translateBookingError(error, t), { tone: 'danger', wrap: true });
    } finally {
      // Reset after a failure as well, or all actions would stay blocked.
      setBusy(false);
    }
  };

  // Today is passed as null, not as its date.
  const showDay = (date: string) => showDate(date === today ? null : date);
  const look = (id: string, label: string): Action => ({
    label: t(label),
    onPress: () => openPaper({ kind: 'booking', id }),
  });
  const otherHour = ({ starts_at }: BookingAttentionRow, id: string): Action => ({
    label: t('booking.attention.a.move'),
    // The schedule is set to the booking's day first, then the paper opens over it. Without a
    // start it shows today.
    onPress: () => {
      showDay(starts_at ? dayAt(day, starts_at) : today);
      openPaper({ kind: 'move', id });
    },
  });

  // Offers a direct move to a free colleague. If there is none, or the day isn't loaded, the
  // action is to look for another hour.
  const endClash = (row: BookingAttentionRow, id: string): Action => {
    const other = day && otherFor(row, day);
    if (!other) return otherHour(row, id);
    const { booking, from, person } = other;
    const lines = handedOver(booking, from, person.id);
    // The event id is made when the move is sent, not at render, so each press is a write of its
    // own.
    const move = () => moveBookingOnline(id, { client_event_id: newClientEventId(), lines });
    const said = t('booking.move.toStaff', { name: row.contact_name, staff: shownName(person) });
    return {
      label: t('booking.attention.a.moveTo', { name: shownName(person) }),
      disabled: !isOnline,
      onPress: () => void run(move, said),
    };
  };

  const undo = ({ contact_name: name }: BookingAttentionRow, id: string): Action => {
    // The booking as it was before the undo, kept by this closure. It is compared with the answer
    // to tell what became of the money; without a recorded deposit outcome a plain message is
    // enough.
    const before = day?.bookings.find((booking) => booking.id === id);
    return {
      label: t('booking.attention.a.undo'),
      disabled: !isOnline,
      onPress: () =>
        void run(
          () => undoLinkActionOnline(id),
          (after) =>
            before?.dp_outcome ? saidOfReturn(t, before, after) : t('booking.attention.undone', { name }),
        ),
    };
  };

  // The order of the checks matters: the first match wins. A clash is always answered with a move,
  // even if the server lists an undo for it.
  const forRow = (row: BookingAttentionRow): Action | undefined => {
    const { kind, booking_id: id, contact_name: name, actions } = row;
    // Every action below needs a booking, so a row that has only an order gets none.
    if (!id) return undefined;
    if (kind === 'conflicted') return endClash(row, id);
    if (kind === 'reminder_blocked' || kind === 'shop_closed') return otherHour(row, id);
    if (actions.includes('undo')) return undo(row, id);
    if (kind === 'dp_after_cancel' && actions.includes('restore')) {
      const restored = t('booking.attention.restored', { name });
      return {
        label: t('booking.attention.a.restore'),
        disabled: !isOnline,
        onPress: () => void run(() => restoreBookingOnline(id), restored),
      };
    }
    if (kind === 'credit_expiring') {
      // The credit stays tied to the booking it came from through its id, and the amount is that
      // of the row.
      const credit = { bookingId: id, amount: row.amount, name };
      return {
        label: t('booking.attention.a.useCredit'),
        onPress: () => startBooking({ date: day?.from ?? '', name, credit }),
      };
    }
    if (kind === 'paid_twice') {
      const isToday = row.starts_at !== null && dayAt(day, row.starts_at) === today;
      return { label: t('booking.attention.a.seeSales'), onPress: () => requestSalesOf(name, isToday) };
    }
    if (kind === 'unpaid_visit') return look(id, 'booking.datang.pay');
    if (kind === 'arrived_after_settle') return look(id, 'booking.attention.a.open');
    // An unknown kind gets no action, but its row is still shown.
    return MONEY.includes(kind) ? look(id, 'booking.attention.a.decide') : undefined;
  };

  const actionOf = (item: AttentionItem): Action | undefined => {
    if (item.source === 'server') return forRow(item.row);
    if (item.source === 'unsure') return look(item.settle.booking.id, 'booking.attention.a.open');
    if (item.source === 'refused') {
      // An entry refused because the device was revoked gets no retry.
      if (isDeviceRevokedEntry(item.entry)) return undefined;
      // Needs no connection check here, since it puts the entry back into the queue under the same
      // client event id.
      const retry = () => requeueOwnQuarantine(item.entry.clientEventId);
      return {
        label: t('booking.attention.a.retry'),
        onPress: () => void run(retry, t('booking.attention.retried')),
      };
    }
    // Only staffOff is left at this point, so staffId and date are there.
    const { staffId, date } = item;
    return {
      label: t('booking.attention.a.handOver'),
      onPress: () => {
        // Who is free is seen beside it.
        showDay(date);
        openPaper({ kind: 'handOver', staffId, date });
      },
    };
  };

  return { isBusy, actionOf };
}

/** Somebody at work who could take the customer at the same hour. */
function otherFor(row: BookingAttentionRow, day: ShownDay) {
  // Gives null unless the booking has exactly one person on its live lines. With two, such as one
  // for hair and one for nails, a single handover would not say whose lines are to move.
  const booking = day.bookings.find(({ id }) => id === row.booking_id);
  const staff = booking && new Set(liveLinesOf(booking).map(({ staff_id }) => staff_id));
  // A Set keeps no duplicates, so several lines of one person still count as size 1.
  const [from] = staff ?? [];
  if (!booking || !from || staff?.size !== 1) return null;
  const date = dayAt(day, booking.starts_at);
  // The first match in the order of the day's staff is taken, with no ranking. A missing "serves"
  // counts as yes.
  const person = day.staff.find(
    ({ id, serves }) => serves !== false && id !== from && freeFor(day, booking, { from, to: id, date }),
  );
  return person ? { booking, from, person } : null;
}
