import { useActiveTabs } from '../../api/bills/tabs';
import type { ActiveTab } from '../../api/bills/tabsView';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { tableBillsOf } from '../../bills/billsByTable';
import { joinTab } from '../../bills/resumeTab';
import { TableBillsSheet } from '../../bills/TableBillsSheet';
import type { CartTable } from '../../cart/cart';
import { useT } from '../../i18n/I18nProvider';
import { closeSheet } from '../sheets';
import { sitApart } from './takenTable';

/** The table was free when the cashier chose it, and has got a bill since: from its guests' phones, or another till. */
export function TakenTableSheet({ table, goOn }: { table: CartTable; goOn: () => void }) {
  const t = useT();
  const bills = tableBillsOf(useActiveTabs(useTillPairing()?.outletId) ?? [], table.id);
  const go = (bill?: ActiveTab) => {
    closeSheet();
    if (bill) joinTab(bill);
    else sitApart();
    goOn();
  };
  return (
    <TableBillsSheet
      tableCode={table.code}
      bills={bills}
      question={t('tableBills.sinceThen')}
      onOpen={go}
      onApart={() => go()}
      onClose={closeSheet}
    />
  );
}
