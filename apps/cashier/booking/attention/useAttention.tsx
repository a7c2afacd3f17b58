import { clashOf } from '@meradin/domain/booking/day/arrivals';
import { freeFor, handedOver } from '@meradin/domain/booking/day/moves';
import { liveLinesOf, shownName } from '@meradin/domain/booking/day/types';
import { localDate } from '@meradin/domain/schedule/localDate';
import { openDayAt } from '@meradin/domain/schedule/openDay';
import { utcOffsetOf } from '@meradin/domain/schedule/outletOffset';
import type { BookingAttentionRow } from '@meradin/wire/booking/bookings';
import { type ReactNode, useMemo, useState } from 'react';
import { pendingBookingWrites, type ShownDay } from '../../api/booking/bookingOverlay';
import { moveBookingOnline, restoreBookingOnline, undoLinkActionOnline } from '../../api/booking/bookings';
import { knownErrorCopy } from '../../api/http/translateApiError';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { isDeviceRevokedEntry } from '../../api/outbox/queue/kinds';
import { requeueOwnQuarantine } from '../../api/outbox/refused/quarantine';
import { newClientEventId } from '../../api/write/clientEventId';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { dayLabel } from '../../kit/dates/dayLabel';
import { fmtWall } from '../../kit/format/clock';
import { fmtIDR } from '../../kit/format/money';
import { useToast } from '../../kit/toast/useToast';
import { useStaying } from '../../kit/useStaying';
import { requestSalesOf } from '../../shell/serviceRequests';
import { translateBookingError } from '../bookingError';
import { startBooking } from '../newBooking/bookingDraft';
import { longDay } from '../schedule/outletDay';
import { openPaper, showDate } from '../schedule/scheduleStore';
import { useUnsureSettles } from '../visit/unsureSettle';
import { saidOfReturn } from '../visit/useRestore';
import { AttentionRow } from './AttentionRow';
import { type AttentionItem, asUnsure, attentionItems } from './attentionItems';

const MONEY = ['forgotten', 'no_show_ask', 'left_ask', 'cancel_ask', 'credit_expired', 'dp_after_cancel'];
const ROSE = ['conflicted', 'dp_after_cancel', 'paid_twice'];

/** What somebody has to decide about bookings, as rows of the paper. */
export function useAttention(
  day: ShownDay | undefined,
  rows: readonly BookingAttentionRow[],
  today: string,
): { key: string; row: ReactNode }[] {
  const t = useT();
  const toast = useToast();
  const locale = langToLocale(useCurrentLang());
  const isOnline = useOnlineStatus() === 'online';
  const [busy, setBusy] = useState<string | null>(null);
  const offset = utcOffsetOf(day);
  const dayAt = (time: string) => openDayAt(day ?? { utc_offset_min: offset }, Date.parse(time));
  const items = useMemo(
    // The day changes with the queue.
    () => attentionItems(rows, pendingBookingWrites(), day ?? { utc_offset_min: offset }),
    [rows, offset, day],
  );

  const unsure = useUnsureSettles();
  const shown = useStaying([...unsure.map(asUnsure), ...items], ({ key }) => key);

  const run = async <T,>(key: string, work: () => Promise<T>, done: string | ((answer: T) => string)) => {
    if (busy) return;
    setBusy(key);
    try {
      const answer = await work();
      toast.show(typeof done === 'string' ? done : done(answer), { tone: 'success', wrap: true });
    } catch (error) {
      toast.show(translateBookingError(error, t), { tone: 'danger', wrap: true });
    } finally {
      setBusy(null);
    }
  };

  const clockOf = (time: string | null) => (time ? fmtWall(Date.parse(time), offset, locale) : '');
  /** With the day, unless it is today. */
  const whenOf = (time: string | null) => {
    if (!time) return '';
    if (dayAt(time) === today) return clockOf(time);
    return `${dayLabel(localDate(Date.parse(time), offset), locale)} ${clockOf(time)}`;
  };

  /** Somebody at work who could take the customer at the same hour. */
  const otherFor = (row: BookingAttentionRow) => {
    const booking = day?.bookings.find(({ id }) => id === row.booking_id);
    const staff = booking && new Set(liveLinesOf(booking).map(({ staff_id }) => staff_id));
    const [from] = staff ?? [];
    if (!day || !booking || !from || staff?.size !== 1) return null;
    const date = dayAt(booking.starts_at);
    const person = day.staff.find(
      ({ id, serves }) => serves !== false && id !== from && freeFor(day, booking, { from, to: id, date }),
    );
    return person ? { booking, from, person } : null;
  };

  const otherHour = ({ starts_at }: BookingAttentionRow, id: string) => ({
    label: t('booking.attention.a.move'),
    onPress: () => {
      const date = starts_at ? dayAt(starts_at) : today;
      showDate(date === today ? null : date);
      openPaper({ kind: 'move', id });
    },
  });

  const actionOf = (item: AttentionItem) => {
    if (item.source === 'unsure') {
      const decide = () => openPaper({ kind: 'booking', id: item.settle.booking.id });
      return { label: t('booking.attention.a.open'), onPress: decide };
    }
    if (item.source === 'refused') {
      if (isDeviceRevokedEntry(item.entry)) return undefined;
      const retry = () => requeueOwnQuarantine(item.entry.clientEventId);
      return {
        label: t('booking.attention.a.retry'),
        onPress: () => void run(item.key, retry, t('booking.attention.retried')),
      };
    }
    if (item.source === 'staffOff') {
      return {
        label: t('booking.attention.a.handOver'),
        onPress: () => {
          // Who is free is seen beside it.
          showDate(item.date === today ? null : item.date);
          openPaper({ kind: 'handOver', staffId: item.staffId, date: item.date });
        },
      };
    }
    const { row } = item;
    const { kind, booking_id: id, contact_name: name, actions } = row;
    if (!id) return undefined;
    if (kind === 'conflicted') {
      const other = otherFor(row);
      if (!other) return otherHour(row, id);
      const { booking, from, person } = other;
      const lines = handedOver(booking, from, person.id);
      const move = () => moveBookingOnline(id, { client_event_id: newClientEventId(), lines });
      const said = t('booking.move.toStaff', { name, staff: shownName(person) });
      return {
        label: t('booking.attention.a.moveTo', { name: shownName(person) }),
        disabled: !isOnline,
        onPress: () => void run(item.key, move, said),
      };
    }
    if (kind === 'reminder_blocked') return otherHour(row, id);
    if (actions.includes('undo')) {
      const before = day?.bookings.find((booking) => booking.id === id);
      return {
        label: t('booking.attention.a.undo'),
        disabled: !isOnline,
        onPress: () =>
          void run(
            item.key,
            () => undoLinkActionOnline(id),
            (after) =>
              before?.dp_outcome ? saidOfReturn(t, before, after) : t('booking.attention.undone', { name }),
          ),
      };
    }
    if (kind === 'dp_after_cancel' && actions.includes('restore')) {
      return {
        label: t('booking.attention.a.restore'),
        disabled: !isOnline,
        onPress: () =>
          void run(item.key, () => restoreBookingOnline(id), t('booking.attention.restored', { name })),
      };
    }
    if (kind === 'credit_expiring') {
      const credit = { bookingId: id, amount: row.amount, name };
      return {
        label: t('booking.attention.a.useCredit'),
        onPress: () => startBooking({ date: day?.from ?? '', name, credit }),
      };
    }
    if (kind === 'paid_twice') {
      const isToday = row.starts_at !== null && dayAt(row.starts_at) === today;
      return { label: t('booking.attention.a.seeSales'), onPress: () => requestSalesOf(name, isToday) };
    }
    if (kind === 'unpaid_visit')
      return { label: t('booking.datang.pay'), onPress: () => openPaper({ kind: 'booking', id }) };
    if (kind === 'arrived_after_settle')
      return { label: t('booking.attention.a.open'), onPress: () => openPaper({ kind: 'booking', id }) };
    if (MONEY.includes(kind)) {
      return { label: t('booking.attention.a.decide'), onPress: () => openPaper({ kind: 'booking', id }) };
    }
    return undefined;
  };

  /** Whoever has left may have customers on several days. */
  const dayOfLeft = (item: AttentionItem) =>
    item.source === 'staffOff' && item.rows[0]?.has_left && item.date !== today
      ? dayLabel(item.date, locale)
      : undefined;

  const textOf = (item: AttentionItem): string => {
    if (item.source === 'refused')
      return knownErrorCopy(item.entry.lastError ?? '', t) ?? t('booking.attention.refused');
    if (item.source === 'unsure') return t('booking.cancel.unsure');
    if (item.source === 'staffOff') {
      if (item.rows[0]?.has_left) return t('booking.attention.staffLeft', { n: item.rows.length });
      const key = item.date === today ? 'booking.attention.staffOffToday' : 'booking.attention.staffOff';
      return t(key, { date: longDay(item.date, locale), n: item.rows.length });
    }
    const { kind, amount, contact_name: name } = item.row;
    const values = {
      name,
      amount: fmtIDR(amount),
      from: whenOf(item.row.previous_starts_at),
      date: item.row.credit_expires_at
        ? longDay(localDate(Date.parse(item.row.credit_expires_at), offset), locale)
        : '',
    };
    if (kind === 'conflicted') {
      const booking = day?.bookings.find(({ id }) => id === item.row.booking_id);
      const clash = booking && day ? clashOf(booking, day)?.names.filter((each) => each !== name) : undefined;
      const names = clash?.length ? clash : item.row.conflict_with.map(({ contact_name }) => contact_name);
      return names.length > 0
        ? t('booking.attention.conflictedWith', { name: names.join(', ') })
        : t('booking.board.state.conflicted');
    }
    return t(`booking.attention.${kind}`, values);
  };

  return shown.map(({ item, goneAt }) => {
    const row = item.source === 'server' ? item.row : undefined;
    const tone =
      item.source === 'refused' || item.source === 'unsure' || (row && ROSE.includes(row.kind))
        ? 'rose'
        : 'gold';
    const id = row?.booking_id;
    const action = actionOf(item);
    const name =
      item.source === 'staffOff'
        ? item.staffName
        : item.source === 'refused'
          ? item.name || t('booking.attention.someone')
          : item.source === 'unsure'
            ? item.settle.booking.contact_name
            : item.row.contact_name;
    return {
      key: item.key,
      row: (
        <AttentionRow
          key={item.key}
          testID={`bp-${item.key}`}
          name={name}
          time={row ? whenOf(row.starts_at) : dayOfLeft(item)}
          text={textOf(item)}
          tone={tone}
          action={
            action && {
              ...action,
              disabled:
                goneAt !== null || busy !== null || ('disabled' in action && action.disabled === true),
            }
          }
          onOpen={id ? () => openPaper({ kind: 'booking', id }) : undefined}
        />
      ),
    };
  });
}
