import { type Fraction, ONE, times, whole } from './fraction.ts';
import { quantityText, readQuantity } from './quantityText.ts';
import { RecipeCostError } from './recipeCostError.ts';

/** A unit of the item's own, such as a sack: one `label` is `factor` base units. */
export interface AltUnit {
  label: string;
  factor: number;
}

export type UnitDimension = 'mass' | 'volume' | 'count';

interface StandardUnit {
  dimension: UnitDimension;
  size: bigint;
  name: string;
  aliases: readonly string[];
}

const STANDARD_UNITS: readonly StandardUnit[] = [
  { dimension: 'mass', size: 1n, name: 'gram', aliases: ['g', 'gr'] },
  { dimension: 'mass', size: 1_000n, name: 'kg', aliases: ['kilogram', 'kilo'] },
  { dimension: 'mass', size: 100n, name: 'ons', aliases: [] },
  { dimension: 'volume', size: 1n, name: 'ml', aliases: ['mililiter', 'cc'] },
  { dimension: 'volume', size: 1_000n, name: 'liter', aliases: ['l', 'ltr'] },
  { dimension: 'count', size: 1n, name: 'pcs', aliases: ['pc', 'buah'] },
];

const STANDARD_UNIT_BY_NAME = new Map(
  STANDARD_UNITS.flatMap((unit) => [unit.name, ...unit.aliases].map((name) => [name, unit] as const)),
);

const DEFAULT_UNIT = 'pcs';

type UnitLabel = string | null | undefined;

const tidyLabel = (label: UnitLabel) => (label ?? '').trim().replace(/\s+/g, ' ');

/** Labels are free text, and compared in this form. */
export function normUnit(label: UnitLabel): string {
  return tidyLabel(label).replace(/[A-Z]+/g, (letters) => letters.toLowerCase());
}

/** How many `to` one `from` is, both in normal form. The item's own units convert to its base unit only. */
export function unitFactor(from: string, to: string, altUnits: readonly AltUnit[]): Fraction | null {
  if (from === to) return ONE;
  const altUnit = altUnits.find((unit) => isUsable(unit) && normUnit(unit.label) === from);
  if (altUnit) return whole(altUnit.factor);
  const [a, b] = [STANDARD_UNIT_BY_NAME.get(from), STANDARD_UNIT_BY_NAME.get(to)];
  return a && b && a.dimension === b.dimension ? { num: a.size, den: b.size } : null;
}

export function convertToBase(
  quantity: string,
  fromUnit: UnitLabel,
  baseUnit: UnitLabel,
  altUnits: readonly AltUnit[],
): string {
  const entered = readQuantity(quantity);
  const base = normUnit(baseUnit) || DEFAULT_UNIT;
  const factor = unitFactor(normUnit(fromUnit) || base, base, altUnits);
  if (!factor) throw new RecipeCostError('recipe_unit_not_convertible');
  const converted = quantityText(times(entered, factor));
  if (converted === '0' && entered.num !== 0n) throw new RecipeCostError('recipe_quantity_too_small');
  return converted;
}

/** The same for hints beside a field: null while the quantity can't be converted. */
export function stockQuantity(
  quantity: string,
  entryUnit: UnitLabel,
  stockUnit: UnitLabel,
  altUnits: readonly AltUnit[],
): string | null {
  try {
    return convertToBase(quantity, entryUnit, stockUnit, altUnits);
  } catch (error) {
    if (error instanceof RecipeCostError) return null;
    throw error;
  }
}

/** The units that a recipe row may be entered in, the base unit first. */
export function recipeUnitChoices(baseUnit: UnitLabel, altUnits: readonly AltUnit[]): string[] {
  const base = tidyLabel(baseUnit) || DEFAULT_UNIT;
  const standard = STANDARD_UNITS.filter(
    (unit) => unit.dimension === unitDimension(base) && !sameUnitSize(unit.name, base),
  );
  const labels = [
    base,
    ...standard.map((unit) => unit.name),
    ...altUnits.filter(isUsable).map((unit) => tidyLabel(unit.label)),
  ];
  const names = labels.map(normUnit);
  return labels.filter((label, index) => label !== '' && names.indexOf(names[index]!) === index);
}

/** Whether both labels name one unit, as "kg" and "kilogram" do. */
export function sameUnitSize(a: UnitLabel, b: UnitLabel): boolean {
  const factor = unitFactor(normUnit(a) || DEFAULT_UNIT, normUnit(b) || DEFAULT_UNIT, []);
  return factor !== null && factor.num === factor.den;
}

/** "" for a label that is no standard unit. */
export function unitDimension(label: UnitLabel): UnitDimension | '' {
  return STANDARD_UNIT_BY_NAME.get(normUnit(label))?.dimension ?? '';
}

function isUsable({ factor }: AltUnit): boolean {
  return Number.isSafeInteger(factor) && factor >= 2;
}
