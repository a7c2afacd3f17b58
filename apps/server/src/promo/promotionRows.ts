import { Amount, Id, IdOf, Nullable, Time } from '@meradin/wire/fields';
import type { Promotion } from '@meradin/wire/promo/promotions';
import Type from 'typebox';
import type { Db } from '../core/store/store.ts';
import { type RowOf, table } from '../core/store/table.ts';
import { Kept, type KeptPromotion } from './keptPromotion.ts';

export const promotions = table(
  'promotions',
  Type.Object({
    ...Kept.properties,
    /** As it was before its last change: guests who have heard a total get it. */
    former: Type.Optional(Kept),
    changed_at: Nullable(Time),
  }),
  {
    steps: {
      'codes that no offer asks for are free': `UPDATE promotions
        SET coupon_code = NULL, coupon_salt = NULL, coupon_hash = NULL WHERE requires_coupon_code = 0`,
    },
  },
);
export type PromotionRow = RowOf<typeof promotions>;

/** What a promotion took off a line of a paid bill. */
export const promotionUses = table(
  'promotion_uses',
  Type.Object({
    id: Id,
    promotion_id: IdOf('promotions'),
    order_id: IdOf('orders'),
    order_item_id: IdOf('order_items'),
    customer_id: Nullable(IdOf('customers')),
    units: Type.Number(),
    /** The units were given away whole. */
    free: Type.Boolean(),
    discount_net: Amount,
    discount_gross: Amount,
    created_at: Time,
    /** The bill was refunded whole: receipts still name the offer, limits no longer count it. */
    given_back_at: Nullable(Time),
  }),
  { indexes: [['promotion_id', 'customer_id'], ['order_id']] },
);

/** On how many bills each promotion was given. */
export function countUses(db: Db): (promotionId: string) => number {
  const counted = db.select<{ id: string; uses: number }>(
    `SELECT promotion_id AS id, COUNT(DISTINCT order_id) AS uses FROM promotion_uses
    WHERE given_back_at IS NULL GROUP BY promotion_id`,
  );
  const uses = new Map(counted.map((row) => [row.id, row.uses]));
  return (id) => uses.get(id) ?? 0;
}

/** What each promotion has taken off bills in all. */
export function sumUses(db: Db): (promotionId: string) => number {
  const sums = db.select<{ id: string; given: number }>(
    `SELECT promotion_id AS id, SUM(discount_gross) AS given FROM promotion_uses
    WHERE given_back_at IS NULL GROUP BY promotion_id`,
  );
  const given = new Map(sums.map((row) => [row.id, row.given]));
  return (id) => given.get(id) ?? 0;
}

/** Each with how often it was given, for those who manage them. */
export function promotionViews(db: Db): (kept: KeptPromotion) => Promotion {
  const total = countUses(db);
  return (kept) => ({
    ...kept,
    use_count: total(kept.id),
    cap_exhausted: exhaustedCap(kept, total, () => 0),
  });
}

/**
 * For a bill: whether it was given as often as it may be, where a customer is known also to them. Of an offer without a
 * limit nobody counts how many thousand times it was given.
 */
export function limitedPromotions(
  db: Db,
  customerId?: string | null,
  /** Whose bills it was promised to that nobody has paid yet, one for each. */
  promised: (promotionId: string) => readonly (string | null)[] = () => [],
): (kept: KeptPromotion) => Promotion {
  const usesOf = (promotion: string, customer?: string) =>
    db.select<{ uses: number }>(
      `SELECT COUNT(DISTINCT order_id) AS uses FROM promotion_uses
      WHERE promotion_id = :promotion AND given_back_at IS NULL ${customer ? 'AND customer_id = :customer' : ''}`,
      { promotion, ...(customer && { customer }) },
    )[0]!.uses + promised(promotion).filter((whose) => !customer || whose === customer).length;
  const own = (id: string) => (customerId ? usesOf(id, customerId) : 0);
  return (kept) => ({ ...kept, use_count: 0, cap_exhausted: exhaustedCap(kept, usesOf, own) });
}

type Uses = (promotionId: string) => number;

function exhaustedCap(
  { id, usage_limit_total: most, usage_limit_per_customer: mostEach }: KeptPromotion,
  total: Uses,
  own: Uses,
): Promotion['cap_exhausted'] {
  if (most && total(id) >= most) return 'total';
  return mostEach && own(id) >= mostEach ? 'per_customer' : '';
}

/** What a bill was promised holds for it, however often it has been given since. Its code stays unsaid. */
export function promisedView({ coupon_code, ...promotion }: KeptPromotion) {
  const definition: Promotion = { ...promotion, use_count: 0, cap_exhausted: '' };
  return { promotion_id: promotion.id, ...(coupon_code !== undefined && { coupon: true }), definition };
}

/** The promotion itself, without what only the table needs. */
export function keptOf({ former: _former, changed_at: _changed, ...kept }: PromotionRow): KeptPromotion {
  return kept;
}
