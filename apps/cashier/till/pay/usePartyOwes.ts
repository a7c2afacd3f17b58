import { tablesOf } from '@meradin/domain/booking/holds';
import { followsBill, orderIsGuests } from '@meradin/domain/booking/seats';
import { addAmounts } from '@meradin/domain/money/amounts';
import { getCachedActiveTabs } from '../../api/bills/tabsCache';
import { peekCachedReservations } from '../../api/booking/reservations';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import { useTabAmountDue } from '../../bills/useTabAmountDue';
import type { Cart } from '../../cart/cart';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';

/**
 * Says what guests who sit at several tables still owe at the others. They have paid ahead for all of them, and that
 * stands on the bill of the first.
 */
export function usePartyOwes(outletId: string): (cart: Cart) => string | undefined {
  const t = useT();
  const dueOf = useTabAmountDue();
  return ({ table, orderId, customer, customerName }) => {
    const bill = { customer_id: customer?.id, customer_name: customer?.name ?? customerName };
    const party = peekCachedReservations(outletId)?.find(
      (row) => followsBill(row) && tablesOf(row).includes(table?.id ?? '') && orderIsGuests(bill, row),
    );
    const others = (party ? (getCachedActiveTabs(outletId) ?? []) : [])
      .filter(({ id, table_id }) => id !== (orderId && resolveOrderId(orderId)) && table_id !== table?.id)
      .filter((other) => tablesOf(party!).includes(other.table_id ?? '') && orderIsGuests(other, party!))
      .map((other) => ({ code: other.table_code, due: dueOf(other) }))
      .filter(({ due }) => due > 0);
    if (others.length === 0) return undefined;
    const codes = [...new Set(others.map(({ code }) => code))].join(', ');
    const amount = fmtIDR(addAmounts(others.map(({ due }) => due)));
    return t('paysheet.partyOwesTpl', { codes, amount });
  };
}
