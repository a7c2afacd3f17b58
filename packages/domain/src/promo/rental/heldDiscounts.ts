import type { RentalTimeLine } from '../../rental/bill/timeLines.ts';
import type { RentalRecordEvent } from '../../rental/session/sessionRecord.ts';
import { RentalPriceError } from '../../rental/types.ts';
import type { RentalDiscountLine } from './rentalDiscountLines.ts';
import { type RentalPromoRule, rentalPromoDiscountLines } from './rentalPromoDiscountLines.ts';

/** A discount on played time. It stands with the session, and becomes money whenever its time is billed. */
export interface HeldRentalDiscount {
  /** The event that gave it. */
  ref: string;
  rule: RentalPromoRule;
  reason: string;
  presetId?: string;
  promoId?: string;
  approvedBy?: string;
}

/** How a discount is written: whole percent with or without a limit, or an amount. */
export const discountRule = (kind: string, value: number, maxOff = 0): RentalPromoRule =>
  kind === 'percent'
    ? { kind: 'percent_off', percentBp: value * 100, ...(maxOff > 0 && { maxOff }) }
    : { kind: 'fixed_off', amount: value };

/** What was given and not taken away again, in its order. */
export function heldRentalDiscounts(events: readonly RentalRecordEvent[] = []): HeldRentalDiscount[] {
  let held: HeldRentalDiscount[] = [];
  for (const { type, clientEventId, payload = {} } of events) {
    const told = payload as Record<string, unknown>;
    const text = (name: string) => (typeof told[name] === 'string' ? (told[name] as string) : undefined);
    if (type === 'discount_cleared') {
      const ref = text('ref');
      held = ref ? held.filter((discount) => discount.ref !== ref) : [];
    }
    if (type !== 'discount_held') continue;
    const { kind, value, max_off } = told;
    held.push({
      ref: clientEventId ?? '',
      rule: discountRule(String(kind), Number(value) || 0, Number(max_off) || 0),
      reason: text('reason') ?? '',
      presetId: text('preset_id'),
      promoId: text('promo_id'),
      approvedBy: text('approved_by_user_id'),
    });
  }
  return held;
}

/** What each takes off the time, the later ones of what the earlier have left. */
export function heldDiscountLines(
  time: readonly RentalTimeLine[],
  held: readonly HeldRentalDiscount[],
): (RentalDiscountLine & { discount: HeldRentalDiscount })[] {
  const standing = [...time];
  return held.flatMap((discount) => {
    const lines = linesOf(standing, discount.rule);
    standing.push(
      ...lines.map(({ bp, baseDelta, serviceDelta, taxDelta, inclusive }) => ({
        kind: 'open' as const,
        bp,
        subtotal: baseDelta,
        service: serviceDelta,
        tax: taxDelta,
        inclusive,
      })),
    );
    return lines.map((line) => ({ ...line, discount }));
  });
}

/** Where no time is left to pay, there is nothing to take off. */
function linesOf(time: readonly RentalTimeLine[], rule: RentalPromoRule): RentalDiscountLine[] {
  try {
    return rentalPromoDiscountLines(time, rule).lines;
  } catch (error) {
    if (error instanceof RentalPriceError) return [];
    throw error;
  }
}
