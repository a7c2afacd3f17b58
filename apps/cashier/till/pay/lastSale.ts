import { cartItemCount } from '@meradin/domain/bill/billLine';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import type { Cart } from '../../cart/cart';
import { getCart, useCart, useCartAtOnce } from '../../cart/cartStore';
import { hasMenu } from '../../catalog/hasMenu';
import type { PaidSale } from '../../payment/paidSale';
import { changeOf } from '../../payment/tenders';
import type { PaymentMethods } from '../../payment/usePaymentMethods';
import { createStore, useStore } from '../../platform/createStore';
import { opensOnMeja } from '../../rental/opensOnMeja';
import { getView, openView } from '../../shell/currentView';
import { writeInSearch } from '../menu/sellFilter';
import { leaveTill } from '../order/wayBack';
import type { DueBill } from './dueBill';

/** What was paid last, and the order that it left to the next guest. */
interface LastSale {
  bill: DueBill;
  sale: PaidSale;
  labelOf: PaymentMethods['labelOf'];
  epoch: number;
  pieces: number;
  tableId: string | undefined;
  /** Its change can be taken for given. */
  isOver: boolean;
  /** By somebody who has led on to the next guest, not by the clock. */
  isLedOn?: true;
}

const lastSale = createStore<LastSale | null>(null, 'person');

const isUntouched = (last: LastSale, { epoch, order, table }: Cart): boolean =>
  epoch === last.epoch && cartItemCount(order) === last.pieces && table?.id === last.tableId;

export function showSale(bill: DueBill, sale: PaidSale, labelOf: PaymentMethods['labelOf']): void {
  const { epoch, order, table } = getCart();
  lastSale.set({
    bill,
    sale,
    labelOf,
    epoch,
    isOver: false,
    pieces: cartItemCount(order),
    tableId: table?.id,
  });
}

/**
 * The server has given it its number, perhaps hours later: by then the next guest may have paid, or somebody else may
 * work here.
 */
export const numberSale = ({ cart }: DueBill, sale: PaidSale) =>
  lastSale.set((last) => (last?.bill.cart.epoch === cart.epoch ? { ...last, sale } : last));

/** The paid sale, for as long as nothing has been added for the next guest, and no table chosen. */
export function useShownSale(): LastSale | null {
  // Once it is over, the next order redraws nobody who asks for it.
  const last = useStore(lastSale, (sale) => (sale?.isOver ? null : sale));
  const isNext = useCartAtOnce((cart) => last !== null && !isUntouched(last, cart));
  return isNext ? null : last;
}

/** What the last guest still gets while the next one orders; 0 once it can be taken for given. */
export function useChangeToGive(): number {
  const last = useStore(lastSale);
  const isNext = useCart((cart) => last !== null && !isUntouched(last, cart));
  return last && isNext && !last.isOver ? changeOf(last.sale.tenders) + (last.sale.handBack ?? 0) : 0;
}

/** Nobody counts longer. */
const COUNTING_MS = 20_000;

/** Begins when the next order shows the change, and goes on once that is sent; not while the paid one is back. */
export function countChange(): () => void {
  const bill = lastSale.get()?.bill;
  const isNext = () => {
    const last = lastSale.get();
    return last !== null && last.bill === bill && !isUntouched(last, getCart());
  };
  const end = () => isNext() && lastSale.set((last) => last && { ...last, isOver: true });
  const counting = setTimeout(end, COUNTING_MS);
  return () => {
    if (!isNext()) clearTimeout(counting);
  };
}

/** Leads on to the next guest, and to the units where nothing else is sold. */
export function endSale(byKeyboard?: boolean): void {
  const last = lastSale.get();
  if (!last) return;
  lastSale.set({ ...last, isOver: true, isLedOn: true });
  leaveTill(last.bill.cart.orderId, last.bill.cart.epoch);
  // Whoever came from another view is back there by now.
  const isStillHere = getView() === 'kasir';
  if (isStillHere && opensOnMeja(getTillOutlet(), { isPhone: false, hasMenu: hasMenu() })) openView('meja');
  if (byKeyboard) writeInSearch();
}

/** Whether the order in hand is the next one after it. Whoever doesn't need to know isn't drawn for it. */
export function useIsAfterSale(isAsked: boolean): boolean {
  const after = useStore(lastSale, (last) => (isAsked ? last?.epoch : undefined));
  return useCart(({ epoch }) => epoch === after);
}

/** Whether something was paid since the till has started. */
export const useHasSold = () => useStore(lastSale, (last) => last !== null);

/** Names the last sale once somebody has led on from it. */
export const useEndedSale = () => useStore(lastSale, (last) => (last?.isLedOn ? last.bill.cart.epoch : null));
