import type { SalesForecast } from '@meradin/wire/reports/salesForecast';
import { apiFetch } from '../http/client';

/** Of today, and of so many days with it. */
export const fetchSalesForecast = (outletId?: string, days = 1) =>
  apiFetch<SalesForecast>(
    `/v1/reports/sales-forecast?horizon_days=${days}${outletId ? `&outlet_id=${outletId}` : ''}`,
  );
