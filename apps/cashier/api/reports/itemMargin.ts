/*
 * Asks the server for the item margin report of some days and keeps no copy.
 */
import type { ItemMarginReport } from '@meradin/wire/reports/itemMargin';
import { apiFetch } from '../http/client';
import { type DaysParams, daysQuery } from './daysQuery';

export const fetchItemMargin = (params: DaysParams) =>
  apiFetch<ItemMarginReport>(`/v1/reports/item-margin?${daysQuery(params)}`);
