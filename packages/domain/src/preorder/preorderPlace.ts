import { dayAt, readySince } from '../titipan/waiting.ts';
import { forfeitKeeps } from './endingMoney.ts';

const [MINUTE_MS, DAY_MS] = [60_000, 86_400_000];

const dayStart = (day: number, offsetMin: number): string =>
  new Date(day * DAY_MS - offsetMin * MINUTE_MS).toISOString();

/** What decides where ordered goods stand on the board. */
export interface PlacedPreorder {
  status: 'received' | 'started' | 'ready' | 'collected' | 'cancelled';
  ready_at: string;
  goods_ready_at: string | null;
  unavailable_at: string | null;
  /** 0 or nothing where the shop never keeps a deposit. */
  dp_forfeit_days: number | null;
  dp_forfeit_cap_minor: number | null;
  paid_minor: number;
  grand_total_minor: number;
  /** What its customer still owes, of goods that they have kept. */
  balance_minor: number;
}

export interface PreorderPlace {
  column: 'waiting' | 'ready' | 'late' | 'action';
  late: boolean;
  needs_action: string[];
  forfeit_due: boolean;
  forfeit_deadline: string | null;
}

/** Goods that have come stay ready for the customer, also when the shop could keep the deposit by now. */
export function preorderPlace(row: PlacedPreorder, now: string, offsetMin: number): PreorderPlace {
  const { status, goods_ready_at, dp_forfeit_days, paid_minor, grand_total_minor } = row;
  const isOpen = status !== 'collected' && status !== 'cancelled';
  const { ready_at } = row;
  // Nobody has to fetch it before the day that was promised.
  const since = goods_ready_at && readySince({ ready_at, status_changed_at: goods_ready_at });
  const forfeit_deadline =
    since && dp_forfeit_days
      ? // Customers hear of a day, and so all of it counts by the clock on the outlet's wall.
        dayStart(dayAt(Date.parse(since), offsetMin) + dp_forfeit_days, offsetMin)
      : null;
  const isGone = isOpen && row.unavailable_at !== null;
  const isReady = status === 'ready' && !isGone;
  const keeps = forfeitKeeps(paid_minor, row.dp_forfeit_cap_minor ?? 0, grand_total_minor);
  const forfeit_due = isReady && keeps > 0 && forfeit_deadline !== null && forfeit_deadline <= now;
  const late = isOpen && ready_at < now;
  // However long ago: only here can it be paid.
  const isUnbalanced = status === 'collected' && row.balance_minor > 0;
  const needs_action = [
    isGone && 'unavailable',
    forfeit_due && 'forfeit_due',
    isUnbalanced && 'bill_unbalanced',
  ].filter((reason) => reason !== false);
  const column = isGone || isUnbalanced ? 'action' : isReady ? 'ready' : late ? 'late' : 'waiting';
  return { column, late, needs_action, forfeit_due, forfeit_deadline };
}
