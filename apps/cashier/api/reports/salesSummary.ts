/*
 * Reads and changes the reader's own sales summary settings; a change is answered in the shape of
 * a read.
 */
import type { ChangeOwnSalesSummary, OwnSalesSummary } from '@meradin/wire/reports/salesSummary';
import { apiFetch, apiSend } from '../http/client';

export const fetchOwnSummary = () => apiFetch<OwnSalesSummary>('/v1/sales-summary-settings/me');

export const changeOwnSummary = (change: ChangeOwnSalesSummary) =>
  apiSend<OwnSalesSummary>('PATCH', '/v1/sales-summary-settings/me', change);
