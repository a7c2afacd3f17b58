import type { MoneyMinor } from '../money/amounts.ts';

export interface StampSaleLine {
  cancelled: boolean;
  quantity: number;
  revenue_class: string;
  item_id: string;
}

export function stampCardStatus(
  stamps: number,
  required: number,
): { filled: number; ready: boolean; left: number } {
  return {
    filled: Math.min(Math.max(stamps, 0), required),
    ready: required > 0 && stamps >= required,
    left: Math.max(required - stamps, 0),
  };
}

/** What a reward leaves to pay has to be paid with the coins that there are. */
export const inWholeCoins = (value: MoneyMinor, step: MoneyMinor): MoneyMinor =>
  step > 0 ? Math.ceil(value / step) * step : value;

/** A cap of 0 is none. */
export function stampRewardValue(value: MoneyMinor, cap: MoneyMinor): MoneyMinor {
  if (value <= 0) return 0;
  return cap > 0 ? Math.min(value, cap) : value;
}

/**
 * One stamp at most, however many services the visit holds, and none for the visit that redeems the reward.
 * Without qualifying items every service counts.
 */
export function stampsForVisit(
  lines: readonly StampSaleLine[],
  qualifyingItemIds: readonly string[],
  rewardUsed: boolean,
): 0 | 1 {
  if (rewardUsed) return 0;
  const earns = lines.some(
    (line) =>
      !line.cancelled &&
      line.quantity > 0 &&
      line.revenue_class === 'service' &&
      (qualifyingItemIds.length === 0 || qualifyingItemIds.includes(line.item_id)),
  );
  return earns ? 1 : 0;
}

/** Times are ISO texts or epoch milliseconds. */
export function stampsLapsed(since: string | number | null, now: string | number, months: number): boolean {
  if (since === null || months <= 0) return false;
  const lapse = new Date(since);
  // A day that the month lacks runs over into the next one, in the customer's favour.
  lapse.setUTCMonth(lapse.getUTCMonth() + months);
  return new Date(now) >= lapse;
}

/** The rules of a card that nobody has changed. */
export const USUAL_CARD = {
  name: '',
  stamps_required: 10,
  reward_cap_minor: 50_000,
  expiry_months: 0,
  qualifying_item_ids: [],
  version: 0,
};
