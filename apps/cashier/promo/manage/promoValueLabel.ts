import { parseBundlePriceRule } from '@meradin/domain/promo/engine/bundlePrice';
import { parseBxgyRule } from '@meradin/domain/promo/engine/bxgy';
import { percentBpOf } from '@meradin/domain/promo/engine/percentBpOf';
import { timeOfferRule } from '@meradin/domain/promo/rental/timeOffers';
import type { Promotion } from '@meradin/wire/promo/promotions';
import type { Translate } from '../../i18n/translate';
import { fmtIDR } from '../../kit/format/money';
import { percentDigits, percentOfBp } from '../../kit/format/percent';
import { minutesText } from '../editor/minutesText';

/** What an offer gives, for names that don't say it. */
export function promoValueLabel({ kind, value }: Pick<Promotion, 'kind' | 'value'>, t: Translate): string {
  if (kind === 'play_pay') {
    const terms = timeOfferRule({ kind, value })?.terms;
    return terms
      ? t('promoManage.playPayTpl', {
          play: minutesText(t, terms.playMin),
          pay: minutesText(t, terms.payMin),
        })
      : '';
  }
  if (kind === 'bundle_price') return fmtIDR(parseBundlePriceRule(value)?.bundledPrice ?? 0);
  if (kind === 'bxgy') {
    const { buyQty: buy = 0, getQty: get = 0, getDiscountBp: bp = 0 } = parseBxgyRule(value) ?? {};
    const key = bp < 10_000 ? 'bxgyOff' : 'bxgyFree';
    return t(`settings.promo.editor.auto.${key}`, { buy, get, pct: percentDigits(bp) });
  }
  const bp = percentBpOf(value);
  return bp > 0 ? percentOfBp(bp) : fmtIDR(Number(value['amount_minor'] ?? value['amount']) || 0);
}
