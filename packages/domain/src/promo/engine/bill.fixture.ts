import { evaluatePromotions } from './evaluatePromotions.ts';
import type {
  EnginePromotion,
  PromoEngineContext,
  PromoEngineInput,
  PromoEngineLine,
  PromoEngineResult,
} from './types.ts';

// Sensible records for tests and benches, which name only what matters to them.

/** Priced by `unitGross` and `qty` unless the case gives a line amount; the net follows the gross. */
export function aLine(fields: Partial<PromoEngineLine> = {}): PromoEngineLine {
  const unitGross = fields.unitGross ?? 10_000;
  const qty = fields.qty ?? 1;
  const lineGross = fields.lineGross ?? unitGross * qty;
  return {
    id: 'line',
    itemId: fields.id ?? 'item',
    variantId: '',
    categoryId: '',
    qty,
    weighed: false,
    fixed: false,
    unitGross,
    listUnitGross: unitGross,
    lineGross,
    lineNet: lineGross,
    orderedAt: '',
    ...fields,
  };
}

export function aPromotion(fields: Partial<EnginePromotion> = {}): EnginePromotion {
  return {
    id: 'promo',
    kind: 'percent_off',
    scope: 'order',
    value: { percent: 10 },
    conditions: null,
    validFrom: null,
    validTo: null,
    requiresMember: false,
    requiresCoupon: false,
    couponSatisfied: false,
    hasCap: false,
    capExhausted: '',
    createdAt: '2026-01-01T00:00:00Z',
    isExclusive: false,
    archived: false,
    ...fields,
  };
}

/** A Friday noon in Jakarta. */
export function aContext(fields: Partial<PromoEngineContext> = {}): PromoEngineContext {
  return {
    at: '2026-07-24T12:00:00+07:00',
    utcOffsetMin: 420,
    dayCutoffMin: 0,
    online: true,
    isMember: false,
    outletId: 'outlet',
    paymentMethod: null,
    orderType: 'dine_in',
    ...fields,
  };
}

/** All promotions are selected unless the case says otherwise. */
export function evaluate(
  lines: readonly PromoEngineLine[],
  promotions: readonly EnginePromotion[],
  rest: Partial<PromoEngineInput> = {},
): PromoEngineResult {
  const selectedIds = promotions.map((promotion) => promotion.id);
  return evaluatePromotions({ lines, promotions, selectedIds, ctx: aContext(), ...rest });
}

/** What each promotion gives or why it gives nothing, by id. */
export function answersOf({ applied, reasons }: PromoEngineResult): Record<string, number | string> {
  return Object.fromEntries([
    ...applied.map((entry) => [entry.promotionId, entry.amountGross] as const),
    ...reasons.map((entry) => [entry.promotionId, entry.code] as const),
  ]);
}
