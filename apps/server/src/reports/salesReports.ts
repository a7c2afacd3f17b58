import { daysBetween, MAX_REPORT_DAYS } from '@meradin/domain/schedule/businessDay';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { ItemMarginQuery, ItemMarginReport } from '@meradin/wire/reports/itemMargin';
import {
  SALES_TABLES,
  type SalesCosts,
  SalesReport,
  SalesReportQuery,
} from '@meradin/wire/reports/salesReports';
import { FileAnswer } from '../core/answer/fileAnswer.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { worksAt } from '../core/rights.ts';
import type { Db } from '../core/store/store.ts';
import { outlets } from '../outlet/outlets.ts';
import { moneyByMethod } from './moneyIn.ts';
import { previousSpan } from './previousSpan.ts';
import {
  salesByCashier,
  salesByDay,
  salesByHour,
  salesByMethod,
  salesByOutlet,
  salesByWaiter,
  salesByWeekday,
  salesSummary,
  salesTaxes,
} from './salesFigures.ts';
import { csvOf, salesTables, TABLE_NAMES } from './salesTables.ts';
import { bestSellers, goodsSold, itemMargins } from './soldGoods.ts';
import type { SalesSpan } from './soldWithin.ts';
import { tableWord } from './tableWords.ts';
import { workbook, XLSX_TYPE } from './workbook.ts';

/** The whole list is a table of its own. */
const TOP_ITEMS = 100;

export const salesReportRoutes = resource('sales_reports', (route) => {
  route.get(
    '/v1/reports/sales',
    { query: SalesReportQuery, answer: SalesReport, who: { can: 'report.sales.view' }, aside: true },
    (call) => {
      const { db, query, now } = call;
      const span = spanOf(call, query);
      if (query.format === 'csv') {
        // Without the mark, spreadsheets take the text for an older code page.
        const table = salesTables[query.projection ?? 'summary'](db, span, query.locale);
        const text = `\uFEFF${csvOf(table, query.locale)}`;
        return new FileAnswer('text/csv; charset=utf-8', text, { 'Cache-Control': 'no-store' });
      }
      if (query.format === 'xlsx') {
        const sheets = SALES_TABLES.map((table) => ({
          name: tableWord(TABLE_NAMES[table], query.locale),
          table: salesTables[table](db, span, query.locale),
        }));
        return new FileAnswer(XLSX_TYPE, workbook(sheets), { 'Cache-Control': 'no-store' });
      }
      const previous = query.compare === 'prev' ? previousSpan(span, new Date(now)) : undefined;
      return { ...reportOf(db, span), ...(previous && { previous_period: earlier(db, previous) }) };
    },
  );
});

export const itemMarginRoutes = resource('item_margins', (route) => {
  route.get(
    '/v1/reports/item-margin',
    { query: ItemMarginQuery, answer: ItemMarginReport, who: { can: 'report.sales.view' }, aside: true },
    (call) => itemMargins(call.db, spanOf(call, call.query)),
  );
});

export function spanOf(
  call: BusinessCall,
  { from, to, outlet_id }: SalesReportQuery,
  most = MAX_REPORT_DAYS,
): SalesSpan {
  if (from > to) refuse(422, 'window_invalid');
  if (daysBetween(from, to) > most) refuse(422, 'window_too_large');
  return { outlets: outletsOf(call, outlet_id), from, to };
}

/** The one asked for, else all that the person may know of. */
export const outletsOf = ({ db, user }: BusinessCall, id?: string): Outlet[] =>
  id ? [db.get(outlets, id)] : db.list(outlets).filter((outlet) => worksAt(user, outlet.id));

/** For what is told of the whole business: whoever works at one outlet must not take its part for the sum. */
export const allOutlets = ({ db }: BusinessCall): Outlet[] => db.list(outlets);

function reportOf(db: Db, span: SalesSpan): SalesReport {
  const methods = salesByMethod(db, span);
  const onAccount = methods.find(({ method }) => method === 'tab');
  const goods = goodsSold(db, span);
  const { categories, costs } = goods;
  return {
    summary: salesSummary(db, span),
    by_day: salesByDay(db, span),
    by_hour: salesByHour(db, span),
    by_weekday: salesByWeekday(db, span),
    top_items: bestSellers(goods, TOP_ITEMS),
    by_category: categories,
    by_cashier: salesByCashier(db, span),
    by_waitress: salesByWaiter(db, span),
    by_outlet: salesByOutlet(db, span),
    by_payment_method: methods,
    money_by_method: moneyByMethod(db, span),
    taxes: salesTaxes(db, span),
    costs: costsOf(costs),
    credit: { count: onAccount?.count ?? 0, gross_minor: onAccount?.gross_minor ?? 0 },
  };
}

export const costsOf = (costs: ItemMarginReport['cost_coverage']): SalesCosts => ({
  costed_revenue_minor: costs.costed_revenue_minor,
  uncosted_revenue_minor: costs.uncosted_revenue_minor,
  unlisted_revenue_minor: costs.unlisted_revenue_minor,
  gross_profit_minor:
    costs.costed_revenue_minor - costs.costed_cogs_minor - costs.costed_cogs_estimated_minor,
  estimated_minor: costs.costed_cogs_estimated_minor,
});

export const earlier = (db: Db, span: SalesSpan): SalesReport['previous_period'] => ({
  from: span.from,
  to: span.to,
  ...(span.until && { until: span.until.toISOString() }),
  summary: salesSummary(db, span),
  by_day: salesByDay(db, span),
  by_hour: salesByHour(db, { outlets: span.outlets, from: span.from, to: span.to }),
});
