import type { Tender } from '@meradin/wire/bills/bills';
import type { Cart } from '../../cart/cart';
import type { Translate } from '../../i18n/translate';
import { fmtIDR } from '../../kit/format/money';

/** A guest who leaves the change to somebody seems to have paid them already. */
export function tipNote(
  { tip, tipStaff }: Cart,
  tenders: readonly Tender[],
  t: Translate,
): string | undefined {
  const isCash = tenders.some(({ method }) => method === 'cash');
  return tip > 0 && tipStaff && isCash
    ? t('tip.laterTpl', { name: tipStaff.name, amount: fmtIDR(tip) })
    : undefined;
}
