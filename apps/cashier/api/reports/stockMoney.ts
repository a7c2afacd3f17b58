import type { DeadStock, InventoryValuation } from '@meradin/wire/reports/stockMoney';
import { apiFetch } from '../http/client';

export const fetchInventoryValuation = (outletId: string) =>
  apiFetch<InventoryValuation>(`/v1/inventory/valuation?outlet_id=${outletId}`);

/** Those that tie up most. */
export const fetchDeadStock = (outletId: string, limit: number) =>
  apiFetch<DeadStock>(`/v1/reports/dead-stock?outlet_id=${outletId}&limit=${limit}`);
