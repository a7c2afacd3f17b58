import { resolveOrderId } from '../../api/outbox/serverIds';
import { getCachedActiveTabs } from '../../api/tabsCache';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import type { Cart } from '../cart';
import { getTillOutlet } from '../useTillOutlet';

/** Guests who pay apart: the cashier learns that the table isn't done when one of them has paid. */
export function useOtherBillsNotice(): (paid: Cart) => void {
  const t = useT();
  const toast = useToast();
  return ({ table, orderType, orderId }) => {
    if (!table || orderType !== 'dinein') return;
    const paidId = orderId && resolveOrderId(orderId);
    const bills = getCachedActiveTabs(getTillOutlet()?.id ?? '') ?? [];
    const n = bills.filter(({ id, table_id }) => table_id === table.id && id !== paidId).length;
    if (n > 0) toast.show(t('tableBills.otherOpenTpl', { code: table.code, n }), { tone: 'warn', ms: 7000 });
  };
}
