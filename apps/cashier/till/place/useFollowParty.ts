import { seatOf } from '@meradin/domain/booking/holds';
import { followsBill } from '@meradin/domain/booking/seats';
import { useEffect, useRef } from 'react';
import { useKnownReservations, useWaitlist } from '../../api/booking/useGuestLists';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { peekCachedTables } from '../../api/tables/tables';
import { changeCart, useCart } from '../../cart/cartStore';

/** Guests whom another till brings to another table take along the order that was begun for them here. */
export function useFollowParty(): void {
  const outletId = useTillPairing()?.outletId ?? '';
  const partyId = useCart(({ party }) => party?.id);
  const row = useKnownReservations(outletId)?.find(({ id }) => id === partyId);
  // Who had reserved is known all day; who had waited for a table is asked for only with their order.
  const waited = useWaitlist(partyId && !row ? outletId : undefined)?.find(({ id }) => id === partyId);
  const seat = (row ? followsBill(row) && seatOf(row) : waited?.seated_table_id) || null;
  const before = useRef(seat);
  useEffect(() => {
    const from = before.current;
    before.current = seat;
    const table = peekCachedTables(outletId)?.find(({ id }) => id === seat);
    if (!from || !table) return;
    const { id, code, seats } = table;
    // Moved at this till, it is there already.
    changeCart((cart) =>
      cart.orderId === null && cart.table?.id === from && cart.sending.length === 0
        ? { ...cart, table: { id, code, seats } }
        : cart,
    );
  }, [seat, outletId]);
}
