import { memberOn } from '@meradin/domain/outlet/serviceFeatures';
import { isForMembers } from '@meradin/domain/promo/bill/storedPromotion';
import { thresholdBase } from '@meradin/domain/promo/engine/amountOutcome';
import { readConditions } from '@meradin/domain/promo/engine/conditions';
import { decodeOrderPromoValue } from '@meradin/domain/promo/engine/orderPromoValue';
import type { PromoEngineLine, PromoReasonCode } from '@meradin/domain/promo/engine/types';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { Promotion } from '@meradin/wire/promo/promotions';
import { getTillOutlet } from '../api/outlet/useTillOutlet';
import type { Translate } from '../i18n/translate';
import { clockOfMinute } from '../kit/format/clock';
import { fmtIDR } from '../kit/format/money';

const SUNDAY_MS = Date.UTC(2026, 0, 4);
const DAY_MS = 86_400_000;

export function dayName(day: number, locale: string, weekday: 'short' | 'long' = 'short'): string {
  const date = new Date(SUNDAY_MS + day * DAY_MS);
  return new Intl.DateTimeFormat(locale, { weekday, timeZone: 'UTC' }).format(date);
}

/** "Sen–Jum" for days in a row, else each by itself; the week begins on Monday. */
function daysText(days: readonly number[], locale: string): string {
  const fromMonday = [...new Set(days)].map((day) => (day + 6) % 7).sort((a, b) => a - b);
  const names = fromMonday.map((day) => dayName((day + 1) % 7, locale));
  const isRow = names.length > 2 && fromMonday.at(-1)! - fromMonday[0]! === names.length - 1;
  return isRow ? `${names[0]}–${names.at(-1)}` : names.join(', ');
}

/** At which days and hours an offer runs; empty for one that always does. */
export function whenText({ conditions }: Pick<Promotion, 'conditions'>, locale: string): string {
  const { days, window } = readConditions(conditions);
  return [
    days.length > 0 && days.length < 7 && daysText(days, locale),
    window && `${clockOfMinute(window.start, locale)}–${clockOfMinute(window.end, locale)}`,
  ]
    .filter(Boolean)
    .join(', ');
}

/** The same, saying that it goes on week after week where no last day was chosen. */
export function runsText(
  offer: Pick<Promotion, 'conditions' | 'valid_to'>,
  t: Translate,
  locale: string,
): string {
  const when = whenText(offer, locale);
  const { days } = readConditions(offer.conditions);
  const isWeekly = days.length > 0 && days.length < 7 && !offer.valid_to;
  return isWeekly ? t('promo.sum.everyTpl', { when }) : when;
}

/** At which outlets an offer holds; empty for a business with one. */
export function whereText(ids: readonly string[], outlets: readonly Outlet[], t: Translate): string {
  if (outlets.length < 2) return '';
  if (ids.length === 0) return t('reports.outlet.all');
  return outlets.flatMap(({ id, name }) => (ids.includes(id) ? name : [])).join(', ');
}

/** What a guest has to know about an offer beside its name. */
export function promoSummary(promotion: Promotion, t: Translate, locale: string): string {
  const { kind, value } = promotion;
  const { min_subtotal = 0, max_off_minor = 0 } = decodeOrderPromoValue(kind, value) ?? {};
  const { paymentMethods } = readConditions(promotion.conditions);
  return [
    min_subtotal > 0 && t('promo.sum.fromTpl', { amount: fmtIDR(min_subtotal) }),
    max_off_minor > 0 && t('promo.sum.mostTpl', { amount: fmtIDR(max_off_minor) }),
    runsText(promotion, t, locale),
    // Where time is sold as a membership, the word means something else.
    isForMembers(promotion) && t(memberOn(getTillOutlet()) ? 'promo.sum.registered' : 'promo.sum.member'),
    promotion.is_exclusive && t('promo.sum.alone'),
    paymentMethods.length > 0 &&
      t('promo.sum.methodTpl', { method: paymentMethods.map((one) => conditionMethod(one, t)).join(', ') }),
  ]
    .filter(Boolean)
    .join(' · ');
}

/** Why an offer gives nothing now, as a cashier would tell the guest. */
export function promoReasonText(
  { promotion, reason }: { promotion: Promotion; reason: PromoReasonCode },
  lines: readonly PromoEngineLine[],
  t: Translate,
  locale: string,
): string {
  const { min_subtotal: min = 0 } = decodeOrderPromoValue(promotion.kind, promotion.value) ?? {};
  if (reason === 'min_subtotal_not_met' && min > 0) {
    const short = Math.max(0, min - thresholdBase(lines.filter(({ fixed }) => !fixed)));
    return t('promo.reasonDetail.minSpendTpl', { short: fmtIDR(short) });
  }
  if (reason === 'condition_day_of_week' || reason === 'condition_hour_window') {
    const { days, window } = readConditions(promotion.conditions);
    const isOneDay = days.length === 1 && !window;
    const when = isOneDay ? dayName(days[0]!, locale, 'long') : whenText(promotion, locale);
    return when ? t('promo.reasonDetail.onlyTpl', { when }) : t(`promo.reason.${reason}`);
  }
  return t(`promo.reason.${reason}`);
}

/** An offer for QRIS holds for the sticker as it does for the code of a payment. */
export const conditionMethod = (method: string, t: Translate): string => t(`paymentMethod.${method}`);
