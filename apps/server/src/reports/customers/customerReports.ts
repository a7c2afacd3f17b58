/*
 * Registers the GET routes for customer cohorts, customer scores, loyalty points and stored value,
 * under one shared permission. The handlers do no sums themselves: they hand the database, the
 * outlets and a resolved month, day or span to loyalty.ts and held.ts and return the result.
 */
import {
  CohortQuery,
  CustomerCohorts,
  PointsMonth,
  PointsMonthQuery,
  Rfm,
  SaldoBalanceQuery,
  SaldoBalances,
  SaldoMonth,
  SaldoMovementQuery,
  SaldoMovements,
  SaldoSummary,
} from '@meradin/wire/reports/customerReports';
import type { BusinessCall } from '../../core/call.ts';
import { resource } from '../../core/resource.ts';
import { businessDate } from '../../outlet/businessDate.ts';
import { allOutlets, spanOf } from '../salesReports.ts';
import { pointsMonth, saldoBalances, saldoMonth, saldoMovements, saldoSummary } from './held.ts';
import { customerCohorts, rfm } from './loyalty.ts';

const who = { can: 'report.sales.view' } as const;
const aside = true;

/** Members are the whole business's, whichever outlet they go to. */
export const customerReportRoutes = resource('customer_reports', (route) => {
  // One date serves the whole business, taken from the first outlet, as members belong to no
  // single outlet.
  const todayOf = (call: BusinessCall) => businessDate(allOutlets(call)[0], call.now);

  route.get(
    '/v1/reports/customer-cohorts',
    { who, aside, query: CohortQuery, answer: CustomerCohorts },
    (call) => customerCohorts(call.db, allOutlets(call), todayOf(call), call.query.months),
  );
  route.get('/v1/reports/rfm', { who, aside, answer: Rfm }, (call) =>
    rfm(call.db, allOutlets(call), todayOf(call)),
  );
  route.get(
    '/v1/loyalty/points-month',
    { who, aside, query: PointsMonthQuery, answer: PointsMonth },
    (call) => pointsMonth(call.db, allOutlets(call), call.query.month),
  );
  // Takes no query: its month is the current one, cut from today's date as YYYY-MM.
  route.get('/v1/stored-value/summary', { who, aside, answer: SaldoSummary }, (call) =>
    saldoSummary(call.db, allOutlets(call), todayOf(call).slice(0, 7)),
  );
  route.get('/v1/stored-value/month', { who, aside, query: PointsMonthQuery, answer: SaldoMonth }, (call) =>
    saldoMonth(call.db, allOutlets(call), call.query.month),
  );
  // The outlets come after the spread, so they replace those that spanOf may have set; only its
  // dates remain in effect.
  route.get(
    '/v1/stored-value/movements',
    { who, aside, query: SaldoMovementQuery, answer: SaldoMovements },
    (call) => ({
      rows: saldoMovements(
        call.db,
        { ...spanOf(call, call.query), outlets: allOutlets(call) },
        call.query.group,
      ),
    }),
  );
  // Needs neither month nor outlets, because a balance is the sum of a member's moves wherever
  // they were made.
  route.get(
    '/v1/stored-value/balances',
    { who, aside, query: SaldoBalanceQuery, answer: SaldoBalances },
    (call) => saldoBalances(call.db, call.query.cursor),
  );
});
