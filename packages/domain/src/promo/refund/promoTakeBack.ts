import type { MoneyMinor } from '../../money/amounts.ts';
import { mulDivFloor } from '../../money/mulDiv.ts';

/** A promotion's discount as a sale recorded it on one line. */
export interface PromoAttribution {
  /** Unique in the sale. */
  id: string;
  lineId: string;
  /** "bill", or anything else for a promotion on units. */
  level: string;
  units: number;
  discountNet: MoneyMinor;
  discountGross: MoneyMinor;
  /** The units were given away whole. */
  free: boolean;
}

/** What one refund takes back of an attribution. */
export interface PromoGiveBack {
  attributionId: string;
  units: number;
  discountNet: MoneyMinor;
  discountGross: MoneyMinor;
}

/** An attribution with what earlier refunds left of it. */
interface Row {
  source: PromoAttribution;
  unitsLeft: number;
  netLeft: MoneyMinor;
  grossLeft: MoneyMinor;
  perUnit: Fraction;
}

/** Compared exactly: two discounts per unit may differ by less than a floating number tells apart. */
type Fraction = readonly [over: bigint, under: bigint];

/**
 * The discount that goes with the units of a line refunded now, so that a guest never gets back money that
 * a promotion didn't charge. The units with the largest discount go back first.
 */
export function promoTakeBack(
  attributions: readonly PromoAttribution[],
  lineId: string,
  units: number,
  earlier: readonly PromoGiveBack[],
): PromoGiveBack[] {
  const rows = attributions
    .filter((attribution) => attribution.lineId === lineId && attribution.units > 0)
    .map((attribution) => rowOf(attribution, earlier));
  if (rows.some(isOnBill)) return stackedTakeBack(rows, units);

  rows.sort((a, b) => largerFirst(a.perUnit, b.perUnit) || byId(a, b));
  return take(rows, units).map(({ part, taken }) => giveBack(part, taken));
}

/** A promotion on the bill discounts only the units that were paid for, on top of what each has of its own. */
function stackedTakeBack(rows: readonly Row[], units: number): PromoGiveBack[] {
  const onBill = rows.filter(isOnBill).sort(byId);
  const onUnits = rows.filter((row) => !isOnBill(row) && row.unitsLeft > 0);
  const billPerUnit = onBill.reduce<Fraction>((sum, row) => plus(sum, row.perUnit), [0n, 1n]);

  const parts: { row: Row | null; free: boolean; unitsLeft: number; value: Fraction }[] = onUnits.map(
    (row) => ({
      row,
      free: row.source.free,
      unitsLeft: row.unitsLeft,
      value: row.source.free ? row.perUnit : plus(row.perUnit, billPerUnit),
    }),
  );
  const paid = parts.reduce((sum, part) => sum + (part.free ? 0 : part.unitsLeft), 0);
  const billOnly = Math.max(...onBill.map((row) => row.unitsLeft)) - paid;
  if (billOnly > 0) parts.push({ row: null, free: false, unitsLeft: billOnly, value: billPerUnit });
  parts.sort(
    (a, b) => largerFirst(a.value, b.value) || (a.row && b.row ? byId(a.row, b.row) : a.row ? -1 : 1),
  );

  const placed = take(parts, units);
  const paidTaken = placed.reduce((sum, { part, taken }) => sum + (part.free ? 0 : taken), 0);
  return [
    ...placed.flatMap(({ part, taken }) => (part.row ? giveBack(part.row, taken) : [])),
    ...onBill.flatMap((row) => {
      const covered = Math.min(paidTaken, row.unitsLeft);
      return covered > 0 ? giveBack(row, covered) : [];
    }),
  ];
}

/** Places the units on the first parts that have any left. */
function take<Portion extends { unitsLeft: number }>(
  parts: readonly Portion[],
  units: number,
): { part: Portion; taken: number }[] {
  let left = units;
  return parts.flatMap((part) => {
    const taken = Math.min(left, part.unitsLeft);
    if (taken <= 0) return [];
    left -= taken;
    return { part, taken };
  });
}

/** The last units take the rest, so that nothing is lost to rounding. */
function giveBack({ source, unitsLeft, netLeft, grossLeft }: Row, units: number): PromoGiveBack {
  const partOf = (whole: MoneyMinor, left: MoneyMinor) =>
    units === unitsLeft ? Math.max(0, left) : mulDivFloor(whole, units, source.units);
  return {
    attributionId: source.id,
    units,
    discountNet: partOf(source.discountNet, netLeft),
    discountGross: partOf(source.discountGross, grossLeft),
  };
}

function rowOf(source: PromoAttribution, earlier: readonly PromoGiveBack[]): Row {
  const before = earlier.filter((back) => back.attributionId === source.id);
  const less = (whole: number, key: 'units' | 'discountNet' | 'discountGross') =>
    before.reduce((left, back) => left - back[key], whole);
  return {
    source,
    unitsLeft: less(source.units, 'units'),
    netLeft: less(source.discountNet, 'discountNet'),
    grossLeft: less(source.discountGross, 'discountGross'),
    perUnit: [BigInt(source.discountNet), BigInt(source.units)],
  };
}

function isOnBill(row: Row): boolean {
  return row.source.level === 'bill';
}

function byId(a: Row, b: Row): number {
  return a.source.id < b.source.id ? -1 : a.source.id > b.source.id ? 1 : 0;
}

function plus([a, b]: Fraction, [c, d]: Fraction): Fraction {
  return [a * d + c * b, b * d];
}

function largerFirst([a, b]: Fraction, [c, d]: Fraction): number {
  const [left, right] = [a * d, c * b];
  return left > right ? -1 : left < right ? 1 : 0;
}
