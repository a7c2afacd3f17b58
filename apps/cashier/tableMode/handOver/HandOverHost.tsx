import { useEffect } from 'react';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { peekRentalUnit } from '../../api/rental/rentalConfig';
import { getCart } from '../../cart/cartStore';
import { createStore, useStore } from '../../platform/createStore';
import { registerGuestStart } from '../guestNav';
import { TablePicker } from './TablePicker';

/** The question which table gets the device, while it stands open: a tablet that turns keeps the choice. */
const picking = createStore<{ tableId: string | null } | null>(null);
const close = () => picking.set(null);

/** Whoever plays by the hour pays for more than a book shows. */
const isRented = (tableId: string): boolean => peekRentalUnit(tableId) !== undefined;

/** Leads from the till's button to guests who have the device in their hands. */
export function HandOverHost() {
  const outletId = useTillPairing()?.outletId;
  const pick = useStore(picking);
  useEffect(() => {
    if (!outletId) return;
    const end = registerGuestStart(() => {
      const { table, orderType } = getCart();
      picking.set({ tableId: orderType === 'dinein' && table ? table.id : null });
    });
    return () => {
      end();
      close();
    };
  }, [outletId]);
  if (!pick || !outletId) return null;
  return (
    <TablePicker
      outletId={outletId}
      chosen={pick.tableId}
      onChoose={(tableId) => picking.set({ tableId })}
      isRented={isRented}
      onClose={close}
    />
  );
}
