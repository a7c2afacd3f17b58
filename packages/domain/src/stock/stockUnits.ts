import { sameUnitSize } from '../costing/units.ts';
import { isPerGramUnit } from '../money/weighedRate.ts';
import { roundQuantity } from './stockSnapshot.ts';

/** What a quantity may be typed in. */
export interface PadUnit {
  label: string;
  /** How many base units are in one. */
  factor: number;
  /** A box or sack that the goods come in. */
  pack: boolean;
  /** Takes a comma. */
  decimal: boolean;
  /** No pack, but what the goods are bought in. */
  bought?: true;
}

export interface UnitFacts {
  isWeight: boolean;
  weightUnit?: string;
  baseUnit?: string;
  altUnits?: readonly { label: string; factor: number }[];
}

const LARGER: Record<string, string> = { gram: 'kg', g: 'kg', ml: 'L' };

/** Packs first, the largest of them at the start; the unit that the stock is kept in stands last. */
export function stockPadUnits(facts: UnitFacts, { big = false } = {}): PadUnit[] {
  const packs = (facts.altUnits ?? [])
    .filter(({ label, factor }) => Number.isInteger(factor) && factor >= 2 && label.trim() !== '')
    .sort((a, b) => b.factor - a.factor)
    .map(({ label, factor }) => ({ label: label.trim(), factor, pack: true, decimal: false }));
  const baseUnit = facts.baseUnit?.trim() ?? '';
  const weightUnit = facts.weightUnit?.trim() ?? '';
  if (facts.isWeight && !baseUnit && weightUnit && !isPerGramUnit(weightUnit)) {
    return [...packs, { label: weightUnit, factor: 1, pack: false, decimal: true }];
  }
  const label = baseUnit || (facts.isWeight ? 'g' : '');
  const larger = LARGER[label.toLowerCase()];
  // Sugar that is bought by the kilogram comes in no pack: 2,5 kg are possible.
  const isLarger = (pack: PadUnit) => pack.factor === 1000 && !!larger && sameUnitSize(pack.label, larger);
  const bought = packs.find(isLarger);
  const thousand = { factor: 1000, pack: false, decimal: true } as const;
  return [
    ...packs.filter((pack) => !isLarger(pack)),
    ...(bought ? [{ label: bought.label, ...thousand, bought: true as const }] : []),
    ...(big && larger && !bought ? [{ label: larger, ...thousand }] : []),
    { label, factor: 1, pack: false, decimal: false },
  ];
}

/** From a kilogram or a litre on, people think in those; where nothing is left, in what will be bought. */
export function entryUnit(units: readonly PadUnit[], onHand: number): PadUnit {
  const larger = units.find(({ factor, pack }) => !pack && factor > 1);
  return larger && (onHand >= larger.factor || (larger.bought && onHand <= 0)) ? larger : units.at(-1)!;
}

/** Null for a text that holds no number. */
const typedNumber = (text: string): number | null => {
  const value = text.trim() === '' ? null : Number(text.replace(',', '.'));
  return value !== null && Number.isFinite(value) ? value : null;
};

/** What was typed, in the unit that the stock is kept in. */
export function padBaseQuantity(text: string, { factor }: Pick<PadUnit, 'factor'>): number | null {
  const typed = typedNumber(text);
  return typed === null ? null : roundQuantity(typed * factor);
}

/** Digits: 65.000 for a litre are 65 for a millilitre. Empty where that is no whole amount, so that it's typed anew. */
export function priceInUnit(
  digits: string,
  from: Pick<PadUnit, 'factor'>,
  to: Pick<PadUnit, 'factor'>,
): string {
  const price = (Number(digits) * to.factor) / from.factor;
  return price > 0 && Number.isInteger(price) ? String(price) : '';
}

/** The same as a line of a goods receipt has it: in packs where they came in packs. Null when nothing came. */
export function padLineQuantity(
  text: string,
  unit: PadUnit,
): { quantity: number; altUnitFactor?: number } | null {
  const typed = typedNumber(text) ?? 0;
  if (unit.pack) {
    const quantity = Math.floor(typed);
    return quantity > 0 ? { quantity, altUnitFactor: unit.factor } : null;
  }
  const quantity = unit.decimal && unit.factor === 1 ? roundQuantity(typed) : Math.round(typed * unit.factor);
  return quantity > 0 ? { quantity } : null;
}
