/*
 * Turns the engine's input into one bill with whole numbers and times in milliseconds, so that the
 * rules needn't check them again. Fractions are cut off, 2.9 to 2, and a number that is missing or
 * of another type becomes 0.
 */
import type { MoneyMinor } from '../../money/amounts.ts';
import { parseRfc3339Ms } from './parseRfc3339Ms.ts';
import { wholeNumber } from './storedFields.ts';
import type { OutletClock } from './timeReason.ts';
import type { PromoEngineContext, PromoEngineInput } from './types.ts';

/** A line whose numbers are whole and whose time is read, once for all promotions. */
export interface BillLine {
  id: string;
  itemId: string;
  qty: number;
  weighed: boolean;
  fixed: boolean;
  unitGross: MoneyMinor;
  lineGross: MoneyMinor;
  lineNet: MoneyMinor;
  /** 0 where the tax is added on top. */
  taxBp: number;
  orderedMs: number;
}

/**
 * openLines holds the same objects as lines, so a change made to one shows in both.
 */
export interface Bill {
  lines: BillLine[];
  /** The lines that promotions may touch. */
  openLines: BillLine[];
  ctx: PromoEngineContext;
  at: number;
  clock: OutletClock;
  force: boolean;
}

export function readBill({ lines = [], ctx, force }: PromoEngineInput): Bill {
  // An unreadable bill time becomes 0, the start of 1970, and lines without a readable time of
  // their own take it over.
  const at = parseRfc3339Ms(ctx.at) ?? 0;
  const read = lines.map((line) => ({
    id: line.id,
    itemId: line.itemId,
    qty: wholeNumber(line.qty),
    weighed: line.weighed,
    fixed: line.fixed,
    unitGross: wholeNumber(line.unitGross),
    lineGross: wholeNumber(line.lineGross),
    lineNet: wholeNumber(line.lineNet),
    taxBp: wholeNumber(line.taxBp),
    orderedMs: parseRfc3339Ms(line.orderedAt) ?? at,
  }));
  return {
    lines: read,
    openLines: read.filter((line) => !line.fixed),
    ctx,
    at,
    clock: { utcOffsetMin: wholeNumber(ctx.utcOffsetMin), dayCutoffMin: wholeNumber(ctx.dayCutoffMin) },
    force: force === true,
  };
}
