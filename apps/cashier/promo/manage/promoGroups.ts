import { isForMembers } from '@meradin/domain/promo/bill/storedPromotion';
import { parseRfc3339Ms } from '@meradin/domain/promo/engine/parseRfc3339Ms';
import { promoLevel } from '@meradin/domain/promo/engine/promoLevel';
import type { Promotion } from '@meradin/wire/promo/promotions';

export type PromoBucket = 'running' | 'scheduled' | 'ended';

/** Where an offer stands by its dates and its switch; days and hours play no part. */
export function promoBucketOf(
  { valid_from, valid_to, archived_at }: Pick<Promotion, 'valid_from' | 'valid_to' | 'archived_at'>,
  now: number,
): PromoBucket {
  if (archived_at) return 'ended';
  const from = parseRfc3339Ms(valid_from);
  const to = parseRfc3339Ms(valid_to);
  if (from !== null && now < from) return 'scheduled';
  return to !== null && now > to ? 'ended' : 'running';
}

const plain = (text: string) => text.toLocaleLowerCase('id-ID').replace(/\s+/g, ' ').trim();

/** By any of its names or its code. */
export function promoMatchesSearch(promotion: Promotion, search: string): boolean {
  const wanted = plain(search);
  const { internal_name, name_localized, coupon_code = '' } = promotion;
  return [internal_name, ...Object.values(name_localized), coupon_code].some((text) =>
    plain(text).includes(wanted),
  );
}

/** What an owner with many offers looks for: whom they are for, and what they are about. */
export const PROMO_FACETS = ['all', 'member', 'coupon', 'items', 'bill', 'time'] as const;
export type PromoFacet = (typeof PROMO_FACETS)[number];

export function promoHasFacet(promotion: Promotion, facet: PromoFacet): boolean {
  const { requires_coupon_code, scope, kind } = promotion;
  const isTime = scope === 'rental_time';
  const isOfItems = promoLevel(kind) === 'item';
  const has: Record<PromoFacet, boolean> = {
    all: true,
    member: isForMembers(promotion),
    coupon: requires_coupon_code,
    items: !isTime && isOfItems,
    bill: !isTime && !isOfItems,
    time: isTime,
  };
  return has[facet];
}
