/*
 * Reads the reports on discounts, cancelled lines and ingredient usage for some days, and the
 * audit log page by page. The three reports share the query of daysQuery. The log builds its own
 * in auditQuery, because it also filters and goes on from a cursor.
 */
import type { AuditPage } from '@meradin/wire/reports/auditLog';
import type { CancelledLines, DiscountReport, IngredientUsage } from '@meradin/wire/reports/lossReports';
import { apiFetch } from '../http/client';
import { type DaysParams, daysQuery } from './daysQuery';

export const fetchDiscounts = (params: DaysParams) =>
  apiFetch<DiscountReport>(`/v1/reports/discounts?${daysQuery(params)}`);

export const fetchCancelledLines = (params: DaysParams) =>
  apiFetch<CancelledLines>(`/v1/reports/cancelled-lines?${daysQuery(params)}`);

export const fetchIngredientUsage = (params: DaysParams) =>
  apiFetch<IngredientUsage>(`/v1/reports/ingredient-usage?${daysQuery(params)}`);

export interface AuditFilter extends DaysParams {
  /** Empty for all. */
  eventType: string;
  sensitiveOnly: boolean;
  /** Only what the line with this event stands for. */
  lineOf?: string;
}

export const AUDIT_PAGE = 50;

/** A chosen kind says more than that it is to be sensitive. */
export function auditQuery(filter: AuditFilter, cursor?: string): string {
  const { from, to, eventType, sensitiveOnly, outletId, lineOf } = filter;
  // The days go out in any case; outlet, line and cursor just when filled, so an empty string asks
  // the same as a missing value.
  const query = new URLSearchParams({ from, to, together: 'true' });
  if (eventType) query.set('event_type', eventType);
  else if (sensitiveOnly) query.set('scope', 'sensitive');
  if (outletId) query.set('outlet_id', outletId);
  if (lineOf) query.set('line_of', lineOf);
  if (cursor) query.set('cursor', cursor);
  query.set('limit', String(AUDIT_PAGE));
  // The template calls toString, which also escapes the values, so callers pass them raw.
  return `${query}`;
}

export const fetchAuditPage = (filter: AuditFilter, cursor?: string) =>
  apiFetch<AuditPage>(`/v1/audit-events?${auditQuery(filter, cursor)}`);
