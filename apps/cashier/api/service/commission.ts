import type {
  AffectedQuery,
  CommissionAffected,
  OutletCommission,
  SaveCommissionRates,
  SaveCommissionSettings,
} from '@meradin/wire/service/commission';
import type { StaffSummaryReport } from '@meradin/wire/service/staffSums';
import { apiFetch, apiSend } from '../http/client';

export type { OutletCommission };

const pathOf = (outletId: string, part = '') =>
  `/v1/outlets/${encodeURIComponent(outletId)}/commission${part}`;

/** Who earns what at an outlet, also by the deals of the past and of days to come. */
export const fetchCommission = (outletId: string) =>
  apiFetch<OutletCommission>(pathOf(outletId), { revalidateBootReuse: true });

/** How many sales a deal changes that reaches back to a day: those of one person or item, up to a day, where given. */
export const fetchCommissionAffected = (outletId: string, query: AffectedQuery) =>
  apiFetch<CommissionAffected>(pathOf(outletId, `/affected?${new URLSearchParams(query)}`));

export const saveCommissionRates = (outletId: string, body: SaveCommissionRates) =>
  apiSend<OutletCommission>('POST', pathOf(outletId, '/rates'), body);
export const saveCommissionSettings = (outletId: string, body: SaveCommissionSettings) =>
  apiSend<OutletCommission>('POST', pathOf(outletId, '/settings'), body);

/** What everybody did and earned on some days; with lines, one by one. */
const summary = (outletId: string, from: string, to: string, detail = '') =>
  apiFetch<StaffSummaryReport>(
    `/v1/reports/staff-summary?outlet_id=${encodeURIComponent(outletId)}&from=${from}&to=${to}${detail}`,
  );
export const fetchStaffSummaryTotals = (outletId: string, from: string, to: string) =>
  summary(outletId, from, to);
export const fetchStaffSummary = (outletId: string, from: string, to: string) =>
  summary(outletId, from, to, '&detail=lines');
