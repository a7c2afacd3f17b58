import { MAX_DASHBOARD_DAYS } from '@meradin/domain/schedule/businessDay';
import {
  DashboardFiguresQuery,
  DashboardPromotions,
  type PromotionUse,
} from '@meradin/wire/reports/dashboard';
import { resource } from '../core/resource.ts';
import { countUses } from '../promo/promotionRows.ts';
import { spanOf } from './salesReports.ts';
import { selectSold } from './soldWithin.ts';

type Used = Omit<PromotionUse, 'limit'> & { most: number | null };

export const dashboardPromotionRoutes = resource('dashboard_promotions', (route) => {
  route.get(
    '/v1/dashboard/promotions',
    {
      query: DashboardFiguresQuery,
      answer: DashboardPromotions,
      who: { can: 'report.dashboard.view' },
      aside: true,
    },
    (call) => {
      const usesOf = countUses(call.db);
      const rows = selectSold<Used>(
        call.db,
        spanOf(call, call.query, MAX_DASHBOARD_DAYS),
        // A bill that was taken back has no uses any more.
        `SELECT promotions.id AS promotion_id, promotions.internal_name AS name, COUNT(DISTINCT sold.id) AS bills_count,
          SUM(discount_gross) AS discount_minor, usage_limit_total AS most
        FROM sold JOIN promotion_uses ON order_id = sold.id JOIN promotions ON promotions.id = promotion_id
        GROUP BY promotions.id ORDER BY discount_minor DESC`,
      );
      return {
        rows: rows.map(({ most, ...row }) => ({
          ...row,
          ...(most && { limit: { used: usesOf(row.promotion_id), of: most } }),
        })),
      };
    },
  );
});
