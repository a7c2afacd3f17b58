/*
 * Tells how much tax a later change of an outlet's closing time or timezone has moved into or out
 * of days that were already over. It starts from the clock of today and undoes the logged changes
 * one by one, reckoning the taxes of the same days before and after each. The differences are then
 * summed over the outlets by the day of the change.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import { zoneOffsetMin } from '@meradin/domain/outlet/timeZone';
import { addDays, businessDayStart, outletClock } from '@meradin/domain/schedule/businessDay';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { ClockMove } from '@meradin/wire/reports/taxReports';
import { auditEvents } from '../../core/audit.ts';
import { groups } from '../../core/groups.ts';
import type { Db } from '../../core/store/store.ts';
import { businessDate } from '../../outlet/businessDate.ts';
import type { SalesSpan } from '../soldWithin.ts';
import { TAX_CODES, type TaxCode } from './taxFlows.ts';
import { taxesPayable } from './taxPayable.ts';

type Clock = Pick<Outlet, 'day_end_cutoff_time' | 'timezone'>;

/**
 * Days end by the clock that an outlet has now. What a change of it has moved into these days or out of them, after they
 * were over: their taxes may have been filed.
 */
export function clockMoves(db: Db, span: SalesSpan, codes: readonly TaxCode[] = TAX_CODES): ClockMove[] {
  const taxAt = (outlet: Outlet) =>
    addAmounts(
      taxesPayable(db, { ...span, outlets: [outlet] })
        .filter(({ code }) => codes.includes(code))
        .map(({ payable_minor }) => payable_minor),
    );
  const found = span.outlets.flatMap((outlet) => {
    const midnight = { ...outletClock(outlet), cutoffSeconds: 0 };
    // Only changes from the midnight after the last day onwards count, whatever the cutoff is.
    const end = businessDayStart(addDays(span.to, 1), midnight).toISOString();
    const changes = db.where(
      auditEvents,
      "event_type = 'hours_changed' AND outlet_id = :outlet AND occurred_at >= :end ORDER BY occurred_at DESC",
      { outlet: outlet.id, end },
    );
    // Holds the clock as it was after the change at hand. This is why the newest must come first:
    // each step hands its earlier clock to the next.
    let now = outlet;
    return changes.flatMap(({ occurred_at, details }) => {
      const then = withClock(now, (details as { before: Partial<Clock> }).before);
      // Positive where the change brought tax in: 120 after it and 100 before it give 20.
      const tax_minor = taxAt(now) - taxAt(then);
      now = then;
      return { changed_on: businessDate(outlet, occurred_at), tax_minor };
    });
  });
  return groups(found, ({ changed_on }) => changed_on)
    .map(([changed_on, moves]) => ({
      changed_on,
      tax_minor: addAmounts(moves.map(({ tax_minor }) => tax_minor)),
    }))
    .filter(({ tax_minor }) => tax_minor !== 0);
}

/**
 * A cutoff is taken over unless undefined, and a new timezone brings its own offset.
 */
function withClock(outlet: Outlet, { day_end_cutoff_time, timezone }: Partial<Clock>): Outlet {
  return {
    ...outlet,
    ...(day_end_cutoff_time !== undefined && { day_end_cutoff_time }),
    ...(timezone && { timezone, utc_offset_min: zoneOffsetMin(timezone) }),
  } as Outlet;
}
