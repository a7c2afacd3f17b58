import {
  CashStatement,
  CashStatementQuery,
  OpenDrawers,
  OperationStats,
} from '@meradin/wire/reports/cashReports';
import { refuse } from '../../core/refusal.ts';
import { resource } from '../../core/resource.ts';
import { outletsOf, spanOf } from '../salesReports.ts';
import { cashStatement } from './cashStatement.ts';
import { countsBlind } from './countsBlind.ts';
import { openDrawers } from './openDrawers.ts';

/** Whoever may see the running shift, or how the whole business does. */
const SEES_DRAWERS = ['report.xreport.view', 'report.dashboard.view'] as const;

export const cashReportRoutes = resource('cash_reports', (route) => {
  route.get(
    '/v1/reports/cash-statement',
    {
      query: CashStatementQuery,
      answer: CashStatement,
      who: { can: 'report.zreport.view' },
      aside: true,
    },
    (call) => cashStatement(call.db, spanOf(call, call.query), countsBlind(call.user)),
  );

  route.get(
    '/v1/dashboard/active-shifts',
    { who: { asks: [...SEES_DRAWERS] }, answer: OpenDrawers },
    (call) => {
      if (!SEES_DRAWERS.some(call.can)) refuse(403, 'capability_denied');
      return { shifts: openDrawers(call.db, outletsOf(call)) };
    },
  );

  route.get(
    '/v1/dashboard/stats',
    { who: { asks: [...SEES_DRAWERS] }, answer: OperationStats },
    ({ db, can, now }) => {
      if (!SEES_DRAWERS.some(can)) refuse(403, 'capability_denied');
      const [stats] = db.select<{ items_sellable: number; customers_total: number }>(
        `SELECT (SELECT COUNT(*) FROM items WHERE archived_at IS NULL AND is_sellable
          AND (temp_out_until IS NULL OR temp_out_until <= :now)) AS items_sellable,
        (SELECT COUNT(*) FROM customers WHERE archived_at IS NULL) AS customers_total`,
        { now },
      );
      return { stats: stats! };
    },
  );
});
