import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import type { Translate } from '../../i18n/translate';
import { fmtNum } from '../../kit/format/money';
import { DEFAULT_FORFEIT_DAYS } from '../terms/preorderTerms';

/** What the customer agrees to, as the cashier reads it out. */
export function termsText(settings: TitipanSettings | null, t: Translate): string {
  if (!settings) return '';
  const { cancel_fee_kind: kind, cancel_fee_value: fee = 0, dp_forfeit_days: days } = settings;
  return [
    kind === 'fixed' && fee > 0
      ? t('preorderVisit.terms.fee', { amount: fmtNum(fee) })
      : kind === 'percent' && fee > 0
        ? t('preorderVisit.terms.feePct', { pct: fee / 100 })
        : t('preorderVisit.terms.free'),
    settings.dp_forfeit_enabled === true &&
      t('preorderVisit.terms.forfeit', { n: days ?? DEFAULT_FORFEIT_DAYS }),
    t('preorderVisit.terms.gone'),
  ]
    .filter(Boolean)
    .join(' ');
}
