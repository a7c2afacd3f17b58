/*
 * Puts an attention matter into words: a name, a text, a tone and, for some, a time.
 * attentionWords branches on the source, and server rows go on to clashText or rowText, depending
 * on their kind. The reader carries the day, the translator and the locale through these helpers,
 * and times are shown at the outlet's offset even if no day is loaded.
 */
import { clashOf } from '@meradin/domain/booking/day/arrivals';
import { localDate } from '@meradin/domain/schedule/localDate';
import { openDayAt } from '@meradin/domain/schedule/openDay';
import { utcOffsetOf } from '@meradin/domain/schedule/outletOffset';
import type { ShownDay } from '../../api/booking/bookingOverlay';
import { knownErrorCopy } from '../../api/http/translateApiError';
import type { Translate } from '../../i18n/translate';
import { dayLabel } from '../../kit/dates/dayLabel';
import { fmtWall } from '../../kit/format/clock';
import { fmtIDR } from '../../kit/format/money';
import { longDay } from '../schedule/outletDay';
import type { AttentionItem } from './attentionItems';

/**
 * Kinds of server rows shown in rose; the others get gold.
 */
const ROSE = ['conflicted', 'dp_after_cancel', 'paid_twice'];

/** The days that are known here, and for whom the words are. */
export interface Reader {
  day: ShownDay | undefined;
  today: string;
  t: Translate;
  locale: string;
}

/**
 * Without a loaded day an object with just the offset stands in, so a date can still be worked
 * out.
 */
export const dayAt = (day: ShownDay | undefined, time: string): string =>
  openDayAt(day ?? { utc_offset_min: utcOffsetOf(day) }, Date.parse(time));

/** With the day, unless it is today. */
function whenOf(time: string | null, { day, today, locale }: Reader): string {
  if (!time) return '';
  const offset = utcOffsetOf(day);
  const clock = fmtWall(Date.parse(time), offset, locale);
  // Whether it is today goes by dayAt, the same rule that groups the matters, while the label
  // printed otherwise is the local calendar date.
  if (dayAt(day, time) === today) return clock;
  return `${dayLabel(localDate(Date.parse(time), offset), locale)} ${clock}`;
}

/** What a matter's row says. */
export function attentionWords(item: AttentionItem, reader: Reader) {
  const { t, locale, today } = reader;
  if (item.source === 'staffOff') {
    const { staffName, date, rows } = item;
    // The first row speaks for the whole group, which attentionItems builds with at least one row.
    const hasLeft = rows[0]?.has_left;
    const isToday = date === today;
    const off = isToday ? 'booking.attention.staffOffToday' : 'booking.attention.staffOff';
    return {
      name: staffName,
      // Whoever has left may have customers on several days.
      time: hasLeft && !isToday ? dayLabel(date, locale) : undefined,
      text: hasLeft
        ? t('booking.attention.staffLeft', { n: rows.length })
        : t(off, { date: longDay(date, locale), n: rows.length }),
      tone: 'gold' as const,
    };
  }
  // An error code without known copy falls back to the general words for a refusal, and an empty
  // name to the word for somebody.
  if (item.source === 'refused') {
    return {
      name: item.name || t('booking.attention.someone'),
      text: knownErrorCopy(item.entry.lastError ?? '', t) ?? t('booking.attention.refused'),
      tone: 'rose' as const,
    };
  }
  if (item.source === 'unsure') {
    const { contact_name: name } = item.settle.booking;
    return { name, text: t('booking.cancel.unsure'), tone: 'rose' as const };
  }
  // Only the server source is left here, which is what lets the type narrow to a row.
  const { row } = item;
  return {
    name: row.contact_name,
    time: whenOf(row.starts_at, reader),
    text: row.kind === 'conflicted' ? clashText(row, reader) : rowText(row, reader),
    tone: ROSE.includes(row.kind) ? ('rose' as const) : ('gold' as const),
  };
}

type Row = Extract<AttentionItem, { source: 'server' }>['row'];

/**
 * Prefers the clash as the loaded day has it now. If that yields no other name, the server's own
 * list is used, and without any names the plain state is shown. A customer's own name is filtered
 * out of the day's clash, so a row doesn't say that somebody clashes with themselves.
 */
function clashText(row: Row, { day, t }: Reader): string {
  const booking = day?.bookings.find(({ id }) => id === row.booking_id);
  const clash =
    booking && day ? clashOf(booking, day)?.names.filter((each) => each !== row.contact_name) : undefined;
  const names = clash?.length ? clash : row.conflict_with.map(({ contact_name }) => contact_name);
  return names.length > 0
    ? t('booking.attention.conflictedWith', { name: names.join(', ') })
    : t('booking.board.state.conflicted');
}

/**
 * The kind is part of the translation key, so a new kind from the server needs its own text. All
 * values are passed whatever the kind is, and dates that are missing become empty.
 */
function rowText(row: Row, reader: Reader): string {
  const { day, t, locale } = reader;
  const expires = row.credit_expires_at;
  return t(`booking.attention.${row.kind}`, {
    name: row.contact_name,
    amount: fmtIDR(row.amount),
    from: whenOf(row.previous_starts_at, reader),
    date: expires ? longDay(localDate(Date.parse(expires), utcOffsetOf(day)), locale) : '',
  });
}
