/*
 * Answers with the offers used in a span of days, largest discount first, followed by those that
 * were open in that time and weren't used. Both parts have the same row shape, so the limit is
 * added to them in one place at the end. The span narrows the bills and discounts, while the limit
 * is counted apart from it.
 */
import { readConditions } from '@meradin/domain/promo/engine/conditions';
import {
  addDays,
  businessDayStart,
  MAX_DASHBOARD_DAYS,
  outletClock,
} from '@meradin/domain/schedule/businessDay';
import {
  DashboardFiguresQuery,
  DashboardPromotions,
  type PromotionUse,
} from '@meradin/wire/reports/dashboard';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { countUses, promotions } from '../promo/promotionRows.ts';
import { spanOf } from './salesReports.ts';
import { type SalesSpan, selectSold } from './soldWithin.ts';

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
      const span = spanOf(call, call.query, MAX_DASHBOARD_DAYS);
      // A bill can have several uses of one offer, and the join repeats it for each. With uses of
      // 1,000 and 500 on one bill, DISTINCT keeps the count at 1 while the discount adds up to
      // 1,500.
      const used = selectSold<Used>(
        call.db,
        span,
        // A bill that was taken back has no uses any more, and one that was refunded whole none that count.
        `SELECT promotions.id AS promotion_id, promotions.internal_name AS name, COUNT(DISTINCT sold.id) AS bills_count,
          SUM(discount_gross) AS discount_minor, usage_limit_total AS most
        FROM sold JOIN promotion_uses ON order_id = sold.id AND given_back_at IS NULL JOIN promotions ON promotions.id = promotion_id
        GROUP BY promotions.id ORDER BY discount_minor DESC`,
      );
      const rows = [...used, ...unusedWithin(call.db, span, new Set(used.map((row) => row.promotion_id)))];
      // `most` is only carried this far and is taken out of the row. Without a limit the key is
      // missing.
      return {
        rows: rows.map(({ most, ...row }) => ({
          ...row,
          ...(most && { limit: { used: usesOf(row.promotion_id), of: most } }),
        })),
      };
    },
  );
});

/** Offers that could have been given in these days and weren't: something about them may be wrong. */
function unusedWithin(db: Db, { outlets, from, to }: SalesSpan, used: ReadonlySet<string>): Used[] {
  const [first] = outlets;
  if (!first) return [];
  const clock = outletClock(first);
  // The first outlet's clock stands for all of them. `end` is where the day after `to` starts, so
  // the last day counts in full.
  const [begin, end] = [businessDayStart(from, clock), businessDayStart(addDays(to, 1), clock)];
  // Archived offers are left out here, though one that was used in the span still comes with the
  // used ones.
  return db
    .list(promotions, { archived_at: null }, { order: 'internal_name' })
    .filter(({ id, valid_from, valid_to, created_at, conditions }) => {
      const { outletIds } = readConditions(conditions);
      const isHere = outletIds.length === 0 || outlets.some((outlet) => outletIds.includes(outlet.id));
      const begins = new Date(valid_from ?? created_at);
      // The offer's time and the span must overlap: one that ended just as the span began is out.
      return !used.has(id) && isHere && begins < end && (!valid_to || new Date(valid_to) > begin);
    })
    .map(({ id, internal_name, usage_limit_total }) => ({
      promotion_id: id,
      name: internal_name,
      bills_count: 0,
      discount_minor: 0,
      most: usage_limit_total ?? null,
    }));
}
