import type { MoneyMinor } from '../../money/amounts.ts';

/** The rule of a promotion as it is stored; each kind has its own fields. */
export type PromotionValue = Readonly<Record<string, unknown>>;

/** A promotion of the business as the engine reads it. Times are RFC 3339 texts. */
export interface EnginePromotion {
  id: string;
  kind: string;
  scope: string;
  value: PromotionValue | null;
  conditions: unknown;
  validFrom: string | null;
  validTo: string | null;
  requiresMember: boolean;
  requiresCoupon: boolean;
  couponSatisfied: boolean;
  /** It may be used only so many times, which only the server can count. */
  hasCap: boolean;
  capExhausted: '' | 'total' | 'per_customer';
  createdAt: string;
  isExclusive: boolean;
  archived: boolean;
}

export interface PromoEngineLine {
  id: string;
  /** Empty for an open item and for rental time. */
  itemId: string;
  variantId: string;
  categoryId: string;
  qty: number;
  weighed: boolean;
  /** No promotion touches the line, and it counts toward no minimum. */
  fixed: boolean;
  /** After the line's own discount. */
  unitGross: MoneyMinor;
  listUnitGross: MoneyMinor;
  /** After the line's own discount, with the tax that the price includes. */
  lineGross: MoneyMinor;
  lineNet: MoneyMinor;
  /** Only where the price includes tax. */
  taxBp?: number;
  orderedAt: string;
}

export interface PromoEngineContext {
  at: string;
  utcOffsetMin: number;
  /** The business day ends this many minutes after midnight. */
  dayCutoffMin?: number;
  online: boolean;
  isMember: boolean;
  outletId: string;
  /** Null while none is chosen. */
  paymentMethod: string | null;
  orderType: string;
}

export interface PromoEngineInput {
  lines?: readonly PromoEngineLine[];
  promotions?: readonly EnginePromotion[];
  /** In the order in which the cashier chose them. */
  selectedIds?: readonly string[];
  ctx: PromoEngineContext;
  /** Takes the selection as it is: no conditions, no rule against combining. */
  force?: boolean;
}

/** What one promotion takes off one line. */
export interface PromoUnit {
  lineId: string;
  promotionId: string;
  units: number;
  /** The part of `discountGross` without tax. */
  discountNet: MoneyMinor;
  discountGross: MoneyMinor;
  /** The units are given away whole. */
  free: boolean;
}

export type PromoReasonCode =
  | 'archived'
  | 'scope_unsupported'
  | 'needs_online'
  | 'not_yet_active'
  | 'expired'
  | 'condition_day_of_week'
  | 'condition_hour_window'
  | 'coupon_required'
  | 'member_only'
  | 'condition_outlet'
  | 'condition_payment_method'
  | 'condition_order_type'
  | 'cap_total_exhausted'
  | 'cap_per_customer_exhausted'
  | 'nothing_to_discount'
  | 'min_subtotal_not_met'
  | 'bxgy_threshold_not_met'
  | 'bundle_not_completed'
  | 'stack_replaced'
  | 'below_min_after_items'
  | 'exclusive_alone_better'
  | 'exclusive_rest_better';

export interface PromoEngineResult {
  applied: { promotionId: string; amountNet: MoneyMinor; amountGross: MoneyMinor }[];
  units: PromoUnit[];
  totalNet: MoneyMinor;
  totalGross: MoneyMinor;
  /** Why the other promotions give nothing. */
  reasons: { promotionId: string; code: PromoReasonCode }[];
}
