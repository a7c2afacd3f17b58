import type { MoneyMinor } from './amounts.ts';
import { mulDivFloor } from './mulDiv.ts';

/** Quantities are millionths at the finest. */
const MICROS = 1_000_000;

/** What some units of a line have of its amount. What doesn't divide stays with the others. */
export const shareOfUnits = (amount: MoneyMinor, units: number, quantity: number): MoneyMinor =>
  mulDivFloor(amount, Math.round(units * MICROS), Math.round(quantity * MICROS));
