import { BestSellers, BestSellersQuery } from '@meradin/wire/catalog/bestSellers';
import { resource } from '../core/resource.ts';
import { outlets } from '../outlet/outlets.ts';

const DAYS = 28;
const DAY_MS = 86_400_000;

export const bestSellerRoutes = resource('best_sellers', (route) => {
  route.get(
    '/v1/outlets/:outlet_id/best-sellers',
    { who: { everybody: 'Tills show them first.' }, query: BestSellersQuery, answer: BestSellers },
    ({ db, params, query, now }) => {
      const { id: outlet } = db.get(outlets, params.outlet_id);
      const rows = db.select<{ item_id: string }>(
        // Something weighed counts once, or a kilogram of rice would outsell all else.
        `SELECT item_id, SUM(CASE WHEN items.kind = 'weight' THEN quantity - back > 0 ELSE quantity - back END) AS pieces
         FROM (
           SELECT item_id, quantity, COALESCE((
             SELECT SUM(line.value ->> 'quantity') FROM refunds CROSS JOIN json_each(refunds.lines) line
             WHERE refunds.order_id = orders.id AND line.value ->> 'order_item_id' = order_items.id), 0) AS back
           FROM orders
           CROSS JOIN order_items ON order_items.order_id = orders.id AND kitchen_state != 'cancelled'
           WHERE orders.outlet_id = :outlet AND +orders.status = 'closed' AND orders.closed_at > :since
         )
         CROSS JOIN items ON items.id = item_id
         GROUP BY item_id ORDER BY pieces DESC, item_id LIMIT :limit`,
        {
          outlet,
          since: new Date(Date.parse(now) - DAYS * DAY_MS).toISOString(),
          limit: query.limit ?? 30,
        },
      );
      return { item_ids: rows.map(({ item_id }) => item_id) };
    },
  );
});
