import { promoNames } from '@meradin/domain/promo/promoNames';
import type { DiscountReport, DiscountRow } from '@meradin/wire/reports/lossReports';
import type { Db } from '../../core/store/store.ts';
import { promotions } from '../../promo/promotionRows.ts';
import { type SalesSpan, selectSold } from '../soldWithin.ts';

interface Given {
  promotion_id: string;
  count: number;
  given_minor: number;
}

/**
 * Uses of a bill that was taken back later are gone, so its receipt tells them: the discount stays in the figures of
 * its day. Where prices have their tax in them, so have the receipt's discounts, but not those of the bill.
 */
const GIVEN = `, given AS (
  SELECT u.promotion_id, o.id AS order_id, SUM(u.discount_net) AS amount
  FROM sold o CROSS JOIN promotion_uses u ON u.order_id = o.id GROUP BY 1, 2
  UNION ALL
  SELECT p.value ->> 'promotion_id', o.id, ROUND(1.0 * (p.value ->> 'amount_gross_minor') * o.discount_total / (
    COALESCE(o.promo_totals ->> '$.manual_discount_minor', 0)
      + (SELECT SUM(value ->> 'amount_gross_minor') FROM json_each(o.promo_totals, '$.promotions'))))
  FROM sold o CROSS JOIN json_each(o.promo_totals, '$.promotions') p WHERE o.status = 'voided'
)`;

/** By which offers the discounts of the sales report came about; what is left was taken off by hand. */
export function discountReport(db: Db, span: SalesSpan): DiscountReport {
  const offers = selectSold<Given>(
    db,
    span,
    `${GIVEN} SELECT promotion_id, COUNT(*) AS count, SUM(amount) AS given_minor
    FROM given GROUP BY promotion_id HAVING SUM(amount) <> 0`,
  );
  const [sums] = selectSold<DiscountReport['totals'] & { by_hand: number; by_hand_minor: number }>(
    db,
    span,
    `${GIVEN} SELECT COALESCE(SUM(discount_total <> 0), 0) AS count, COALESCE(SUM(discount_total), 0) AS given_minor,
      COALESCE(SUM(subtotal), 0) AS goods_minor, COALESCE(SUM(by_hand <> 0), 0) AS by_hand,
      COALESCE(SUM(by_hand), 0) AS by_hand_minor, COALESCE(SUM(is_reversed), 0) AS reversed_count
    FROM (
      SELECT o.discount_total, o.subtotal, o.id IN (SELECT order_id FROM given) AND NOT EXISTS (
        SELECT 1 FROM promotion_uses u WHERE u.order_id = o.id AND u.given_back_at IS NULL) AS is_reversed, CASE WHEN o.discount_total = 0 THEN 0 ELSE o.discount_total
        - COALESCE((SELECT SUM(amount) FROM given WHERE given.order_id = o.id), 0) END AS by_hand
      FROM sold o
    )`,
  );
  const { by_hand, by_hand_minor, ...totals } = sums!;
  const rows: DiscountRow[] = offers.map((row) => {
    const offer = db.find(promotions, row.promotion_id);
    return { ...row, ...(offer && { name_localized: promoNames(offer) }) };
  });
  if (by_hand_minor !== 0) rows.push({ promotion_id: null, count: by_hand, given_minor: by_hand_minor });
  return { rows: rows.sort((a, b) => b.given_minor - a.given_minor), totals };
}
