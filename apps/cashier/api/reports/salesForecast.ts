import type { SalesForecast } from '@meradin/wire/reports/salesForecast';
import { apiFetch } from '../http/client';

/** Of today. */
export const fetchSalesForecast = (outletId?: string) =>
  apiFetch<SalesForecast>(`/v1/reports/sales-forecast${outletId ? `?outlet_id=${outletId}` : ''}`);
