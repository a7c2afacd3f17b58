import type { CatalogItem } from '@meradin/wire/catalog/items';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { addItem } from '../../cart/addItem';
import { addLine, type Cart } from '../../cart/cart';
import { getCart } from '../../cart/cartStore';
import { changeOrder } from '../../cart/changeOrder';
import { feeLines } from '../../courses/feeLines';
import type { OpenBill, Payer } from '../../courses/payerBills';
import { payRoad } from '../../courses/payRoad';
import { secureUuidV4 } from '../../platform/random';
import { beginInTill } from '../../till/order/wayBack';
import { isBeingPaid } from '../../till/pay/isBeingPaid';
import { sellAtDoor } from '../checkin/sellAtDoor';

/** Each month is a line of its own, and so is what it costs to be late. Answers whether something was put aside. */
function payBills(
  { id: customerId, name }: Pick<Payer, 'id' | 'name'>,
  bills: readonly OpenBill[],
  enrolled?: { registration: CatalogItem | undefined },
): boolean {
  const outlet = getTillOutlet();
  if (!outlet) return false;
  let isPutAside = false;
  if (enrolled && isNewOrderOf(customerId, getCart())) {
    if (enrolled.registration) void addItem(enrolled.registration, { qty: 1 });
    beginInTill(getCart().epoch);
  } else isPutAside = sellAtDoor(outlet, { customerId, name }, enrolled?.registration);
  changeOrder((cart) =>
    bills
      .filter((bill) => !hasMonth(cart, bill))
      .flatMap((bill) => {
        const { fee, late } = feeLines(bill, cart);
        return late ? [fee, late] : [fee];
      })
      // Nobody earns on a month, whoever serves this order.
      .reduce((now, line) => addLine(now, { ...line, people: [] }, secureUuidV4()).cart, cart),
  );
  return isPutAside;
}
payRoad.set(() => payBills);

/** Whoever enrols a second child pays for both at once. What is left here to be worked on is paid by itself. */
const isNewOrderOf = (customerId: string, cart: Cart): boolean =>
  cart.customer?.id === customerId &&
  cart.orderId === null &&
  cart.sending.length === 0 &&
  cart.dropOff === null &&
  !isBeingPaid(cart);

const hasMonth = ({ order }: Cart, { enrolment, month }: OpenBill): boolean =>
  order.some(({ kursus }) => kursus?.enrolmentId === enrolment.id && kursus.billingMonth === month);
