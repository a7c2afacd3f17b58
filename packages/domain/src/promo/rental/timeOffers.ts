import { enginePromotion, type StoredPromotion } from '../bill/storedPromotion.ts';
import type { StoredRentalTarget } from '../draft/rentalTargets.ts';
import { gate } from '../engine/gate.ts';
import { percentBpOf } from '../engine/percentBpOf.ts';
import { readBill } from '../engine/readBill.ts';
import { wholeNumber } from '../engine/storedFields.ts';
import type { PromoEngineContext, PromoReasonCode } from '../engine/types.ts';
import type { PlayPayTerms } from './rentalPlayPayFree.ts';
import type { RentalPromoRule } from './rentalPromoDiscountLines.ts';

/** Free minutes have no worth before the time is played, so they stand as what was promised. */
export interface TimeOfferRule extends RentalPromoRule {
  terms?: PlayPayTerms;
  /** Its amount and limit are of prices as guests read them, with the tax in them where prices hold it. */
  ofPrice?: boolean;
}

export interface TimeOffer extends StoredPromotion {
  targets?: readonly StoredRentalTarget[];
}

/** Null for what no played time can be reckoned by. */
export function timeOfferRule({ kind, value }: Pick<TimeOffer, 'kind' | 'value'>): TimeOfferRule | null {
  const maxOff = wholeNumber(value['max_off_minor']);
  const limited = maxOff > 0 && { maxOff };
  if (kind === 'percent_off') {
    const percentBp = percentBpOf(value);
    return percentBp > 0 ? { kind, percentBp, ...limited } : null;
  }
  if (kind === 'fixed_off') {
    const amount = wholeNumber(value['amount_minor']);
    return amount > 0 ? { kind, amount } : null;
  }
  if (kind !== 'play_pay') return null;
  const [playMin, payMin] = [wholeNumber(value['play_minutes']), wholeNumber(value['pay_minutes'])];
  if (playMin < 15 || payMin < 0 || payMin >= playMin) return null;
  return { kind, terms: { playMin, payMin, repeat: value['repeat'] === true }, ...limited };
}

export interface PlayedUnit {
  tableId: string;
  kelasId: string;
  categoryId: string;
}

/** Older offers without targets are for every unit. */
export const isForUnit = (
  { targets = [] }: Pick<TimeOffer, 'targets'>,
  { tableId, kelasId, categoryId }: PlayedUnit,
): boolean =>
  targets.length === 0 ||
  targets.some(
    ({ kind, id }) =>
      kind === 'all' ||
      (kind === 'category' && id === categoryId) ||
      (kind === 'kelas' && id === kelasId) ||
      (kind === 'unit' && id === tableId),
  );

/** Why guests who began to play at `startedAt` can't have it; null when they can. */
export function timeOfferReason(
  offer: TimeOffer,
  {
    startedAt,
    ctx,
    couponSatisfied,
  }: { startedAt: string; ctx: PromoEngineContext; couponSatisfied?: boolean },
): PromoReasonCode | null {
  if (offer.scope !== 'rental_time') return 'scope_unsupported';
  const time = {
    id: 'time',
    itemId: '',
    variantId: '',
    categoryId: '',
    qty: 1,
    weighed: false,
    fixed: false,
    unitGross: 1,
    listUnitGross: 1,
    lineGross: 1,
    lineNet: 1,
    orderedAt: startedAt,
  };
  const open = gate(
    { ...enginePromotion(offer, couponSatisfied), scope: 'order' },
    readBill({ lines: [time], ctx }),
  );
  return typeof open === 'string' ? open : null;
}
