import { addAmounts, type MoneyMinor } from '../money/amounts.ts';
import { waysThat } from '../money/waysToPay.ts';

/** How the money of a shift is compared with what terminals, banks and wallets say of it. */
export interface NoncashClasses {
  /** Settled without people: nothing to compare. */
  auto: readonly string[];
  /** No money that comes from elsewhere. Cash has a count of its own. */
  none: readonly string[];
}

export const NONCASH_CLASSES: NoncashClasses = {
  auto: waysThat(({ byServer }) => byServer === true),
  none: waysThat(({ is }) => is === 'owed' || is === 'given'),
};

/** What a report of a shift says about it. Without classes nothing but cash is compared. */
export interface NoncashTakings {
  payment_breakdown: Readonly<Record<string, MoneyMinor>>;
  noncash_reconcile?: NoncashClasses | undefined;
  /** Of these, what the gateway says came by a code, though a cashier had seen it come another way. */
  aggregator_by_method?: Readonly<Record<string, MoneyMinor>> | undefined;
}

/** What terminals, banks and wallets should each show. Money that came by a code stands in none of their lists. */
export function recordedBySource({
  payment_breakdown,
  aggregator_by_method = {},
}: NoncashTakings): Record<string, MoneyMinor> {
  const recorded = { ...payment_breakdown };
  for (const [method, amount] of Object.entries(aggregator_by_method)) {
    recorded[method] = (recorded[method] ?? 0) - amount;
    recorded['qris_dynamic'] = (recorded['qris_dynamic'] ?? 0) + amount;
  }
  return recorded;
}

/** A method as the closed shift keeps it. */
export interface NoncashReconRow {
  method: string;
  recorded_minor: MoneyMinor;
  /** Null when nobody has compared it. */
  counted_minor: MoneyMinor | null;
  auto: boolean;
}

export interface ReconRow {
  method: string;
  recorded: MoneyMinor;
  counted: MoneyMinor | null;
  /** Counted less recorded. */
  diff: MoneyMinor | null;
  auto: boolean;
}

/** By hand first, then by amount. */
function methodsOf(takings: NoncashTakings) {
  if (!takings.noncash_reconcile) return [];
  const { auto, none } = takings.noncash_reconcile;
  return Object.entries(recordedBySource(takings))
    .filter(([method]) => method !== 'cash' && !none.includes(method))
    .map(([method, recorded]) => ({ method, recorded, auto: auto.includes(method) }))
    .sort(
      (a, b) => Number(a.auto) - Number(b.auto) || b.recorded - a.recorded || (a.method < b.method ? -1 : 1),
    );
}

const isTaken = ({ recorded }: { recorded: MoneyMinor }) => recorded !== 0;

/** Whether the close asks for more than the cash. */
export const noncashStepApplies = (takings: NoncashTakings): boolean =>
  methodsOf(takings).some((method) => !method.auto && isTaken(method));

/** The methods that have taken money, with what was counted so far. */
export const buildReconRows = (
  takings: NoncashTakings,
  counts: Readonly<Record<string, MoneyMinor>>,
): ReconRow[] =>
  methodsOf(takings)
    .filter(isTaken)
    .map((row) => reconRow({ ...row, counted: row.auto ? row.recorded : (counts[row.method] ?? null) }));

/** With the difference between the two. */
export const reconRow = (row: Omit<ReconRow, 'diff'>): ReconRow => ({
  ...row,
  diff: row.counted === null ? null : row.counted - row.recorded,
});

/**
 * What has come in since the person compared isn't missing, unless they had found it already. Neither is what they didn't
 * find because it came by a code.
 */
export const countsByNow = (
  counts: Readonly<Record<string, MoneyMinor>>,
  seen: Readonly<Record<string, MoneyMinor>>,
  takings: NoncashTakings,
): Record<string, MoneyMinor> => {
  const recorded = recordedBySource(takings);
  return Object.fromEntries(
    Object.entries(counts).map(([method, found]) => {
      const now = recorded[method] ?? 0;
      const before = seen[method] ?? now;
      const byCode = Math.min(takings.aggregator_by_method?.[method] ?? 0, before - now);
      const explained = Math.max(0, Math.min(before - found, byCode));
      return [method, found === now ? found : found + now - before + explained];
    }),
  );
};

/** What the closed shift keeps of it; nothing when the comparison was never made. */
export function localReconciliation(
  takings: NoncashTakings,
  counts: Readonly<Record<string, MoneyMinor>> | null | undefined,
): NoncashReconRow[] | undefined {
  if (!counts) return undefined;
  const rows = methodsOf(takings)
    // One that came to nothing may have been counted all the same.
    .filter((row) => isTaken(row) || (!row.auto && row.method in counts))
    .map(({ method, recorded, auto }) => ({
      method,
      recorded_minor: recorded,
      counted_minor: auto ? null : (counts[method] ?? null),
      auto,
    }));
  return rows.length > 0 ? rows : undefined;
}

/** For showing what was kept. Automatic methods agree with themselves. */
export const frozenReconRows = (rows: readonly NoncashReconRow[]): ReconRow[] =>
  rows.map(({ method, recorded_minor: recorded, counted_minor, auto }) =>
    reconRow({ method, recorded, counted: auto ? recorded : counted_minor, auto }),
  );

export interface ReconTotal {
  recorded: MoneyMinor;
  counted: MoneyMinor | null;
  diff: MoneyMinor | null;
  /** How many methods nobody has compared. They are left out of the sums as soon as one was. */
  unchecked: number;
  /** Differences may cancel each other out and still be differences. */
  allMatch: boolean;
}

export function reconTotal(rows: readonly Pick<ReconRow, 'recorded' | 'counted'>[]): ReconTotal {
  const checked = rows.flatMap(({ recorded, counted }) => (counted === null ? [] : { recorded, counted }));
  const recordedIn = (some: readonly { recorded: MoneyMinor }[]) =>
    addAmounts(some.map(({ recorded }) => recorded));
  const unchecked = rows.length - checked.length;
  if (checked.length === 0) {
    return { recorded: recordedIn(rows), counted: null, diff: null, unchecked, allMatch: false };
  }
  const recorded = recordedIn(checked);
  const counted = addAmounts(checked.map((row) => row.counted));
  const allMatch = checked.every((row) => row.counted === row.recorded);
  return { recorded, counted, diff: counted - recorded, unchecked, allMatch };
}

export type ReconSummary =
  | { kind: 'skipped' }
  | { kind: 'allMatch' }
  /** `count` methods differ. */
  | { kind: 'differ'; count: number };

export function reconSummary(rows: readonly NoncashReconRow[] | undefined): ReconSummary | null {
  if (!rows?.length) return null;
  const counted = rows.filter((row) => !row.auto && row.counted_minor !== null);
  if (counted.length === 0) return { kind: 'skipped' };
  const count = counted.filter((row) => row.counted_minor !== row.recorded_minor).length;
  return count === 0 ? { kind: 'allMatch' } : { kind: 'differ', count };
}

/** More was recorded under `over` than came in, and exactly as much came in too much under `under`. */
export interface CancelOutPair {
  over: ReconRow;
  under: ReconRow;
  amount: MoneyMinor;
}

/** Two differences that cancel each other out: most likely one payment under the wrong method. */
export function findCancelOut(rows: readonly ReconRow[]): CancelOutPair | null {
  const differing = rows.filter(({ auto, diff }) => !auto && diff);
  const pairs = differing
    .filter(({ diff }) => diff! < 0)
    .flatMap((over) =>
      differing
        .filter(({ diff }) => diff === -over.diff!)
        .map((under): CancelOutPair => ({ over, under, amount: -over.diff! })),
    );
  // A stable sort: of equal amounts the first found stays first.
  return pairs.sort((a, b) => b.amount - a.amount)[0] ?? null;
}
