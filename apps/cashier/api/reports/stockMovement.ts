import type { StockMovementReport } from '@meradin/wire/reports/stockMovement';
import { apiFetch } from '../http/client';

export interface StockMovementParams {
  /** Business days, both included. */
  from: string;
  to: string;
  /** All outlets when missing. */
  outletId?: string | undefined;
}

export function fetchStockMovement({ from, to, outletId }: StockMovementParams) {
  const query = new URLSearchParams({ from, to, ...(outletId && { outlet_id: outletId }) });
  return apiFetch<StockMovementReport>(`/v1/reports/stock-movement?${query}`);
}
