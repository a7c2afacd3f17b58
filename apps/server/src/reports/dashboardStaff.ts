/*
 * Answers with what each cashier sold in a span of days, beside what the same person took in an
 * earlier span. One query serves both spans, and the two results are matched by user id.
 */
import { MAX_DASHBOARD_DAYS } from '@meradin/domain/schedule/businessDay';
import { DashboardFiguresQuery, DashboardStaff, type StaffSales } from '@meradin/wire/reports/dashboard';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { previousSpan } from './previousSpan.ts';
import { spanOf } from './salesReports.ts';
import { type SalesSpan, selectSold } from './soldWithin.ts';

export const dashboardStaffRoutes = resource('dashboard_staff', (route) => {
  route.get(
    '/v1/dashboard/staff',
    {
      query: DashboardFiguresQuery,
      answer: DashboardStaff,
      who: { can: 'report.dashboard.view' },
      aside: true,
    },
    (call) => {
      const span = spanOf(call, call.query, MAX_DASHBOARD_DAYS);
      const earlier = salesByStaff(call.db, previousSpan(span, new Date(call.now), call.query.of && true));
      const before = new Map(earlier.map(({ user_id, paid_minor }) => [user_id, paid_minor]));
      // The rows come from the current span, so somebody who sold only in the earlier one isn't
      // listed. Somebody new gets 0 for it.
      const rows = salesByStaff(call.db, span).map((row) => ({
        ...row,
        previous_paid_minor: before.get(row.user_id) ?? 0,
      }));
      return { rows };
    },
  );
});

/**
 * Bills add to a cashier's sums and refunds take away from them, as rows of one union: 28,000 paid
 * and 10,000 handed back leave 18,000, with one order and one refund. A bill closed less than a
 * minute after opening has a null serving time, which AVG skips, as it does the refund rows.
 */
const salesByStaff = (db: Db, span: SalesSpan) =>
  selectSold<Omit<StaffSales, 'previous_paid_minor'>>(
    db,
    span,
    `SELECT who AS user_id, COALESCE(users.display_name, '') AS name, SUM(bills) AS orders_count,
      SUM(paid) AS paid_minor, ROUND(SUM(net)) AS net_sales_minor, SUM(discount) AS discount_minor,
      SUM(refunds) AS refund_count, SUM(back) AS refund_minor, ROUND(AVG(serving)) AS serving_seconds
    FROM (
      SELECT cashier_user_id AS who, 1 AS bills, paid_total AS paid, subtotal - discount_total AS net,
        discount_total AS discount, 0 AS refunds, 0 AS back,
        CASE WHEN closed_at >= STRFTIME('%Y-%m-%dT%H:%M:%fZ', opened_at, '1 minute')
          THEN (JULIANDAY(closed_at) - JULIANDAY(opened_at)) * 86400 END AS serving
      FROM sold
      UNION ALL
      SELECT cashier_user_id, 0, kept - amount, -pretax, 0, 1, amount - kept, NULL FROM returned
    ) LEFT JOIN users ON users.id = who
    GROUP BY who ORDER BY paid_minor DESC`,
  );
