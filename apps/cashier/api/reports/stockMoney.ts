/*
 * Reads what the stock is worth, and which of it has lain idle for a number of days.
 */
import type { DeadStock, InventoryValuation } from '@meradin/wire/reports/stockMoney';
import { apiFetch } from '../http/client';

/** Without an outlet, of all together. */
export const fetchInventoryValuation = (outletId?: string) =>
  apiFetch<InventoryValuation>(`/v1/inventory/valuation${outletId ? `?outlet_id=${outletId}` : ''}`);

interface DeadStockParams {
  outletId: string;
  minIdleDays: number;
  /** Only those that tie up most. */
  limit?: number;
}

/**
 * A limit of 0 is left out just like a missing one, so it can't ask for an empty list.
 */
export const fetchDeadStock = ({ outletId, minIdleDays, limit }: DeadStockParams) =>
  apiFetch<DeadStock>(
    `/v1/reports/dead-stock?outlet_id=${outletId}&min_idle_days=${minIdleDays}${limit ? `&limit=${limit}` : ''}`,
  );
