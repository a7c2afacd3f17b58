import { cartItemCount } from '@meradin/domain/bill/billLine';
import type { ActiveTab } from '../../api/bills/tabsView';
import { cartOfTab } from '../../submit/cartOfTab';
import { compareCodeNumeric } from '../areas/tableCodes';

export interface TableOrders {
  /** Null for orders that have no table. */
  table: string | null;
  since: string;
  /** A course that the guests still wait for isn't at the kitchen yet. */
  isUnsent: boolean;
  orders: readonly { number: string; items: number; name: string; due: number }[];
}

/** Who has ordered and not paid, table by table; whoever sits at none comes last. */
export function ordersByTable(
  bills: readonly ActiveTab[],
  dueOf: (bill: ActiveTab) => number,
): readonly TableOrders[] {
  const groups = new Map<string | null, ActiveTab[]>();
  for (const bill of [...bills].sort((a, b) => a.opened_at.localeCompare(b.opened_at))) {
    const table = bill.table_code || null;
    groups.set(table, [...(groups.get(table) ?? []), bill]);
  }
  return [...groups]
    .sort(([a], [b]) => Number(a === null) - Number(b === null) || compareCodeNumeric(a ?? '', b ?? ''))
    .map(([table, atTable]) => ({
      table,
      since: atTable[0]?.opened_at ?? '',
      isUnsent: atTable.some(({ lines }) => lines.some((line) => line.kitchen_state === 'held')),
      orders: atTable.map((bill) => ({
        number: bill.order_number,
        items: cartItemCount(cartOfTab(bill, 'id-ID').order ?? []),
        name: bill.customer_name?.trim() ?? '',
        due: dueOf(bill),
      })),
    }));
}
