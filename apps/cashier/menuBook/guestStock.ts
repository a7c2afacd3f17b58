import type { StockMap } from '@meradin/domain/stock/stockSnapshot';
import { freeStock, getStockMap } from '../api/stock/stockMap';

/** What guests can still have: what lies on other tables' bills is spoken for. */
export const guestStock = (outletId: string): StockMap =>
  new Map([...getStockMap(outletId)].map(([id, snapshot]) => [id, freeStock(id, snapshot) ?? snapshot]));
