import type { HandoverReport } from '@meradin/wire/shift/shiftReports';
import type { ActiveTab } from '../../api/bills/tabsView';
import { dateNow } from '../../api/http/serverClock';
import type { XReport } from '../../api/shift/shiftReports';
import type { Shift } from '../../api/shift/shifts';
import { rentedTimeOf } from '../../bills/rentedTime';

/** The running shift as this till knows it, so that it can be handed over without a connection, too. */
export function handoverNow(
  shift: Shift,
  report: XReport,
  open: readonly ActiveTab[] | null,
  dueOf: (bill: ActiveTab) => number,
  /** Whoever is signed in; others may have had the drawer before. */
  giver: string | undefined,
): HandoverReport {
  return {
    ...report,
    shift_id: shift.id,
    outlet_id: shift.outlet_id,
    as_of: dateNow().toISOString(),
    handed_by: giver || report.cashier_name,
    ...(open && {
      open_bills: open.map((bill) => {
        const playing = rentedTimeOf(bill)?.units;
        return { ...bill, due_minor: dueOf(bill), ...(playing && { playing }) };
      }),
    }),
  };
}
