import { isUnclaimed } from '@meradin/domain/titipan/unclaimed';
import { DEFAULT_REMINDER_DAYS, dayAt, daysReady } from '@meradin/domain/titipan/waiting';
import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import { refMatches } from '../intake/refField';
import { legacyKey } from '../papers/legacyKey';
import { type Goods, isOpenGoods, owedBack } from './goods';

export interface BoardTime {
  now: number;
  offsetMin: number;
  /** Days after which something that is ready has waited too long; 0 for never. */
  reminderDays: number;
}

export type BoardFilter = 'late' | 'overpaid' | null;

export const reminderDaysOf = (settings: TitipanSettings | null): number =>
  settings?.reminder_days ?? DEFAULT_REMINDER_DAYS;

/** Days that it has waited, once those are too many. */
export function lateFor(goods: Goods, time: BoardTime): number {
  if (goods.status !== 'ready' || goods.isShort || time.reminderDays <= 0) return 0;
  const days = daysReady(goods, time);
  return days >= time.reminderDays ? days : 0;
}

/** By its number, a name, four figures of a phone, a number plate, or the number on a nota of before. */
export function isFoundBy(goods: Goods, query: string): boolean {
  const typed = query.trim().toLowerCase();
  if (typed === '') return true;
  const legacy = legacyKey(typed);
  return (
    goods.nota_number.toLowerCase().includes(typed) ||
    goods.customer_name.toLowerCase().includes(typed) ||
    (legacy !== '' && legacyKey(goods.legacy_number ?? '').includes(legacy)) ||
    refMatches(goods.ref_label, typed) ||
    goods.item_desc?.toLowerCase().includes(typed) === true ||
    isEndOfPhone(goods.customer_phone_e164, typed)
  );
}

/** By its last four figures, or all of it, however somebody writes the beginning. */
function isEndOfPhone(phone: string | null, typed: string): boolean {
  const digits = typed.replace(/[\s.+-]/g, '').replace(/^(62|0)(?=8)/, '');
  return /^(\d{4}|\d{8,})$/.test(digits) && (phone ?? '').replace(/\D/g, '').endsWith(digits);
}

const passes = (goods: Goods, filter: BoardFilter, time: BoardTime): boolean =>
  filter === 'late' ? lateFor(goods, time) > 0 : filter === 'overpaid' ? owedBack(goods) > 0 : true;

export interface Columns {
  received: readonly Goods[];
  started: readonly Goods[];
  ready: readonly Goods[];
  collected: readonly Goods[];
}

export function columnsOf(all: readonly Goods[]): Columns {
  const at = (status: Goods['status']) => all.filter((goods) => goods.status === status);
  return {
    received: at('received'),
    started: at('started'),
    ready: at('ready'),
    // Also what was cancelled, while somebody still gets money back for it.
    collected: all.filter((goods) => !isOpenGoods(goods)),
  };
}

export function filterColumns(
  columns: Columns,
  query: string,
  filter: BoardFilter,
  time: BoardTime,
): Columns {
  const keep = (list: readonly Goods[]) =>
    list.filter((goods) => isFoundBy(goods, query) && passes(goods, filter, time));
  return {
    received: keep(columns.received),
    started: keep(columns.started),
    ready: keep(columns.ready),
    collected: keep(columns.collected),
  };
}

export const collectedToday = (all: readonly Goods[], { now, offsetMin }: BoardTime): readonly Goods[] =>
  all.filter(
    ({ status, status_changed_at }) =>
      status === 'collected' && dayAt(Date.parse(status_changed_at), offsetMin) === dayAt(now, offsetMin),
  );

/** What went wrong last, while it still matters. */
export const openIssue = (goods: Goods) => (isOpenGoods(goods) ? latestIssue(goods.issues) : undefined);

export const latestIssue = (issues: Goods['issues'] = []) =>
  issues.reduce<(typeof issues)[number] | undefined>(
    (latest, issue) => (!latest || issue.created_at >= latest.created_at ? issue : latest),
    undefined,
  );

/** Nobody has come for so long that a manager may close it. */
export const canCloseUnclaimed = (goods: Goods, settings: TitipanSettings | null, now: number): boolean =>
  !goods.isShort && isUnclaimed(goods, settings ?? {}, now);
