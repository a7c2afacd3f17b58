/*
 * Turns an offer's conditions, dates, limits and code into the texts of a form and back. timesOf
 * reads a stored promotion, faultsOf names what can't be sent, and timesBody makes the fields to
 * send. timesBody reports no fault itself, so faultsOf has to be asked first. Both directions take
 * their clock from offerClock with the offer's own outlets, because a typed day is a business day
 * and not a fixed instant.
 */
import { readConditions } from '@meradin/domain/promo/engine/conditions';
import { normaliseCouponCode } from '@meradin/domain/promo/normaliseCouponCode';
import { addDays, businessDayStart, businessToday } from '@meradin/domain/schedule/businessDay';
import type { NewPromotion, Promotion } from '@meradin/wire/promo/promotions';
import { parseClock } from '../../kit/format/clock';
import { offerClock } from '../offerClock';

/** When an offer holds and how often, as it is typed. Empty texts restrict nothing. */
export interface OfferTimes {
  /** 0 is Sunday. */
  days: readonly number[];
  /** As they are typed, "800" for eight o'clock; null for the whole day. */
  hours: { from: string; until: string } | null;
  /** Days such as "2026-03-31". */
  firstDay: string;
  lastDay: string;
  /**
   * Counts as digits; nothing or zero sets no limit.
   */
  uses: string;
  usesEach: string;
  /**
   * Empty when the offer asks for no code.
   */
  code: string;
  /** The ways to pay that earn it, and the outlets that give it: of an empty list, all. */
  methods: readonly string[];
  outletIds: readonly string[];
}

/**
 * timesBody makes empty conditions, null dates and null limits of this.
 */
export const ALWAYS: OfferTimes = {
  days: [],
  hours: null,
  firstDay: '',
  lastDay: '',
  uses: '',
  usesEach: '',
  code: '',
  methods: [],
  outletIds: [],
};

/**
 * "15:00:00" becomes "1500" and "8:00" becomes "0800".
 */
const digitsOf = (time: unknown) => String(time).slice(0, 5).padStart(5, '0').replace(':', '');

export function timesOf(offer: Promotion): OfferTimes {
  const { conditions, valid_from, valid_to } = offer;
  const { day_of_week: days, hour_window } = conditions as Record<string, unknown>;
  const { start, end } = (hour_window ?? {}) as Record<string, unknown>;
  const { paymentMethods: methods, outletIds } = readConditions(conditions);
  // This has to be the clock that timesBody uses for the same outlets, or a day could come back as
  // the one beside it.
  const clock = offerClock(outletIds);
  // valid_to is the last millisecond of a business day, so it still falls on the day that was
  // typed.
  const dayOf = (time: string | null) => (time ? businessToday(Date.parse(time), clock) : '');
  return {
    days: Array.isArray(days) ? days : [],
    hours: start && end ? { from: digitsOf(start), until: digitsOf(end) } : null,
    firstDay: dayOf(valid_from),
    lastDay: dayOf(valid_to),
    uses: offer.usage_limit_total ? String(offer.usage_limit_total) : '',
    usesEach: offer.usage_limit_per_customer ? String(offer.usage_limit_per_customer) : '',
    code: offer.requires_coupon_code ? (offer.coupon_code ?? '') : '',
    methods,
    outletIds,
  };
}

/** "08:00"; null while it is no time. */
function clockText(typed: string): string | null {
  const time = parseClock(typed);
  return time && [time.h, time.m].map((part) => String(part).padStart(2, '0')).join(':');
}

export type TimesFault = 'hours' | 'lastDay';

export function faultsOf({ hours, firstDay, lastDay }: OfferTimes): ReadonlySet<TimesFault> {
  const faults = new Set<TimesFault>();
  const [from, until] = [hours?.from, hours?.until].map((typed) => clockText(typed ?? ''));
  // No hours at all are no fault. A start later than the end passes too, as such a window runs
  // over midnight.
  if (hours && (!from || !until || from === until)) faults.add('hours');
  // Days in this form sort as text. An empty first day sorts before the others, so a last day
  // alone passes.
  if (lastDay && firstDay > lastDay) faults.add('lastDay');
  return faults;
}

type TimesBody = Pick<
  NewPromotion,
  | 'conditions'
  | 'valid_from'
  | 'valid_to'
  | 'usage_limit_total'
  | 'usage_limit_per_customer'
  | 'requires_coupon_code'
  | 'coupon_code'
>;

/** What the server keeps of it. Of `before`, the conditions that aren't asked for here stay. */
export function timesBody(times: OfferTimes, before?: Promotion): TimesBody {
  const { days, hours, firstDay, lastDay, uses, usesEach } = times;
  const clock = offerClock(times.outletIds);
  // These four are taken out even where nothing replaces them, or a restriction that was cleared
  // would stay in others.
  const {
    day_of_week: _days,
    hour_window: _window,
    payment_method: _methods,
    outlet_ids: _outlets,
    ...others
  } = before?.conditions ?? {};
  // Half a window gives one null, and then the window is left out as a whole.
  const [start, end] = [hours?.from, hours?.until].map((typed) => clockText(typed ?? ''));
  // "" and "0" both give null, "2" gives 2.
  const limitOf = (text: string) => (Number(text) > 0 ? Number(text) : null);
  // Without a code, coupon_code is left out and not sent as null.
  const code = normaliseCouponCode(times.code);
  return {
    conditions: {
      ...others,
      ...(days.length > 0 && days.length < 7 && { day_of_week: [...days].sort() }),
      ...(start && end && { hour_window: { start, end } }),
      ...(times.methods.length > 0 && { payment_method: [...times.methods] }),
      ...(times.outletIds.length > 0 && { outlet_ids: [...times.outletIds] }),
    },
    valid_from: firstDay ? businessDayStart(firstDay, clock).toISOString() : null,
    // The whole of the last day.
    valid_to: lastDay
      ? new Date(businessDayStart(addDays(lastDay, 1), clock).getTime() - 1).toISOString()
      : null,
    usage_limit_total: limitOf(uses),
    usage_limit_per_customer: limitOf(usesEach),
    requires_coupon_code: code !== '',
    ...(code !== '' && { coupon_code: code }),
  };
}
