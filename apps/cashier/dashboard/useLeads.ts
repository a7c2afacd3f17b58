import type { ReportPeriod } from '@meradin/domain/schedule/reportPeriod';
import { useTillOutlet } from '../api/outlet/useTillOutlet';
import { useReportLead } from '../reports/frame/useReportLead';
import { showOutlet, useReportOutlet } from '../reports/sales/OutletChoice';
import { openZHistory } from '../reports/shifts/openZHistory';
import { useRights } from '../session/permissions/useCan';
import { openView } from '../shell/currentView';
import type { Place } from './attentionItems';

/** Ways from here to where things are dealt with. The till shows only its own outlet's, and what the person may see. */
export function useLeads(period: ReportPeriod): (place: Place) => (() => void) | undefined {
  const own = useTillOutlet();
  const isOwn = useReportOutlet() === own?.id;
  const can = useRights();
  const leadToReport = useReportLead(period);
  return (place) => {
    if (typeof place !== 'string' && 'view' in place) {
      const { outlet_id, view } = place;
      if (outlet_id !== own?.id) return () => showOutlet(outlet_id);
      return view !== 'stok' || can('inventory.adjust') ? () => openView(view) : undefined;
    }
    if (typeof place !== 'string') {
      const { business_date: day, shift_id } = place;
      // Copies on the device may be older than these.
      const days = day ? ({ preset: 'custom', from: day, to: day } as const) : '7';
      return can('report.zreport.view') ? () => openZHistory(days, shift_id) : undefined;
    }
    if (place === 'itemMargin') return leadToReport(place);
    if (place === 'stok' && !can('inventory.adjust')) return undefined;
    if (place === 'preorder' && !can('sales.order.create')) return undefined;
    return place === 'sinkron' || isOwn ? () => openView(place) : undefined;
  };
}
