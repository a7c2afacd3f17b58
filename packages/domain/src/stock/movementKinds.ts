/** Why the stock changes. */
export const STOCK_MOVE_KINDS = [
  'opening',
  'received',
  'produced_in',
  'transfer_in',
  'sold',
  'transfer_out',
  'returned_to_supplier',
  'production_out',
  'adjustment',
  'waste',
] as const;

/** From what was there at the start of some days to what was left at their end. */
export const STOCK_MOVEMENT_KINDS = [...STOCK_MOVE_KINDS, 'closing'] as const;
export type StockMovementKind = (typeof STOCK_MOVEMENT_KINDS)[number];
