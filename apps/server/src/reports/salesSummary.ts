import { SalesSummaryStatus } from '@meradin/wire/reports/salesSummary';
import { resource } from '../core/resource.ts';

export const salesSummaryRoutes = resource('sales_summary', (route) => {
  route.get(
    '/v1/sales-summary-settings/status',
    { who: { everybody: 'Whoever closes the day is told what goes out.' }, answer: SalesSummaryStatus },
    // Nothing sends summaries from here: the till then promises none.
    () => ({ live: false, daily_email: false, daily_whatsapp: false }),
  );
});
