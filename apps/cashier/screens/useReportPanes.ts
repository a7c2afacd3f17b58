/*
 * Picks the reports that this person may read at this outlet, and opens one when another part of
 * the till has asked for it. Requests are looked up among the same filtered panes, so asking for a
 * report that isn't offered opens nothing.
 */
import { useEffect, useEffectEvent, useMemo, useSyncExternalStore } from 'react';
import { useOutlets, useTillOutlet } from '../api/outlet/useTillOutlet';
import { peekCachedRentalConfig, subscribeRentalConfigCache } from '../api/rental/rentalConfig';
import { TILL_REPORT_CAPS } from '../reports/load/reportIds';
import { useRights } from '../session/permissions/useCan';
import { useOutletsToRun } from '../session/useOwnOutlets';
import { subscribeReportRequest, takeReportRequest } from '../shell/reportRequest';
import { type ReportPane, reportPanes } from './reportPanes';

/** The reports for whoever works the till. */
export function useReportPanes(): readonly ReportPane[] {
  const can = useRights();
  const outlet = useTillOutlet();
  const rentals = useSyncExternalStore(subscribeRentalConfigCache, peekCachedRentalConfig) ?? null;
  // Reports on the whole business need every outlet: running two of three isn't enough.
  const runsAll = useOutletsToRun().length === useOutlets().length;
  return useMemo(() => {
    const isFor = (pane: ReportPane) =>
      (!pane.isOfBusiness || runsAll) &&
      (!pane.isFor || (outlet !== undefined && pane.isFor(outlet, rentals)));
    return reportPanes.filter((pane) => can(TILL_REPORT_CAPS[pane.id]) && isFor(pane));
  }, [can, outlet, rentals, runsAll]);
}

/** Leads to the report that somebody has asked for. */
export function useReportRequests(): void {
  const panes = useReportPanes();
  // An effect event sees the latest panes, although the effect below subscribes just once.
  const lead = useEffectEvent(() => {
    const asked = takeReportRequest();
    if (asked) panes.find(({ id }) => id === asked.id)?.open(asked.period);
  });
  useEffect(() => {
    // Whatever was asked for before this mounted had no listener, so look once right away.
    lead();
    return subscribeReportRequest(() => lead());
  }, []);
}
