import { STOCK_MOVEMENT_KINDS, type StockMovementKind } from '@meradin/domain/stock/movementKinds';
import type { StockMovementReport, StockMovementRow } from '@meradin/wire/reports/stockMovement';

export type MoveKind = Exclude<StockMovementKind, 'opening' | 'closing'>;

export const MOVE_KINDS = STOCK_MOVEMENT_KINDS.filter(
  (kind): kind is MoveKind => kind !== 'opening' && kind !== 'closing',
);

/** What was thrown away, and what counts have missed; below zero where more was found. */
export function lossOf({ moves }: Pick<StockMovementRow, 'moves'>): { quantity: number; value: number } {
  const lost = [moves.waste, moves.adjustment].flatMap((figure) => figure ?? []);
  return {
    quantity: lost.reduce((sum, { qty }) => sum - Number(qty), 0),
    value: lost.reduce((sum, { value_minor }) => sum - value_minor, 0),
  };
}

const movedValue = ({ moves }: StockMovementRow) =>
  MOVE_KINDS.reduce((sum, kind) => sum + Math.abs(moves[kind]?.value_minor ?? 0), 0);

/** What moved the most money first. */
export const byWorth = (rows: readonly StockMovementRow[]): StockMovementRow[] =>
  [...rows].sort((a, b) => movedValue(b) - movedValue(a));

/** Only what is missing, the dearest first. */
export const lostOnly = (rows: readonly StockMovementRow[]): StockMovementRow[] =>
  rows
    .filter((row) => lossOf(row).quantity > 0)
    .sort((a, b) => lossOf(b).value - lossOf(a).value || lossOf(b).quantity - lossOf(a).quantity);

/** By how much the goods are worth more or less than what came and left explains: they were bought at other prices. */
export function repricedBy({ totals }: StockMovementReport): number {
  const explained = MOVE_KINDS.reduce((sum, kind) => sum + totals[kind].value_minor, 0);
  return totals.closing.value_minor - totals.opening.value_minor - explained;
}
