/*
 * Offers the three loss reports and the audit log as GET routes. Each handler turns the query into
 * a span with spanOf and passes it to the function that does the reading, so no figures are worked
 * out here.
 */
import { AuditPage, AuditQuery } from '@meradin/wire/reports/auditLog';
import {
  CancelledLines,
  DiscountReport,
  IngredientUsage,
  LossQuery,
} from '@meradin/wire/reports/lossReports';
import { resource } from '../../core/resource.ts';
import { spanOf } from '../salesReports.ts';
import { auditPage } from './auditLog.ts';
import { cancelledLines } from './cancelledLines.ts';
import { discountReport } from './discounts.ts';
import { ingredientUsage } from './ingredientUsage.ts';

/**
 * Shared by the three loss reports, so a change to the right or the query applies to all of them.
 * The audit log has a right of its own.
 */
const sales = { query: LossQuery, who: { can: 'report.sales.view' }, aside: true } as const;

export const lossReportRoutes = resource('loss_reports', (route) => {
  route.get('/v1/reports/discounts', { ...sales, answer: DiscountReport }, (call) =>
    discountReport(call.db, spanOf(call, call.query)),
  );
  route.get('/v1/reports/cancelled-lines', { ...sales, answer: CancelledLines }, (call) =>
    cancelledLines(call.db, spanOf(call, call.query)),
  );
  route.get('/v1/reports/ingredient-usage', { ...sales, answer: IngredientUsage }, (call) =>
    ingredientUsage(call.db, spanOf(call, call.query)),
  );
  route.get(
    '/v1/audit-events',
    { query: AuditQuery, answer: AuditPage, who: { can: 'report.audit.view' }, aside: true },
    (call) => {
      const { db, query, user } = call;
      // Rights and PINs belong to no outlet, and the till always asks for its own.
      const seesAll = user.outlet_ids.length === 0;
      // An empty outlet_ids stands for someone not tied to certain outlets.
      return auditPage(db, spanOf(call, query), query, seesAll);
    },
  );
});
