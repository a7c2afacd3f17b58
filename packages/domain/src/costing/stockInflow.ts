import { MICROS_PER_RUPIAH, type MoneyMinor } from '../money/amounts.ts';
import { readAmount, roundedAmount } from './costAmount.ts';
import { dividedBy, type Fraction, minus, plus, times, whole, ZERO } from './fraction.ts';
import { quantityText, readQuantity, readQuantityAboveZero, readQuantityFromZero } from './quantityText.ts';

/** An ingredient's stock at one outlet. */
export interface StockLevel {
  quantity: string;
  /** The weighted average unit cost of the stock whose cost is known. */
  avg_micros: number;
  /** Stock that counts added and stock that came in, both of unknown cost so far; "" for none. */
  unknown_counted: string;
  unknown_received: string;
}

export interface StockInflow {
  quantity: string;
  cost_micros: number;
  cost_unknown: boolean;
  /** "count" for a stock count; anything else is a receipt. */
  source: string;
}

export interface StockInflowResult {
  state: StockLevel;
  /** The stock of unknown cost that this inflow gave a value. */
  valued_counted: string;
  valued_received: string;
}

/** The average unit cost after stock comes in, unless told to keep the old one or take the incoming one. */
export function wacBlendMicros(
  onHand: string,
  averageMicros: number,
  incoming: string,
  costMicros: number,
  keepAverage: boolean,
  takeIncoming: boolean,
): number {
  const held = readQuantity(onHand);
  const added = readQuantityAboveZero(incoming);
  const average = readAmount(averageMicros);
  const cost = readAmount(costMicros);
  if (keepAverage) return averageMicros;
  return takeIncoming ? costMicros : blended(held, average, added, cost);
}

export function applyLevelInflow(level: StockLevel, inflow: StockInflow): StockInflowResult {
  const onHand = readQuantity(level.quantity);
  let unvalued = {
    counted: readQuantityFromZero(level.unknown_counted || '0'),
    received: readQuantityFromZero(level.unknown_received || '0'),
  };
  const incoming = readQuantityAboveZero(inflow.quantity);
  const oldAverage = readAmount(level.avg_micros);
  const cost = readAmount(inflow.cost_micros);

  const quantity = plus(onHand, incoming);
  const unknown = plus(unvalued.counted, unvalued.received);
  const known = minus(onHand, unknown);
  let average = level.avg_micros;
  let valued = { counted: ZERO, received: ZERO };
  if (inflow.cost_unknown) {
    // What fills up a negative level was sold already; only the rest is stock.
    const stocked = onHand.num < 0n ? atLeastZero(quantity) : incoming;
    const kind = inflow.source === 'count' ? 'counted' : 'received';
    unvalued[kind] = plus(unvalued[kind], stocked);
  } else if (cost.num > 0n && unknown.num > 0n) {
    // The first known cost also values the stock that had none.
    average = blended(known, oldAverage, plus(incoming, unknown), cost);
    [unvalued, valued] = [valued, unvalued];
  } else {
    average = blended(known, oldAverage, incoming, cost);
  }

  return {
    state: {
      quantity: quantityText(quantity),
      avg_micros: average,
      unknown_counted: quantityText(unvalued.counted),
      unknown_received: quantityText(unvalued.received),
    },
    valued_counted: quantityText(valued.counted),
    valued_received: quantityText(valued.received),
  };
}

/**
 * Units sold below zero were costed at the old cost; when they arrive at another one, the difference is
 * still to be booked.
 */
export function receiptTrueUp(
  onHandBefore: string,
  oldCostMicros: number,
  newCostMicros: number,
  skip: boolean,
): { up_minor: MoneyMinor; down_minor: MoneyMinor } {
  const onHand = readQuantity(onHandBefore);
  const difference = minus(readAmount(oldCostMicros), readAmount(newCostMicros));
  if (skip || onHand.num >= 0n) return { up_minor: 0, down_minor: 0 };
  const minor = roundedAmount(dividedBy(times(onHand, difference), whole(MICROS_PER_RUPIAH)));
  return minor >= 0 ? { up_minor: minor, down_minor: 0 } : { up_minor: 0, down_minor: -minor };
}

function blended(onHand: Fraction, average: Fraction, incoming: Fraction, cost: Fraction): number {
  if (onHand.num <= 0n) return roundedAmount(cost);
  const value = plus(times(onHand, average), times(incoming, cost));
  return roundedAmount(dividedBy(value, plus(onHand, incoming)));
}

function atLeastZero(quantity: Fraction): Fraction {
  return quantity.num < 0n ? ZERO : quantity;
}
