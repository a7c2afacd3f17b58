/*
 * Reads the reports on members, classes and session packs for some days, and marks a flag on a
 * pack as reviewed. fetchOf makes the fetchers from a path and an answer type.
 */
import type { ClassReport, MemberFigures, PackFlags, PackReport } from '@meradin/wire/reports/sessionReports';
import { apiFetch, apiSend } from '../http/client';
import { newClientEventId } from '../write/clientEventId';
import { type DaysParams, daysQuery } from './daysQuery';

const fetchOf =
  <Report>(name: string) =>
  (days: DaysParams) =>
    apiFetch<Report>(`/v1/reports/${name}?${daysQuery(days)}`);

export const fetchMemberReport = fetchOf<MemberFigures>('members');
export const fetchKelasReport = fetchOf<ClassReport>('kelas');
export const fetchPaketReport = fetchOf<PackReport>('paket-sesi');
/**
 * A name with a slash works because fetchOf puts it into the path unescaped.
 */
export const fetchPaketFlags = fetchOf<PackFlags>('paket-sesi/flags');

/** `approval` is the token of a manager, for whoever may not do it alone. */
export const markPaketFlagReviewed = (id: string, approval?: string): Promise<void> =>
  apiSend(
    'POST',
    `/v1/reports/paket-sesi/flags/${encodeURIComponent(id)}/reviewed`,
    { client_event_id: newClientEventId() },
    { approval },
  );
