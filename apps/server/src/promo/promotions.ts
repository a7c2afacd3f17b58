/*
 * Lists, creates and changes the promotions of a business. Both writes first refuse a rule that
 * can't be worked out and outlets that aren't the user's, then settle the coupon code and store
 * the row. All three routes answer through viewFor, which fits counts and codes to the caller's
 * rights. A change also keeps the offer as it was before, for bills whose total was already told.
 */
import { pbkdf2Sync } from 'node:crypto';
import { parseBundlePriceRule } from '@meradin/domain/promo/engine/bundlePrice';
import { parseBxgyRule } from '@meradin/domain/promo/engine/bxgy';
import { readConditions } from '@meradin/domain/promo/engine/conditions';
import { computeOrderPromoValueDiscount } from '@meradin/domain/promo/engine/orderPromoValue';
import { COUPON_HASH_ITERATIONS, normaliseCouponCode } from '@meradin/domain/promo/normaliseCouponCode';
import { timeOfferRule } from '@meradin/domain/promo/rental/timeOffers';
import {
  NewPromotion,
  Promotion,
  PromotionChange,
  PromotionList,
  PromotionQuery,
} from '@meradin/wire/promo/promotions';
import type { BusinessCall } from '../core/call.ts';
import { refuseElsewhere } from '../core/ownOutlets.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import {
  keptOf,
  limitedPromotions,
  type PromotionRow,
  promotions,
  promotionViews,
  sumUses,
} from './promotionRows.ts';

const write = {
  who: { can: 'promotion.manage' },
  answer: Promotion,
  tells: 'catalog_changed',
} as const;

export const promotionRoutes = resource('promotions', (route) => {
  route.get(
    '/v1/promotions',
    { who: { everybody: 'Tills work them out.' }, query: PromotionQuery, answer: PromotionList },
    (call) => {
      // The view is made once for the whole list, so a manager's totals take one query each and
      // not one per promotion.
      const view = viewFor(call, call.query.customer_id);
      return { promotions: call.db.list(promotions).map(view) };
    },
  );

  route.post('/v1/promotions', { ...write, body: NewPromotion }, (call) => {
    const { db, body, tenantId } = call;
    const { client_event_id: _, ...promotion } = body;
    refuseUnreadable({ scope: 'order', ...promotion });
    refuseElsewhere(call.user, readConditions(promotion.conditions).outletIds);
    if (promotion.requires_coupon_code && !promotion.coupon_code) refuse(422, 'promotion_value_invalid');
    // The defaults stand first so that the body can replace them, and the coupon fields last so
    // that the normalised code replaces the typed one.
    const made = db.insert(promotions, {
      scope: 'order',
      conditions: {},
      order_types: [],
      priority: 0,
      is_exclusive: false,
      requires_member: false,
      requires_coupon_code: false,
      ...promotion,
      ...couponOf(db, tenantId, promotion.coupon_code),
    });
    return viewFor(call)(made);
  });

  route.patch('/v1/promotions/:promotion_id', { ...write, body: PromotionChange }, (call) => {
    const { db, body, params, now, tenantId } = call;
    const before = db.get(promotions, params.promotion_id);
    const { client_event_id: _, archived, ...change } = body;
    refuseUnreadable({ ...before, ...change });
    // The outlets before and after the change are both checked, so nobody can move an offer from
    // outlets that aren't theirs, nor to them.
    for (const { conditions } of [before, { ...before, ...change }]) {
      refuseElsewhere(call.user, readConditions(conditions).outletIds);
    }
    const { requires_coupon_code } = { ...before, ...change };
    // An archived offer doesn't hold its code, and another may have taken it since. Bringing the
    // offer back therefore checks its old code again.
    const code = change.coupon_code ?? (archived === false ? before.coupon_code : undefined);
    // Only one earlier state is kept, and the next change replaces it. Archiving twice leaves the
    // first archived_at as it was.
    const changed = db.update(promotions, before.id, {
      ...change,
      // Another offer may have the code that this one asks for no more.
      ...(requires_coupon_code ? couponOf(db, tenantId, code, before.id) : NO_COUPON),
      ...(archived !== undefined && { archived_at: archived ? (before.archived_at ?? now) : null }),
      former: keptOf(before),
      changed_at: now,
    });
    return viewFor(call)(changed);
  });
});

const NO_COUPON = { coupon_code: null, coupon_salt: null, coupon_hash: null };

/** Codes are the guests' to bring: whoever only gives offers reads none. */
function viewFor({ db, can }: BusinessCall, customerId?: string): (row: PromotionRow) => Promotion {
  const managesThem = can('promotion.manage');
  // Tills ask at each change of the menu, and need to know only what is used up.
  const view = managesThem && !customerId ? promotionViews(db) : limitedPromotions(db, customerId);
  const givenBy = managesThem && !customerId ? sumUses(db) : undefined;
  return (row) => {
    // The code is taken out for everybody and put back only for those who manage promotions.
    const { coupon_code, ...promotion } = view(keptOf(row));
    return {
      ...promotion,
      ...(givenBy && { given_minor: givenBy(row.id) }),
      ...(managesThem && coupon_code !== undefined && { coupon_code }),
    };
  };
}

/** What no till could work out. */
function refuseUnreadable({ kind, value, scope }: Pick<PromotionRow, 'kind' | 'value' | 'scope'>): void {
  // Offers without a parser of their own are tried on an amount of 1e12: a percentage of 0 takes
  // nothing off and is refused.
  const isReadable =
    scope === 'rental_time'
      ? timeOfferRule({ kind, value }) !== null
      : kind === 'bxgy'
        ? parseBxgyRule(value) !== null
        : kind === 'bundle_price'
          ? parseBundlePriceRule(value) !== null
          : computeOrderPromoValueDiscount(kind, value, 1e12) > 0;
  if (!isReadable) refuse(422, 'promotion_value_invalid');
}

/** All codes of a business have the same salt, so that a till derives one key for what was typed. */
export function couponOf(db: Db, tenantId: string, code: string | undefined, own?: string) {
  // Without a code nothing is spread into the row, so an update leaves the stored code, salt and
  // hash alone.
  if (code === undefined) return {};
  const coupon_code = normaliseCouponCode(code);
  // The offer itself doesn't count as a rival, or saving it with its own code would be refused.
  const isTaken = db
    .list(promotions, { coupon_code, archived_at: null })
    .some((promotion) => promotion.id !== own);
  if (isTaken) refuse(422, 'promotion_code_taken');
  const hash = pbkdf2Sync(coupon_code, tenantId, COUPON_HASH_ITERATIONS, 32, 'sha256').toString('hex');
  return { coupon_code, coupon_salt: tenantId, coupon_hash: hash };
}
