import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { addItem } from '../../cart/addItem';
import { getCart, subscribeCart } from '../../cart/cartStore';
import { changeOrder } from '../../cart/changeOrder';
import { nextGuest } from '../../cart/nextGuest';
import type { DoorPerson } from '../../membership/door/DoorView';
import { getView, openView } from '../../shell/currentView';
import { swapTo } from '../../submit/swapTo';
import { paidCart } from '../../till/pay/paidCart';
import { getOpenSheet, subscribeSheet } from '../../till/sheets';

const DOOR = 'checkin';

/** Takes somebody from the door to the till. Once they have paid, the door has them again. */
export function sellAtDoor(
  outlet: Outlet,
  { customerId: id, name }: DoorPerson,
  item?: CatalogItem,
): boolean {
  const isPutAside = swapTo(outlet.id, nextGuest());
  changeOrder((cart) => ({ ...cart, customer: { id, name } }));
  if (item) void addItem(item, { qty: 1 });
  comeBackWhenPaid();
  openView('kasir');
  return isPutAside;
}

let endWaiting = () => {};

function comeBackWhenPaid(): void {
  endWaiting();
  const { epoch } = getCart();
  const look = () => {
    const isPaid = paidCart.get() === epoch;
    if (isPaid && getOpenSheet()) return;
    if (!isPaid && getCart().epoch === epoch) return;
    endWaiting();
    if (isPaid && getView() === 'kasir') openView(DOOR);
  };
  const ends = [subscribeSheet(look), subscribeCart(look), paidCart.subscribe(look)];
  endWaiting = () => {
    for (const end of ends) end();
    endWaiting = () => {};
  };
}
