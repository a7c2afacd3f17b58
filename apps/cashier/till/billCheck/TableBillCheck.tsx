/*
 * Gives guests at a table their bill from the board. With one bill the sheet opens straight on its
 * preview and prints nothing by itself, as printTableBon covers that case; with several it asks
 * which one, prints it and then moves on to the preview. Both ways go through checkOf, so paper
 * and preview show the same cut-down cart.
 */
import { useState } from 'react';
import type { ActiveTab } from '../../api/bills/tabsView';
import { TableBillsSheet } from '../../bills/TableBillsSheet';
import { emptyCart } from '../../cart/cart';
import { getCatalog } from '../../catalog/useCatalog';
import { useT } from '../../i18n/I18nProvider';
import { cartOfTab } from '../../submit/cartOfTab';
import type { TableActionProps } from '../../tables/actions/actions';
import type { BoardTable } from '../../tables/board/useTablesBoard';
import { BillCheckPreviewSheet } from './BillCheckPreviewSheet';
import { billCheckCart, printNewBillCheck } from './billCheckCart';

const checkOf = (bill: ActiveTab) =>
  billCheckCart({ ...emptyCart, ...cartOfTab(bill, 'id-ID', getCatalog().knownItemsById) });

/** Of a single bill; of several, one is asked for first. */
export function printTableBon({ bills }: BoardTable): void {
  // Takes the first bill but acts only when it is the sole one; with none or several nothing is
  // printed.
  const [bill] = bills;
  if (bill && bills.length === 1) printNewBillCheck(checkOf(bill));
}

/** Gives the guests of a table their bill, from the board. */
export function TableBillCheck({ place, onClose }: TableActionProps) {
  const t = useT();
  const { table, bills } = place;
  // The starting value counts on the first render only, so a bill list that changes later neither
  // opens nor replaces the preview.
  const [bill, choose] = useState<ActiveTab | undefined>(bills.length === 1 ? bills[0] : undefined);
  if (bill) return <BillCheckPreviewSheet cart={checkOf(bill)} onClose={onClose} />;
  return (
    <TableBillsSheet
      tableCode={table.code}
      bills={bills}
      question={t('tables.whoPays')}
      onOpen={(chosen) => {
        printNewBillCheck(checkOf(chosen));
        choose(chosen);
      }}
      onClose={onClose}
    />
  );
}
