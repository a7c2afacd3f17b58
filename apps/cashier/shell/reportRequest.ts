import type { ReportPeriod } from '@meradin/domain/schedule/reportPeriod';
import { createStore } from '../platform/createStore';

/** Somebody at a figure or a list wants to see the report behind it. */
export interface ReportRequest {
  /** As `screens/reportPanes.ts` lists it. */
  id: string;
  /** The days that it is to show. */
  period?: ReportPeriod;
  /** The view that asks, where closing the report leads back to. */
  origin?: string;
}

const request = createStore<ReportRequest | null>(null);

/** For whatever lies below the reports. It is kept until the till takes it up. */
export const requestReport = (next: ReportRequest): void => request.set(next);
export const subscribeReportRequest = request.subscribe;

export function takeReportRequest(): ReportRequest | null {
  const taken = request.get();
  request.set(null);
  return taken;
}
