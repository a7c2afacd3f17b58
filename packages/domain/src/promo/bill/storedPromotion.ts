/*
 * Turns a promotion from its stored form into the one the engine evaluates. enginePromotion copies
 * the plain fields and derives the rest: limits become flags, dates of archiving become a yes or
 * no, and conditionsOf merges the separate order types into the conditions. Payment methods go
 * through enginePaymentMethod here and again when askedOf compares tenders, so both sides must
 * keep using the same mapping.
 */
import { recordOf } from '../engine/storedFields.ts';
import type { EnginePromotion } from '../engine/types.ts';

/** A promotion as the server keeps it and the tills know it. */
export interface StoredPromotion {
  id: string;
  kind: string;
  scope: string;
  value: Readonly<Record<string, unknown>>;
  conditions: Readonly<Record<string, unknown>>;
  order_types: readonly string[];
  valid_from: string | null;
  valid_to: string | null;
  requires_member: boolean;
  requires_coupon_code: boolean;
  /**
   * Null, missing and 0 all mean that there is no limit.
   */
  usage_limit_total?: number | null;
  /**
   * A limit above 0 makes the offer one for members, even where requires_member is false.
   */
  usage_limit_per_customer?: number | null;
  cap_exhausted: '' | 'total' | 'per_customer';
  /**
   * joinPromotions keeps no other offer beside such a one, whichever of them was chosen first.
   */
  is_exclusive: boolean;
  archived_at: string | null;
  created_at: string;
}

export const hasUsageLimit = (promotion: StoredPromotion): boolean =>
  (promotion.usage_limit_total ?? 0) > 0 || (promotion.usage_limit_per_customer ?? 0) > 0;

/** Whoever may have it only so often has to say who they are. */
export const isForMembers = (
  promotion: Pick<StoredPromotion, 'requires_member' | 'usage_limit_per_customer'>,
): boolean => promotion.requires_member || (promotion.usage_limit_per_customer ?? 0) > 0;

/**
 * A coupon counts as satisfied only where the promotion requires one; couponSatisfied is otherwise
 * passed on as false.
 */
export function enginePromotion(promotion: StoredPromotion, couponSatisfied = false): EnginePromotion {
  return {
    id: promotion.id,
    kind: promotion.kind,
    scope: promotion.scope,
    value: promotion.value,
    conditions: conditionsOf(promotion),
    validFrom: promotion.valid_from,
    validTo: promotion.valid_to,
    requiresMember: isForMembers(promotion),
    requiresCoupon: promotion.requires_coupon_code,
    couponSatisfied: promotion.requires_coupon_code && couponSatisfied,
    hasCap: hasUsageLimit(promotion),
    capExhausted: promotion.cap_exhausted,
    createdAt: promotion.created_at,
    isExclusive: promotion.is_exclusive,
    archived: promotion.archived_at !== null,
  };
}

function conditionsOf({ conditions, order_types }: StoredPromotion) {
  const stored = recordOf(conditions) ?? {};
  const methods = stored['payment_method'];
  // The later spreads win: order types from their own field replace stored ones, but an empty list
  // leaves those in place. A payment_method that is no array stays as it was stored.
  return {
    ...stored,
    ...(order_types.length > 0 && { order_types }),
    ...(Array.isArray(methods) && { payment_method: methods.map(enginePaymentMethod) }),
  };
}

/** A code on the counter and one on the screen are the same to an offer. */
export const enginePaymentMethod = (method: unknown): unknown =>
  typeof method === 'string' && method.startsWith('qris') ? 'qris' : method;
