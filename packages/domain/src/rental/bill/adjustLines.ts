/*
 * Compares the time lines that a corrected price calls for with those already billed, and returns
 * the difference per tax rate next to the adjustment worked out from the two prices. Both sides
 * are built with the same package, rate and inclusive options, unless the caller hands over the
 * billed lines. Each delta is due minus billed, so a negative one lowers the bill. Rates where
 * nothing changed drop out, so an unchanged bill yields no lines.
 */
import { RentalPriceError, type RentalPriceResult } from '../types.ts';
import { checkOneWay, type RentalTimeAdjustment, rentalTimeAdjust } from './timeAdjust.ts';
import { type RentalTimeLine, rentalTimeLines } from './timeLines.ts';

/** What a correction changes on the bill at one entertainment tax rate. */
export interface RentalAdjustLine {
  bp: number;
  baseDelta: number;
  serviceDelta?: number;
  taxDelta: number;
  inclusive: boolean;
}

export interface RentalAdjustOptions {
  inclusive: boolean;
  isPackage?: boolean;
  bp0?: number;
  allowRaise?: boolean;
  /** The time lines that were billed, where they differ from those of the price before. */
  billed?: readonly RentalTimeLine[];
}

/** Turns a corrected price into the lines that bring the bill to it. */
export function rentalAdjustLines(
  before: RentalPriceResult,
  after: RentalPriceResult,
  options: RentalAdjustOptions,
): { lines: RentalAdjustLine[]; adjust: RentalTimeAdjustment } {
  const { inclusive, isPackage = false, bp0 = 1000, allowRaise } = options;
  const adjust = rentalTimeAdjust(before, after, { allowRaise });
  const due = rentalTimeLines(after, { isPackage, bp0, inclusive });
  const billed = options.billed ?? rentalTimeLines(before, { isPackage, bp0, inclusive });

  // Rates come from both sides, so one that is no longer due is still taken back: 50,000 billed
  // and nothing due gives -50,000.
  const rates = new Set([...due, ...billed].map(({ bp }) => bp));
  const deltas = [...rates]
    .sort((a, b) => a - b)
    .map((bp) => {
      const delta = (field: 'subtotal' | 'service' | 'tax') =>
        sumAt(due, bp, field) - sumAt(billed, bp, field);
      return { bp, base: delta('subtotal'), service: delta('service'), tax: delta('tax') };
    })
    .filter(({ base, service, tax }) => base !== 0 || service !== 0 || tax !== 0);

  // Base, service and tax are tested one by one: a lower base doesn't make up for a higher tax.
  const amounts = deltas.flatMap(({ base, service, tax }) => [base, service, tax]);
  if (allowRaise !== true && amounts.some((delta) => delta > 0)) {
    throw new RentalPriceError('adjust_not_negative');
  }
  checkOneWay(amounts, true);
  const lines = deltas.map(({ bp, base, service, tax }) => ({
    bp,
    baseDelta: base,
    ...(service !== 0 && { serviceDelta: service }),
    taxDelta: tax,
    inclusive,
  }));
  return { lines, adjust };
}

function sumAt(lines: readonly RentalTimeLine[], bp: number, field: 'subtotal' | 'service' | 'tax'): number {
  return lines.reduce((sum, line) => (line.bp === bp ? sum + (line[field] ?? 0) : sum), 0);
}
