import { applyLevelInflow } from '@meradin/domain/costing/stockInflow';
import { Nullable } from '@meradin/wire/fields';
import Type from 'typebox';
import { quantityText } from '../bills/lines.ts';

/** What a level knows about the cost of its goods. */
export const costState = {
  /** The average cost of one, of those whose cost is known. */
  avg_micros: Nullable(Type.Integer()),
  /** How many have none yet: found by counts, and received. */
  unknown_counted: Nullable(Type.String()),
  unknown_received: Nullable(Type.String()),
  /** What the books hold for them, in rupiah. */
  worth: Nullable(Type.Number()),
};

interface StockCost {
  avg_micros?: number | null;
  unknown_counted?: string | null;
  unknown_received?: string | null;
}

export interface CostedStock extends StockCost {
  quantity: string;
}

interface Inflow {
  kind: string;
  quantity: number;
  unit_cost_micros?: number | null;
}

/**
 * What comes back from a guest costs what it did when it was sold, or what the others do; for what was found or came
 * without a price, nobody knows.
 */
export function valueInflow(
  level: CostedStock,
  { kind, quantity, unit_cost_micros = null }: Inflow,
): StockCost {
  const average = level.avg_micros ?? 0;
  const cost = unit_cost_micros ?? (kind === 'sold' ? average || null : null);
  const isCount = kind === 'opening' || kind === 'adjustment';
  const { quantity: _, ...state } = applyLevelInflow(
    {
      quantity: level.quantity,
      avg_micros: average,
      unknown_counted: level.unknown_counted ?? '',
      unknown_received: level.unknown_received ?? '',
    },
    {
      quantity: quantityText(quantity),
      cost_micros: cost ?? 0,
      cost_unknown: cost === null,
      source: isCount ? 'count' : 'receipt',
    },
  ).state;
  return state;
}

/** Where nothing was paid for the goods of a shelf, they cost what has been typed for them: the next delivery leaves that alone. */
export const valuedAt = <Level extends CostedStock>(level: Level, micros: number | null): Level =>
  micros && Number(level.quantity) > 0
    ? { ...level, avg_micros: micros, unknown_counted: null, unknown_received: null }
    : level;

const TAKES_ITS_COST = ['returned_to_supplier', 'transfer_out'];

/** What a shelf knows about its goods after some have come or left. */
export const valueAfter = (level: CostedStock, move: Inflow): StockCost =>
  move.quantity > 0
    ? valueInflow(level, move)
    : {
        ...valueOutflow(level, move.quantity),
        ...(TAKES_ITS_COST.includes(move.kind) && valueReturned(level, move)),
      };

/** What goes back takes along what was paid for it, as if it had never been there. */
function valueReturned(level: CostedStock, { quantity, unit_cost_micros }: Inflow): StockCost {
  const [there, average] = [Number(level.quantity), level.avg_micros ?? 0];
  const left = there + quantity;
  const worth = there * average + quantity * (unit_cost_micros ?? average);
  return left > 0 && average > 0 && worth > 0 ? { avg_micros: Math.round(worth / left) } : {};
}

/** Of unknown cost can't be more than there are. */
export function valueOutflow(level: CostedStock, quantity: number): StockCost {
  const left = Math.max(0, Number(level.quantity) + quantity);
  const counted = Math.min(left, Number(level.unknown_counted ?? 0));
  const received = Math.min(left - counted, Number(level.unknown_received ?? 0));
  return { unknown_counted: quantityText(counted), unknown_received: quantityText(received) };
}
