import {
  MonthQuery,
  MonthReconciliation,
  Pb1Report,
  TaxPayableQuery,
  TaxPayableReport,
} from '@meradin/wire/reports/taxReports';
import { resource } from '../../core/resource.ts';
import { allOutlets } from '../salesReports.ts';
import { clockMoves } from './clockMoves.ts';
import { monthOf } from './monthOf.ts';
import { monthReconciliation } from './monthReconciliation.ts';
import { pb1Report } from './pb1.ts';
import { taxPayableReport } from './taxPayable.ts';

const who = { can: 'report.accounting.view' } as const;

export const taxReportRoutes = resource('tax_reports', (route) => {
  route.get('/v1/reports/pb1', { query: MonthQuery, answer: Pb1Report, who, aside: true }, (call) => {
    const span = monthOf(call, call.query);
    return { ...pb1Report(call.db, span), clock_moves: clockMoves(call.db, span, ['PB1']) };
  });
  route.get(
    '/v1/reports/tax-payable',
    { query: TaxPayableQuery, answer: TaxPayableReport, who, aside: true },
    (call) => {
      const span = { ...monthOf(call, call.query), outlets: allOutlets(call) };
      return { ...taxPayableReport(call.db, span), clock_moves: clockMoves(call.db, span) };
    },
  );
  route.get(
    '/v1/reports/month-reconciliation',
    { query: MonthQuery, answer: MonthReconciliation, who, aside: true },
    (call) => monthReconciliation(call.db, monthOf(call, call.query)),
  );
});
