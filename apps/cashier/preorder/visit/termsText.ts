import { agreedDpCap } from '@meradin/domain/preorder/endingMoney';
import type { TitipanRow } from '@meradin/wire/titipan/titipanRow';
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

/** Nobody loses a deposit that they haven't agreed on. */
export const withoutDeposit = (settings: TitipanSettings): TitipanSettings => ({
  ...settings,
  cancel_fee_kind: 'none',
  dp_forfeit_enabled: false,
});

/** What was agreed on the day of the order. Of one that waits for the server, that is what the outlet asks today. */
export function agreedTerms(row: TitipanRow, settings: TitipanSettings | null): TitipanSettings | null {
  const { preorder, cancel_fee_kind = 'none', cancel_fee_value = 0, dp_forfeit_days: days, paid_minor } = row;
  const terms: TitipanSettings | null = preorder
    ? { cancel_fee_kind, cancel_fee_value, ...(days && { dp_forfeit_enabled: true, dp_forfeit_days: days }) }
    : settings;
  const cap = agreedDpCap(preorder ? row : { ...row, dp_forfeit_cap_minor: paid_minor });
  return terms && (cap > 0 ? terms : withoutDeposit(terms));
}
