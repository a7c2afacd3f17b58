import { getCachedActiveTabs } from '../../api/bills/tabsCache';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { otherBillsNotice } from '../../bills/billsByTable';
import type { Cart } from '../../cart/cart';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';

/** Tells after a payment who else at the table hasn't paid. */
export function useOtherBillsNotice(): (paid: Cart) => void {
  const t = useT();
  const toast = useToast();
  return ({ table, orderType, orderId }) => {
    const bills = getCachedActiveTabs(getTillOutlet()?.id ?? '') ?? [];
    const atTable = orderType === 'dinein' ? table : null;
    const notice = otherBillsNotice(bills, atTable, orderId && resolveOrderId(orderId), t);
    if (notice) toast.show(notice, { tone: 'warn', kind: 'mustAct' });
  };
}
