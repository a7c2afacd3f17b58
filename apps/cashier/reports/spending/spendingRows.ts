import { addAmounts } from '@meradin/domain/money/amounts';
import type { PengeluaranEntry } from '../../api/shift/spending';
import type { UnclearPayOut } from '../../shift/movements/review/reviewRows';

export const FIX_CHIPS = ['all', 'expense', 'not', 'voided'] as const;
export type FixChip = (typeof FIX_CHIPS)[number];

const isVoid = ({ voided, kind }: PengeluaranEntry) =>
  voided || kind === 'till_void' || kind === 'expense_void';

/** Its commission and its tip are one payment. */
export const isPaidToStaff = ({ kind }: PengeluaranEntry): boolean =>
  kind === 'staff_commission' || kind === 'staff_tips';

export const isUnclear = (entry: PengeluaranEntry): boolean =>
  entry.bucket === 'uncategorised' && !isVoid(entry);

const MATCHES: Record<FixChip, (entry: PengeluaranEntry) => boolean> = {
  all: () => true,
  expense: ({ bucket }) => bucket === 'expense',
  not: ({ bucket }) => bucket === 'not_expense',
  voided: isVoid,
};

export const keyOf = ({ kind, entry_id }: PengeluaranEntry): string => `${kind} ${entry_id}`;

/**
 * What was taken back on its own day has never been spent. Wages that were kept back for an advance are a cost, but no
 * money: that left with the advance.
 */
const sumOf = (entries: readonly PengeluaranEntry[], chip: FixChip): number =>
  addAmounts(
    entries
      .filter(({ counts, money_source }) => counts && (chip !== 'all' || money_source !== 'advance'))
      .map(({ amount_minor }) => amount_minor),
  );

export function totals(entries: readonly PengeluaranEntry[], chip: FixChip) {
  const total = sumOf(entries, chip);
  const drawer = sumOf(
    entries.filter(({ money_source }) => money_source === 'drawer'),
    chip,
  );
  return { total, drawer, outside: total - drawer };
}

/** Those that leave something, with the number of what they leave. */
export const chipCounts = (entries: readonly PengeluaranEntry[]): { id: FixChip; count: number }[] =>
  FIX_CHIPS.map((id) => ({ id, count: entries.filter(MATCHES[id]).length })).filter(
    ({ id, count }) => id === 'all' || count > 0,
  );

/** By its note, what it was for, who took it, or the beginning of its amount. */
export function findSpending(
  entries: readonly PengeluaranEntry[],
  chip: FixChip,
  text: string,
  labelOf: (entry: PengeluaranEntry) => string,
): PengeluaranEntry[] {
  const wanted = text.trim().toLowerCase();
  const digits = wanted.replace(/^rp/, '').replace(/[\s.,]/g, '');
  const isAmount = /^\d{2,}$/.test(digits);
  return entries.filter((entry) => {
    if (!MATCHES[chip](entry)) return false;
    if (!wanted) return true;
    if (isAmount && String(Math.abs(entry.amount_minor)).startsWith(digits)) return true;
    return [entry.note, labelOf(entry), entry.actor_name].some((part) => part.toLowerCase().includes(wanted));
  });
}

interface Place {
  key: string;
  offset: number;
  height: number;
}

export type SpendingRow = Place &
  (
    | {
        kind: 'head';
        group: 'unclear' | 'clear' | 'day';
        day: string;
        count: number;
        sum: number;
      }
    | { kind: 'entry'; entry: PengeluaranEntry }
  );

export const HEAD_HEIGHT = 40;
const ENTRY_HEIGHT = 72;

/** What needs an answer first, then the rest under its days; a single day needs no name. */
export function spendingRows(entries: readonly PengeluaranEntry[], chip: FixChip): SpendingRow[] {
  const unclear = entries.filter(isUnclear);
  const days = new Map<string, PengeluaranEntry[]>();
  for (const entry of entries) {
    if (isUnclear(entry)) continue;
    const day = days.get(entry.day);
    if (day) day.push(entry);
    else days.set(entry.day, [entry]);
  }
  const rows: SpendingRow[] = [];
  let offset = 0;
  const add = (group: 'unclear' | 'clear' | 'day', day: string, of: readonly PengeluaranEntry[]) => {
    const place = { key: group + day, offset, height: HEAD_HEIGHT };
    rows.push({ kind: 'head', ...place, group, day, count: of.length, sum: sumOf(of, chip) });
    offset += HEAD_HEIGHT;
    for (const entry of of) {
      rows.push({ kind: 'entry', key: keyOf(entry), offset, height: ENTRY_HEIGHT, entry });
      offset += ENTRY_HEIGHT;
    }
  };
  if (unclear.length > 0) add('unclear', '', unclear);
  for (const [day, of] of days) add(days.size > 1 ? 'day' : 'clear', day, of);
  return rows;
}

export const asPayOut = (entry: PengeluaranEntry): UnclearPayOut => ({
  id: entry.entry_id,
  reason: entry.note,
  amount: entry.amount_minor,
  seq: entry.seq,
  at: entry.at,
  actorName: entry.actor_name,
  hasPhoto: entry.has_receipt_photo,
  earlier: entry.earlier,
  // Whoever changes an answer sees the last one.
  ...(!isUnclear(entry) && { purpose: entry.purpose }),
});
