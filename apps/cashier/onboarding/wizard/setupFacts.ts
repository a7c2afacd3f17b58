import { percentBp } from '@meradin/domain/bill/outletCharges';
import { shopKey } from '../../i18n/shopKey';
import type { Translate } from '../../i18n/translate';
import { percentOfBp } from '../../kit/format/percent';
import type { SetupNow } from './useSetupAnswers';

/** What the till begins with, in a few words. No tax stands there before somebody has chosen one. */
export function setupFacts({ asAnswered, tax, example }: SetupNow, count: number, t: Translate): string[] {
  const { vertical, pb1_rate, ppn_rate } = asAnswered;
  const rate = percentBp(vertical === 'fnb' ? pb1_rate : ppn_rate);
  const taxText = rate > 0 ? `${example.code} ${percentOfBp(rate)}` : t('setup.withoutTax');
  return [
    ...(count > 0 ? [t(shopKey(vertical, 'setupReceipt.itemsTpl'), { count })] : []),
    ...(tax ? [taxText] : []),
  ];
}
