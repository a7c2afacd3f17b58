import type { FloorTable } from '@meradin/wire/tables/tables';
import type { ActiveTab } from '../../api/bills/tabsView';
import { translateApiError } from '../../api/http/translateApiError';
import { setTableReservation } from '../../api/tables/tables';
import { resumeTab } from '../../bills/resumeTab';
import { changeCart, getCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { normalizeCustomerName } from '../../order/customerName';
import { openView } from '../../shell/currentView';
import { swapTo } from '../../submit/swapTo';

/** Lead from a table to the till: to the order of its guests, or to a new one. */
export function useOpenTable() {
  const t = useT();
  const toast = useToast();
  const show = (hasPutAside: boolean) => {
    if (hasPutAside) toast.show(t('till.putAside'));
    openView('kasir');
  };
  return {
    resume: (bill: ActiveTab) => show(resumeTab(bill)),
    start: (table: FloorTable) => show(startAtTable(table)),
    /** Starts the order of those for whom the table was kept. */
    seat: (table: FloorTable) => {
      show(startAtTable(table));
      const customerName = normalizeCustomerName(table.reserved_for_name ?? '');
      if (customerName)
        changeCart((cart) => (cart.customer || cart.customerName ? cart : { ...cart, customerName }));
      setTableReservation(table.id, {}).catch((error) =>
        toast.show(translateApiError(error, t, 'tables.saveError'), { tone: 'warn' }),
      );
    },
  };
}

/** Answers whether something had to be put aside for it. */
function startAtTable({ id, code, seats, outlet_id }: FloorTable): boolean {
  const table = { id, code, seats };
  const { orderId, orderType, table: taken, sending } = getCart();
  // What was tapped before anyone knew where the guests would sit is theirs, unless it is on its way already.
  if (!orderId && !taken && orderType === 'dinein' && sending.length === 0) {
    changeCart((cart) => ({ ...cart, table }));
    return false;
  }
  if (!orderId && taken?.id === id) return false;
  return swapTo(outlet_id, { orderType: 'dinein', table });
}
