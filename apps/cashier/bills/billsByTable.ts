import type { ActiveTab } from '../api/bills/tabsView';
import type { Translate } from '../i18n/translate';

type Bills = readonly ActiveTab[];

/** Groups that sit at one table may each have a bill of their own; who came first stands first. */
export function billsByTable(bills: Bills): ReadonlyMap<string, Bills> {
  const byTable = new Map<string, ActiveTab[]>();
  for (const bill of bills) {
    if (!bill.table_id) continue;
    const others = byTable.get(bill.table_id);
    if (others) others.push(bill);
    else byTable.set(bill.table_id, [bill]);
  }
  for (const atTable of byTable.values())
    atTable.sort((a, b) => Number(a.opened_at > b.opened_at) - Number(a.opened_at < b.opened_at));
  return byTable;
}

/** The bill that decides what a table shows: of several, the last in the list. */
export const tabsByTable = (bills: Bills): ReadonlyMap<string, ActiveTab> =>
  new Map(bills.flatMap((bill) => (bill.table_id ? [[bill.table_id, bill]] : [])));

export const tableBillsOf = (bills: Bills, tableId: string): Bills =>
  billsByTable(bills.filter(({ table_id }) => table_id === tableId)).get(tableId) ?? [];

export type TablePickChoice =
  { kind: 'none' } | { kind: 'one'; tab: ActiveTab } | { kind: 'several'; bills: Bills };

/** What a tap on a table goes on with. Of several bills a person has to say which one is meant. */
export function tablePickChoice(bills: Bills, tableId: string): TablePickChoice {
  const atTable = tableBillsOf(bills, tableId);
  const [tab] = atTable;
  if (!tab) return { kind: 'none' };
  return atTable.length === 1 ? { kind: 'one', tab } : { kind: 'several', bills: atTable };
}

export const otherBillsOnTable = (bills: Bills, tableId: string, billId: string | null): Bills =>
  tableBillsOf(bills, tableId).filter(({ id }) => id !== billId);

/** Guests who pay apart: the table isn't done when one of them has paid. Null when it is. */
export function otherBillsNotice(
  bills: Bills,
  table: { id: string; code: string } | null,
  billId: string | null,
  t: Translate,
): string | null {
  const n = table ? otherBillsOnTable(bills, table.id, billId).length : 0;
  return table && n > 0 ? t('tableBills.otherOpenTpl', { code: table.code, n }) : null;
}
