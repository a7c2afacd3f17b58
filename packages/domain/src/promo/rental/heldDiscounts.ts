import type { MoneyMinor } from '../../money/amounts.ts';
import { extractInclusiveTax } from '../../money/percent.ts';
import type { RentalTimeLine } from '../../rental/bill/timeLines.ts';
import type { RentalRecordEvent } from '../../rental/session/sessionRecord.ts';
import { RentalPriceError, type RentalSegment } from '../../rental/types.ts';
import { recordOf } from '../engine/storedFields.ts';
import type { RentalDiscountLine } from './rentalDiscountLines.ts';
import { rentalPlayPayFree } from './rentalPlayPayFree.ts';
import { type RentalPromoRule, rentalPromoDiscountLines } from './rentalPromoDiscountLines.ts';
import type { TimeOfferRule } from './timeOffers.ts';

/** A discount on played time. It stands with the session, and becomes money whenever its time is billed. */
export interface HeldRentalDiscount {
  /** The event that gave it. */
  ref: string;
  rule: TimeOfferRule;
  reason: string;
  presetId?: string;
  promoId?: string;
  approvedBy?: string;
  /** Stands while a member plays. */
  isForMembers?: boolean;
}

/** How a discount is written: percent with or without a limit, or an amount. */
export const discountRule = (kind: string, value: number, maxOff = 0): RentalPromoRule =>
  kind === 'percent'
    ? { kind: 'percent_off', percentBp: Math.round(value * 100), ...(maxOff > 0 && { maxOff }) }
    : { kind: 'fixed_off', amount: value };

/** On bills, where an offer has no name of its own. */
export const RENTAL_DISCOUNT_LINE_NAME = 'Diskon sewa';

/**
 * What was given and not taken away again, in its order. An offer that whoever plays now can't have is there again with
 * the next one who can: it was only for members, or they have had it as often as one customer may. A till that the
 * server hadn't told of that by `heardUntil` told them a price with it.
 */
export function foldRentalDiscounts(
  events: readonly RentalRecordEvent[] = [],
  heardUntil = Number.POSITIVE_INFINITY,
): HeldRentalDiscount[] {
  let held: HeldRentalDiscount[] = [];
  let hasMember = true;
  let isUsedUp = false;
  for (const { type, clientEventId, payload = {} } of events) {
    const told = payload as Record<string, unknown>;
    const text = (name: string) => (typeof told[name] === 'string' ? (told[name] as string) : undefined);
    if (type === 'discount_cleared') {
      const ref = text('ref');
      held = ref ? held.filter((discount) => discount.ref !== ref) : [];
    }
    if (type === 'member_changed') {
      hasMember = text('customer_id') !== undefined;
      const { offer_used_up, said_at } = told as { offer_used_up?: boolean; said_at?: number };
      if (offer_used_up !== undefined && said_at! < heardUntil) isUsedUp = offer_used_up;
    }
    if (type !== 'discount_held') continue;
    const { kind, value, max_off, promo_rule } = told;
    const promoId = text('promo_id');
    const isForMembers = promoId !== undefined && told['for_members'] === true;
    // Nobody else is given it.
    if (isForMembers) hasMember = true;
    // Of two offers the later one counts; what people give by hand stands beside it.
    if (promoId) {
      held = held.filter((discount) => !discount.promoId);
      isUsedUp = false;
    }
    const rule =
      (promoId && (recordOf(promo_rule) as TimeOfferRule | null)) ||
      discountRule(String(kind), Number(value) || 0, Number(max_off) || 0);
    held.push({
      ref: clientEventId ?? '',
      // What tills gave before they said so stays as their guests were told it.
      rule: told['of_price'] === true ? { ...rule, ofPrice: true } : rule,
      reason: text('reason') ?? '',
      presetId: text('preset_id'),
      promoId,
      approvedBy: text('approved_by_user_id'),
      isForMembers,
    });
  }
  return held.filter(({ promoId, isForMembers }) => !(promoId && isUsedUp) && (hasMember || !isForMembers));
}

/** What each takes off the time, the later ones of what the earlier have left. */
export function heldDiscountLinePlans(
  time: readonly RentalTimeLine[],
  held: readonly HeldRentalDiscount[],
  played: readonly RentalSegment[],
): (RentalDiscountLine & { discount: HeldRentalDiscount })[] {
  const standing = [...time];
  return held.flatMap((discount) => {
    const lines = linesOf(standing, discount.rule, played);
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
function linesOf(
  time: readonly RentalTimeLine[],
  offer: TimeOfferRule,
  played: readonly RentalSegment[],
): RentalDiscountLine[] {
  const { terms, ...rule } = withoutTax(time, offer);
  try {
    const amount = terms ? netOf(time, rentalPlayPayFree(played, terms).free) : rule.amount;
    return rentalPromoDiscountLines(time, { ...rule, ...(amount !== undefined && { amount }) }).lines;
  } catch (error) {
    if (error instanceof RentalPriceError) return [];
    throw error;
  }
}

/** The rule as discounts are taken: of the time without its tax. */
export function withoutTax(
  time: readonly RentalTimeLine[],
  { ofPrice, ...rule }: TimeOfferRule,
): TimeOfferRule {
  const { amount, maxOff } = rule;
  if (!ofPrice) return rule;
  return {
    ...rule,
    ...(amount !== undefined && { amount: netOf(time, amount) }),
    ...(maxOff !== undefined && { maxOff: netOf(time, maxOff) }),
  };
}

/** Prices may hold their tax. */
function netOf([first]: readonly RentalTimeLine[], price: MoneyMinor): MoneyMinor {
  return first?.inclusive && first.bp > 0 ? extractInclusiveTax(price, first.bp, 'half_up').base : price;
}
