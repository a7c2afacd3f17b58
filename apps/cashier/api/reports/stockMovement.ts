import type { StockLosses, StockMovementReport } from '@meradin/wire/reports/stockMovement';
import { apiFetch } from '../http/client';

export interface StockMovementParams {
  /** Business days, both included. */
  from: string;
  to: string;
  /** All outlets when missing. */
  outletId?: string | undefined;
}

const queryOf = ({ from, to, outletId }: StockMovementParams) => ({
  from,
  to,
  ...(outletId && { outlet_id: outletId }),
});

export const fetchStockMovement = (params: StockMovementParams) =>
  apiFetch<StockMovementReport>(`/v1/reports/stock-movement?${new URLSearchParams(queryOf(params))}`);

/** Each loss of one size, with the people behind it. */
export function fetchStockLosses({ variantId, ...params }: StockMovementParams & { variantId: string }) {
  const query = new URLSearchParams({ ...queryOf(params), item_variant_id: variantId });
  return apiFetch<StockLosses>(`/v1/reports/stock-losses?${query}`);
}
