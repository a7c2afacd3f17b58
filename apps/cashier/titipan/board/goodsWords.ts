import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import { localDate } from '@meradin/domain/schedule/localDate';
import { shortNota } from '@meradin/domain/titipan/notaNumber';
import { dayAt, readySince } from '@meradin/domain/titipan/waiting';
import type { TitipanEstimate, TitipanLine } from '@meradin/wire/titipan/titipanRow';
import type { Translate } from '../../i18n/translate';
import { dayLabel } from '../../kit/dates/dayLabel';
import { clockAt } from '../../kit/format/clock';
import { kilograms } from '../../kit/format/kilograms';
import { fmtIDR } from '../../kit/format/money';
import { fmtQty } from '../../kit/format/quantity';
import { alikeTogether } from './alikeTogether';
import { type BoardTime, lateFor, openIssue } from './boardRules';
import type { BoardRowView } from './boardViews';
import { type Goods, isOpenGoods, owedBack } from './goods';

export interface Words {
  t: Translate;
  locale: string;
  time: BoardTime;
  /** Vehicles are left there, and called by their plates. */
  isVehicle?: boolean;
  /** False where nobody counts what is left. */
  hasBags?: boolean;
}

const [MINUTE_MS, HOUR_MS, DAY_MS] = [60_000, 3_600_000, 86_400_000];

export const nameOfLine = ({ name }: TitipanLine, locale: string): string =>
  typeof name === 'string' ? name : pickLocalized(name, locale, '');

/** "Cuci setrika 4,2 kg, bed cover ×2" */
export const lineSummary = ({ lines }: Pick<Goods, 'lines'>, locale: string): string =>
  alikeTogether(lines)
    .map((line) => {
      const name = nameOfLine(line, locale);
      if (line.measured_grams) return `${name} ${kilograms(line.measured_grams)} kg`;
      return Number(line.quantity) > 1 ? `${name} ×${fmtQty(Number(line.quantity))}` : name;
    })
    .join(', ');

/** What was chosen with the goods, and what the customer wants on them: "Cokelat, Tulis: Rara 7 tahun" */
export const wishesOf = ({ lines }: Pick<Goods, 'lines'>, locale: string): string =>
  alikeTogether(lines)
    .flatMap(({ options = [], note }) => [...options.map((names) => pickLocalized(names, locale, '')), note])
    .filter(Boolean)
    .join(', ');

export const saidNumber = ({ nota_number }: Pick<Goods, 'nota_number'>): string => shortNota(nota_number);

const dayWord = (ms: number, { t, locale, time }: Words): string => {
  const days = dayAt(ms, time.offsetMin) - dayAt(time.now, time.offsetMin);
  if (days === 0) return t('titipanBoard.today');
  if (days === 1) return t('titipanBoard.tomorrow');
  // Some goods are never fetched.
  return dayLabel(localDate(ms, time.offsetMin), locale);
};

/** "Sab, 10 Jan, 17.00"; today only the time. */
export function whenWord(iso: string, words: Words): string {
  const ms = Date.parse(iso);
  if (Number.isNaN(ms)) return '';
  const clock = clockAt(iso, words.locale);
  const isToday = dayAt(ms, words.time.offsetMin) === dayAt(words.time.now, words.time.offsetMin);
  return isToday ? clock : `${dayWord(ms, words)}, ${clock}`;
}

/** When it is ready, or was; of a nota from before, only the day is known. */
export function readyWord({ pindahan, ready_at }: Goods, words: Words): string {
  return pindahan ? dayWord(Date.parse(ready_at), words) : whenWord(ready_at, words);
}

/** A day that was promised lasts until midnight. */
export function isBroken({ pindahan, ready_at }: Goods, { now, offsetMin }: BoardTime): boolean {
  const ms = Date.parse(ready_at);
  return pindahan ? dayAt(ms, offsetMin) < dayAt(now, offsetMin) : ms < now;
}

/** A promise: broken, due within the hour, or a time of the day. */
function dueOf(goods: Goods, words: Words): Pick<BoardRowView, 'when' | 'ground'> {
  const { t, time, locale } = words;
  const { ready_at } = goods;
  if (goods.pindahan) {
    const days = dayAt(time.now, time.offsetMin) - dayAt(Date.parse(ready_at), time.offsetMin);
    if (days > 0) return { when: t('titipanBoard.lateDays', { n: days }), ground: 'rose' };
    return { when: days === 0 ? t('titipanBoard.today') : '' };
  }
  const left = Date.parse(ready_at) - time.now;
  if (left < 0) {
    const late = -left;
    const word =
      late >= DAY_MS
        ? t('titipanBoard.lateDays', { n: Math.floor(late / DAY_MS) })
        : late >= HOUR_MS
          ? t('titipanBoard.lateHours', { n: Math.floor(late / HOUR_MS) })
          : t('titipanBoard.lateMinutes', { n: Math.max(1, Math.floor(late / MINUTE_MS)) });
    return { when: word, ground: 'rose' };
  }
  if (left <= HOUR_MS) {
    return { when: t('titipanBoard.minutesLeft', { n: Math.ceil(left / MINUTE_MS) }), ground: 'gold' };
  }
  return { when: clockAt(ready_at, locale) };
}

/** Something that somebody has to work on. */
export const workRow = (goods: Goods, words: Words, act: BoardRowView['act']): BoardRowView => ({
  id: goods.order_id,
  no: saidNumber(goods),
  name: goods.customer_name,
  act,
  ...dueOf(goods, words),
  ...detailOf(goods, words),
});

/** Since when its owner could have come for it; of what is gone, since then. */
const waitsSince = (goods: Goods): string =>
  isOpenGoods(goods) ? readySince(goods) : goods.status_changed_at;

/** Something that waits for its owner, and since when; or that is gone. */
export function shelfRow(goods: Goods, words: Words): BoardRowView {
  const { t, time, locale } = words;
  const isOldOnShelf = goods.pindahan && isOpenGoods(goods);
  // What is done before its day has been here since then.
  const due = waitsSince(goods);
  const since = Date.parse(due) > time.now ? goods.status_changed_at : due;
  const days = dayAt(time.now, time.offsetMin) - dayAt(Date.parse(since), time.offsetMin);
  const isLate = lateFor(goods, time) > 0;
  const when =
    days > 1
      ? t('titipanBoard.days', { n: days })
      : days === 1
        ? t('titipanBoard.yesterday')
        : isOldOnShelf
          ? t('titipanBoard.today')
          : clockAt(since, locale);
  return {
    id: goods.order_id,
    no: saidNumber(goods),
    name: goods.customer_name,
    when,
    ...(isLate && { whenTone: 'rose' }),
    ...detailOf(goods, words),
    ...moneyOf(goods, t),
  };
}

/** Two counters may have handed out the last bags of what was paid before: then only the board doesn't know yet. */
export const isGoneUnpaid = ({ isShort, balance_minor }: Goods): boolean =>
  isShort === true && balance_minor > 0;

function moneyOf(goods: Goods, t: Words['t']): Pick<BoardRowView, 'amount' | 'note' | 'noteTone'> {
  const back = owedBack(goods);
  if (back > 0) {
    // Who fetches the goods says whether it is kept for them.
    const note = t(isOpenGoods(goods) ? 'titipanBoard.overpaid' : 'titipanBoard.giveBack');
    return { amount: back, note, noteTone: 'gold' };
  }
  const { balance_minor: rest, paid_minor: paid, refunded_minor: refunded = 0 } = goods;
  const { on_account_minor: owed = 0 } = goods;
  if (refunded > 0) return { amount: refunded, note: t('titipanBoard.refunded') };
  if (goods.status === 'cancelled') return {};
  if (owed > 0) return { amount: owed, note: t('titipanBoard.onAccount') };
  if (rest <= 0) return { note: t('titipanBoard.paid') };
  return { amount: rest, note: t(paid > 0 ? 'titipanBoard.rest' : 'titipanBoard.unpaid') };
}

/** What the customer has said to the price, while nobody has finished the work. */
export function estimateNote({ status, estimate }: Goods, { t }: Words): string | undefined {
  if (!estimate || (status !== 'received' && status !== 'started')) return undefined;
  const { state, total_minor } = estimate;
  const key = isUnheard(estimate)
    ? 'titipanEstimate.unsent'
    : state === 'approved'
      ? 'titipanEstimate.agreedTo'
      : `titipanEstimate.unagreed.${state}`;
  return t(key, { amount: fmtIDR(total_minor) });
}

/** Nobody answers a message that hasn’t arrived. */
const isUnheard = ({ state, sent_count }: TitipanEstimate): boolean => state === 'sent' && sent_count === 0;

/** Before the work begins: whether its price is agreed on. */
function answerOf({ status, estimate }: Goods, t: Words['t']): string | undefined {
  const state = status === 'received' ? estimate?.state : undefined;
  if (!estimate || (state !== 'sent' && state !== 'approved')) return undefined;
  return t(`titipanEstimate.row.${state}`, { amount: fmtIDR(estimate.total_minor) });
}

function detailOf(goods: Goods, words: Words): Pick<BoardRowView, 'detail' | 'detailTone'> {
  const { t, locale } = words;
  const issue = openIssue(goods);
  if (issue) {
    const kind = t(`titipanIssue.kind.${issue.kind}`);
    return { detail: [kind, issue.note].filter(Boolean).join(': '), detailTone: 'rose' };
  }
  const { estimate } = goods;
  const needsCall =
    estimate && (estimate.state === 'rejected' || estimate.state === 'expired' || isUnheard(estimate));
  const why = needsCall && estimateNote(goods, words);
  if (why) return { detail: why, detailTone: 'rose' };
  if (isGoneUnpaid(goods)) return { detail: t('titipanBoard.goneUnpaid'), detailTone: 'rose' };
  if (goods.isShort) return { detail: t('titipanBoard.gone') };
  const { bags, bags_collected: gone = 0 } = goods;
  if (gone > 0 && isOpenGoods(goods)) return { detail: t('titipanBoard.partial', { n: gone, bags }) };
  const legacy = goods.legacy_number && t('pindahan.pill', { legacy: goods.legacy_number });
  const what = goods.pindahan && goods.notes ? goods.notes : lineSummary(goods, locale);
  const said = answerOf(goods, t);
  return { detail: [said, legacy, goods.ref_label, goods.item_desc, what].filter(Boolean).join(', ') };
}

/** The promised days, the next one first. */
export function workSections(goods: readonly Goods[], words: Words, rowOf: (goods: Goods) => BoardRowView) {
  const { time, t } = words;
  const today = dayAt(time.now, time.offsetMin);
  const byDay = new Map<number, Goods[]>();
  // Of what is promised for the same hour, whoever came first.
  const sorted = [...goods].sort(
    (a, b) =>
      Date.parse(a.ready_at) - Date.parse(b.ready_at) || Date.parse(a.created_at) - Date.parse(b.created_at),
  );
  for (const each of sorted) {
    const day = Math.max(today, dayAt(Date.parse(each.ready_at), time.offsetMin));
    byDay.set(day, [...(byDay.get(day) ?? []), each]);
  }
  return [...byDay].map(([day, all]) => ({
    key: `day ${day}`,
    title: day === today ? t('titipanBoard.dueToday') : dayWord(Date.parse(all[0]!.ready_at), words),
    rows: all.map(rowOf),
  }));
}

/** Words each order once: a further letter in the search only chooses among them, and redraws none. */
export function wordedOnce(word: (goods: Goods) => BoardRowView): (goods: Goods) => BoardRowView {
  const known = new WeakMap<Goods, BoardRowView>();
  return (goods) => {
    const row = known.get(goods) ?? word(goods);
    known.set(goods, row);
    return row;
  };
}

/** What waits longest stands first. */
export const byWaiting = (a: Goods, b: Goods): number =>
  Date.parse(waitsSince(a)) - Date.parse(waitsSince(b));
