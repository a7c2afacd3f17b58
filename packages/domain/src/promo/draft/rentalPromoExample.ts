/*
 * Prices one sample rental session for a promotion draft, so that its discount, tax and sum to pay
 * can be shown. The draft becomes a promotion value, which goes either through the play-and-pay
 * path or through the discount lines; both return the same partial result, and the exported
 * function adds the tax rate and the total. The result is null when the kind is not a rental one,
 * no value can be built or the hourly price is not above 0.
 */
import type { MoneyMinor } from '../../money/amounts.ts';
import { applyPercentBp } from '../../money/percent.ts';
import { RentalPriceError } from '../../rental/types.ts';
import { percentBpOf } from '../engine/percentBpOf.ts';
import { wholeNumber } from '../engine/storedFields.ts';
import type { PromotionValue } from '../engine/types.ts';
import { rentalPlayPayFree } from '../rental/rentalPlayPayFree.ts';
import { rentalPromoDiscountLines } from '../rental/rentalPromoDiscountLines.ts';
import { buildValue } from './buildValue.ts';
import { PROMO_RENTAL_KINDS, type PromoDraft } from './promoDraft.ts';
import type { RentalPromoSample } from './rentalTargets.ts';

/** How long the example of a percentage or an amount is played. */
const EXAMPLE_HOURS = 2;

export interface RentalPromoExample {
  hours: number;
  base: MoneyMinor;
  off: MoneyMinor;
  phBp: number;
  /** The entertainment tax after the discount. */
  ph: MoneyMinor;
  pay: MoneyMinor;
}

/** One session worked out with the draft's discount; null while there is nothing to work out. */
export function rentalPromoExample(
  draft: PromoDraft,
  sample: Pick<RentalPromoSample, 'pricePerHour' | 'phBp'>,
): RentalPromoExample | null {
  const value = PROMO_RENTAL_KINDS.includes(draft.kind) ? buildValue(draft) : null;
  const perHour = wholeNumber(sample.pricePerHour);
  const phBp = Math.max(0, wholeNumber(sample.phBp));
  if (!value || perHour <= 0) return null;
  const worked =
    draft.kind === 'play_pay'
      ? playPayExample(value, perHour, phBp)
      : discountExample(draft.kind, value, perHour, phBp);
  // A null from the worked part passes straight through. Otherwise, with 80,000 before discount,
  // 20,000 off and 6,000 tax, the sum to pay is 66,000.
  return worked && { ...worked, phBp, pay: worked.base - worked.off + worked.ph };
}

type Worked = Omit<RentalPromoExample, 'phBp' | 'pay'> | null;

function playPayExample(value: PromotionValue, perHour: MoneyMinor, phBp: number): Worked {
  const minutes = wholeNumber(value['play_minutes']);
  // The session lasts exactly the minutes to be played and the terms do not repeat, so the example
  // shows the deal granted once.
  const session = [{ kind: 'paid' as const, ratePerHour: perHour, billedMinutes: minutes }];
  const terms = { playMin: minutes, payMin: wholeNumber(value['pay_minutes']), repeat: false };
  const limit = wholeNumber(value['max_off_minor']);
  const { free } = rentalPlayPayFree(session, terms);
  const base = Math.ceil((perHour * minutes) / 60);
  // A limit of 0 means no limit. With 40,000 free and a limit of 10,000, only 10,000 comes off;
  // the base bounds it in either case.
  const off = Math.min(base, limit > 0 ? Math.min(free, limit) : free);
  return { hours: minutes / 60, base, off, ph: applyPercentBp(base - off, phBp) };
}

function discountExample(kind: string, value: PromotionValue, perHour: MoneyMinor, phBp: number): Worked {
  const base = perHour * EXAMPLE_HOURS;
  const tax = applyPercentBp(base, phBp);
  const line = { kind: 'open' as const, bp: phBp, subtotal: base, tax, inclusive: false };
  const rule = {
    kind,
    percentBp: percentBpOf(value),
    amount: wholeNumber(value['amount_minor']),
    maxOff: wholeNumber(value['max_off_minor']),
  };
  try {
    const { amount, lines } = rentalPromoDiscountLines([line], rule);
    // Starts from the tax on the full price and adds the change on each line: 8,000 and a change
    // of -2,000 give 6,000.
    const ph = lines.reduce((sum, { taxDelta }) => sum + taxDelta, tax);
    return { hours: EXAMPLE_HOURS, base, off: amount, ph };
  } catch (error) {
    // A price that cannot be worked out means there is no example; any other error is passed on to
    // the caller.
    if (error instanceof RentalPriceError) return null;
    throw error;
  }
}
