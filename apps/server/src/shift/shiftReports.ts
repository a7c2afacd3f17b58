import { addAmounts } from '@meradin/domain/money/amounts';
import { localReconciliation, NONCASH_CLASSES } from '@meradin/domain/shift/noncashReconciliation';
import { HandoverReport, type ShiftFigures, XReport, ZReport } from '@meradin/wire/shift/shiftReports';
import type { BusinessCall } from '../core/call.ts';
import { type UserRow, users } from '../core/identity.ts';
import { refuse } from '../core/refusal.ts';
import { latestWrites } from '../core/repeats.ts';
import { resource } from '../core/resource.ts';
import { modeOf } from '../core/rights.ts';
import type { Db } from '../core/store/store.ts';
import { businessDate, dayBegan } from '../outlet/businessDate.ts';
import { outlets } from '../outlet/outlets.ts';
import { countedClose, undoneSince } from '../reports/countedClose.ts';
import { withoutCommission } from '../service/staffSums.ts';
import { eventsOf } from '../transactions/orderAudit.ts';
import { handoverOf } from './handover.ts';
import { landedSales } from './lateSales.ts';
import { leftInDrawer, shiftBefore } from './priorShift.ts';
import { shiftSums } from './shiftFigures.ts';
import { isStillToCount, type ShiftRow, shifts } from './shiftRows.ts';
import { shiftsBeside } from './shiftsBeside.ts';
import { otherFloats, tillsOf } from './tillsOf.ts';

/** What others earn is not for everybody who counts a drawer. */
const seenBy = (can: BusinessCall['can'], figures: ShiftFigures): ShiftFigures =>
  figures.staff_summary && !can('service.commission.view')
    ? { ...figures, staff_summary: withoutCommission(figures.staff_summary) }
    : figures;

/** Alone, or with a manager's word. */
const mayClose = (db: Db, { role }: UserRow): boolean => modeOf(db, role, 'shift.close') !== 'deny';

function wholeDay(db: Db, shift: ShiftRow): Pick<ZReport, 'day'> {
  const began = dayBegan(db.get(outlets, shift.outlet_id), shift.opened_at);
  const all = db.where(
    shifts,
    'outlet_id = :outlet_id AND opened_at >= :began AND opened_at <= :opened_at AND closed_at IS NOT NULL',
    { outlet_id: shift.outlet_id, began, opened_at: shift.opened_at },
  );
  const sold = all.map((each) => (each.figures ?? shiftSums(db, each).figures).net_sales);
  return all.length > 1 ? { day: { shift_count: all.length, net_sales: addAmounts(sold) } } : {};
}

export const shiftReportRoutes = resource('shift_reports', (route) => {
  route.get(
    '/v1/shifts/:shift_id/x-report',
    // A shift that nobody closes for a month has ten thousand sales, and each till asks all day.
    { who: { asks: ['report.xreport.view', 'shift.close'] }, answer: XReport, aside: true },
    ({ db, params, can, user, now }) => {
      // Whoever counts the drawer has to know what should be in it.
      if (!can('report.xreport.view') && !mayClose(db, user)) refuse(403, 'capability_denied');
      const shift = db.find(shifts, params.shift_id) ?? refuse(404, 'shift_not_found');
      if (shift.closed_at && !isStillToCount(db, shift, now)) refuse(409, 'shift_already_closed');
      const { figures, expected_cash } = shiftSums(db, shift);
      const before = shiftBefore(db, shift.outlet_id, shift.opened_at);
      const left = before ? leftInDrawer(db, before) : null;
      return {
        ...seenBy(can, figures),
        cash_sales: figures.payment_breakdown.cash ?? 0,
        expected_cash,
        variance_threshold_minor: db.get(outlets, shift.outlet_id).variance_threshold_minor,
        noncash_reconcile: { auto: [...NONCASH_CLASSES.auto], none: [...NONCASH_CLASSES.none] },
        taken_writes: latestWrites(db),
        ...tillsOf(db, shift),
        ...otherFloats(db, shift),
        ...(left !== null && { left_before_minor: left }),
        ...(shift.float_from && { last_float_minor: db.get(shifts, shift.float_from).opening_float }),
        ...(shift.closed_at && { ended_at: shift.closed_at }),
        ...shiftsBeside(db, shift),
      };
    },
  );

  route.get(
    '/v1/shifts/:shift_id/z-report',
    { who: { asks: 'report.zreport.view' }, answer: ZReport },
    ({ db, params, user, can }) => {
      const shift = db.find(shifts, params.shift_id) ?? refuse(404, 'shift_not_found');
      const { closed_at, expected_cash, counted_cash, cash_count_skipped } = shift;
      if (!closed_at) return refuse(409, 'shift_not_closed');
      // Whoever closed a shift prints its report.
      if (!can('report.zreport.view') && shift.closed_by_user_id !== user.id)
        refuse(403, 'capability_denied');
      const expected_close = expected_cash ?? 0;
      const closing_count = counted_cash ?? 0;
      // As it was printed then: later refunds belong to later shifts.
      const figures = shift.figures ?? shiftSums(db, shift).figures;
      const landed = landedSales(db, shift);
      const [now] =
        undoneSince(db, shift) === 0 ? [] : countedClose(db, db.get(outlets, shift.outlet_id), shift);
      const closer = db.find(users, shift.closed_by_user_id);
      // What never came had been counted as missing.
      const corrected = eventsOf(db, { shift_id: shift.id, event_type: 'payment_taken_back' });
      const events = [
        ...corrected.filter(({ occurred_at }) => occurred_at > closed_at),
        ...eventsOf(db, { shift_id: shift.id, order_id: null }),
      ];
      return {
        ...seenBy(can, figures),
        shift_id: shift.id,
        closed_at,
        ...(closer && { closed_by_name: closer.display_name }),
        expected_close,
        closing_count,
        variance: closing_count - expected_close,
        ...(now && { variance_now: now.variance_minor }),
        is_end_of_day: shift.is_end_of_day,
        ...(shift.is_end_of_day && wholeDay(db, shift)),
        cash_count_skipped: cash_count_skipped && expected_close === 0,
        cash_count_skipped_with_cash: cash_count_skipped && expected_close !== 0,
        noncash_reconciliation: localReconciliation(
          { ...figures, noncash_reconcile: NONCASH_CLASSES },
          shift.noncash_counts,
        ),
        business_date: businessDate(db.get(outlets, shift.outlet_id), shift.opened_at),
        ...(landed.length > 0 && { landed }),
        ...shiftsBeside(db, shift),
        ...(events.length > 0 && { events }),
      };
    },
  );

  route.get(
    '/v1/shifts/:shift_id/handover-report',
    {
      who: { asks: ['report.xreport.view', 'report.zreport.view', 'shift.close'] },
      answer: HandoverReport,
    },
    ({ db, params, user, can, now }) => {
      const shift = db.find(shifts, params.shift_id) ?? refuse(404, 'shift_not_found');
      const next = db.find(shifts, shift.handed_to_shift_id);
      const tookPart = [shift.closed_by_user_id, next?.cashier_user_id].includes(user.id);
      const maySee = shift.closed_at
        ? can('report.zreport.view') || tookPart
        : can('report.xreport.view') || mayClose(db, user);
      if (!maySee) refuse(403, 'capability_denied');
      return handoverOf(db, shift, now);
    },
  );
});
