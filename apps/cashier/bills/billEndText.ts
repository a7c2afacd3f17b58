import type { BillEnd } from '../api/bills/tabsCache';
import type { ActiveTab } from '../api/bills/tabsView';
import type { Translate } from '../i18n/translate';
import { billTitle } from './billTitle';

/** What another till has done with a bill; `isNewOrder` where what wasn't sent yet begins an order of its own. */
export function billEndText(t: Translate, end: ActiveTab | BillEnd | null, isNewOrder = false): string {
  if (end && typeof end === 'object') return t('toast.billJoinedTpl', { bill: billTitle(end, t) });
  const what = t(
    end === 'paid'
      ? 'toast.billPaidElsewhere'
      : end === 'cancelled'
        ? 'toast.billCancelled'
        : 'toast.billNotOpen',
  );
  return isNewOrder ? t('toast.newOrderTpl', { what }) : what;
}
