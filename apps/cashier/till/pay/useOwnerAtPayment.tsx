import { type ReactNode, useRef, useState } from 'react';
import type { CartCustomer } from '../../cart/cart';
import { getCart } from '../../cart/cartStore';
import { getCatalog } from '../../catalog/useCatalog';
import { MemberOwnerSheet } from '../../membership/sale/MemberOwnerSheet';
import { lineWithoutOwner } from '../../membership/sale/memberLines';
import { openSheet } from '../sheets';
import { prepareToPay } from './beforePay';
import type { DueBill } from './dueBill';

/**
 * A membership goes along with the customer of its order. When another one is to pay, a company may pay for its people,
 * or a wrong name was put right: only the cashier knows.
 */
export function useOwnerAtPayment(bill: DueBill): {
  /** Before another customer is chosen. */
  begin: () => void;
  ask: () => void;
  question: ReactNode;
} {
  const former = useRef<CartCustomer | null>(null);
  const [lineId, setLineId] = useState<string>();

  const ask = () => {
    const { customer, orderId } = getCart();
    // The lines of an open bill are the server's, and no answer would reach them.
    if (orderId || !former.current || !customer || customer.id === former.current.id) return;
    setLineId(lineWithoutOwner({ ...getCart(), customer: null }, getCatalog().knownItemsById)?.id);
  };

  /** Without an answer it goes along: who pays was said, and a phone shows no name that would tell of another one. */
  const end = async () => {
    // Its receipt names days and number of whoever has it now.
    await prepareToPay();
    const said = new Map(getCart().order.map(({ id, member }) => [id, member]));
    const order = bill.cart.order.map((line) => ({ ...line, member: said.get(line.id) }));
    openSheet({ kind: 'pay', bill: { ...bill, cart: { ...bill.cart, order } } });
    setLineId(undefined);
  };

  return {
    begin: () => {
      former.current = getCart().customer ?? former.current;
    },
    ask,
    question: lineId && (
      <MemberOwnerSheet lineId={lineId} former={former.current} onClose={() => void end()} />
    ),
  };
}
