import { useEffect, useState } from 'react';
import { useActiveTabs } from '../../api/bills/tabs';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { peekCachedRentalConfig } from '../../api/rental/rentalConfig';
import { tableBillsOf } from '../../bills/billsByTable';
import { TableBillsSheet } from '../../bills/TableBillsSheet';
import { getCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { useStore } from '../../platform/createStore';
import type { BoardTable } from '../../tables/board/useTablesBoard';
import { HeldTableSheet } from '../../tables/moves/HeldTableSheet';
import { PickTableSheet } from '../../tables/moves/PickTableSheet';
import { registerGuestStart } from '../guestNav';
import { HandOverSheet } from './HandOverSheet';
import { handOverStep } from './handOver';

const close = () => handOverStep.set(null);

/** Whoever plays by the hour pays for more than a book shows. */
const isRented = (tableId: string): boolean =>
  peekCachedRentalConfig()?.units.some(({ table_id }) => table_id === tableId) ?? false;

/** Leads from the till's button to guests who have the device in their hands. */
export function HandOverHost() {
  const outletId = useTillPairing()?.outletId;
  const step = useStore(handOverStep);
  useEffect(() => {
    if (!outletId) return;
    const end = registerGuestStart(() => {
      const { table, orderId, orderType } = getCart();
      const isAtTable = table && orderType === 'dinein' && !isRented(table.id);
      handOverStep.set(isAtTable ? { outletId, table, billId: orderId } : 'table');
    });
    return () => {
      end();
      close();
    };
  }, [outletId]);
  if (!step || !outletId) return null;
  return step === 'table' ? <PickTable outletId={outletId} /> : <HandOverSheet to={step} onClose={close} />;
}

/** A table that is kept for others, or that several parties share, takes one more question. */
function PickTable({ outletId }: { outletId: string }) {
  const t = useT();
  const [asked, ask] = useState<BoardTable | null>(null);
  const bills = useActiveTabs(outletId) ?? [];
  const goTo = ({ table: { id, code } }: BoardTable, billId: string | null) =>
    handOverStep.set({ outletId, table: { id, code }, billId });

  if (asked && asked.bills.length > 1) {
    return (
      <TableBillsSheet
        tableCode={asked.table.code}
        bills={tableBillsOf(bills, asked.table.id)}
        question={t('meja.pick.whichBill')}
        onOpen={(bill) => goTo(asked, bill.id)}
        onClose={() => ask(null)}
      />
    );
  }
  if (asked) {
    return (
      <HeldTableSheet
        table={asked.table}
        action={t('meja.pick.anyway')}
        onGo={() => goTo(asked, null)}
        onClose={() => ask(null)}
      />
    );
  }
  return (
    <PickTableSheet
      outletId={outletId}
      title={t('meja.pick.title')}
      current={getCart().table?.id}
      suits={(tableId) => !isRented(tableId)}
      onPick={(place) => {
        const { bills: own, status, booking } = place;
        const isKept = status === 'booking' && !booking?.seated;
        if (own.length > 1 || (own.length === 0 && isKept)) ask(place);
        else goTo(place, own[0]?.id ?? null);
      }}
      onClose={close}
    />
  );
}
