import type { MoneyMinor } from './amounts.ts';
import { largestRemainder } from './largestRemainder.ts';
import { mulDivFloor } from './mulDiv.ts';
import { type AppliedPromo, shareBillDiscount } from './shareBillDiscount.ts';
import { splitEvenly } from './splitEvenly.ts';

/** A package is taxed when it is sold, not when its sessions are used. */
export const PAKET_TAX_POINT = 'at_sale';

/** The package price spread over its contents by what they cost when bought singly. */
export function paketContentValues(
  price: MoneyMinor,
  contents: readonly { sessions: number; normalPrice: MoneyMinor }[],
): MoneyMinor[] {
  const sessions = contents.map((content) => Math.max(0, Math.trunc(content.sessions)));
  const worth = contents.map(
    ({ normalPrice }, index) => sessions[index]! * Math.max(0, Math.trunc(normalPrice)),
  );
  return largestRemainder(Math.trunc(price), worth.some((value) => value > 0) ? worth : sessions);
}

export interface PaketLotLine {
  id: string;
  units: number;
  subtotal: MoneyMinor;
  lineDiscount: MoneyMinor;
  /** The line takes no part of the bill discount. */
  fixed?: boolean;
  /** The line sells a package. */
  paket: boolean;
}

/** What each package sold on a bill was paid with, by line id and unit by unit. */
export function paketLotUnitValues(
  lines: readonly PaketLotLine[],
  billDiscount: MoneyMinor,
  promos: readonly AppliedPromo[],
): Map<string, MoneyMinor[]> {
  const unitsOf = (line: PaketLotLine) => Math.max(line.units, 1);
  const { perUnit } = shareBillDiscount({
    lines: lines.map((line) => ({
      id: line.id,
      units: unitsOf(line),
      net: Math.max(line.subtotal - line.lineDiscount, 0),
      fixed: line.fixed ?? false,
    })),
    billDiscount,
    promos,
  });
  return new Map(
    lines
      .filter((line) => line.paket)
      .map((line) => {
        const discounts = splitEvenly(line.lineDiscount, unitsOf(line));
        const shares = perUnit.get(line.id)!;
        const values = splitEvenly(line.subtotal, unitsOf(line)).map((subtotal, unit) =>
          Math.max(0, subtotal - discounts[unit]! - shares[unit]!),
        );
        return [line.id, values];
      }),
  );
}

/** The value of the next session: rounded up, so that the last one empties the package exactly. */
export function paketUseValue(value: MoneyMinor, sessions: number): MoneyMinor {
  const left = Math.trunc(value);
  const count = Math.trunc(sessions);
  return left <= 0 || count <= 0 ? 0 : left - mulDivFloor(left, count - 1, count);
}

export interface PaketLedgerEntry {
  kind: 'reverse' | 'expire' | 'use';
  sessions: 1 | 0 | -1;
  value: MoneyMinor;
  settles?: true;
}

/** Statuses in which a returned session can't be used any more. */
const ENDED = ['expired', 'refunded', 'transferred_out'];

/** The ledger entries that give a used session back; `settle` takes its value out again. */
export function paketReversePlan(status: string, settle: boolean, value: MoneyMinor): PaketLedgerEntry[] {
  const back: PaketLedgerEntry = { kind: 'reverse', sessions: 1, value };
  if (ENDED.includes(status)) return [back, { kind: 'expire', sessions: -1, value: 0 - value }];
  if (settle) return [back, { kind: 'use', sessions: 0, value: 0 - value, settles: true }];
  return [back];
}
