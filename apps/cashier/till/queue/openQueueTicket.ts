import { pickName } from '@meradin/domain/catalog/localizedName';
import type { QueueEntry } from '@meradin/domain/service/queue';
import { writtenAt } from '../../api/write/newWrite';
import { addItem } from '../../cart/addItem';
import type { Cart } from '../../cart/cart';
import { changeCart, getCart } from '../../cart/cartStore';
import { nextGuest } from '../../cart/nextGuest';
import { getCatalog } from '../../catalog/useCatalog';
import { currentLocale } from '../../i18n/translate';
import type { CartLine } from '../../order/cartLine';
import { isSamePeople, lacksPeople } from '../../order/linePeople';
import type { LinePerson } from '../../order/serviceLine';
import { afterPaint } from '../../platform/afterPaint';
import { asLinePerson } from '../../service/chairs/takeChair';
import type { ServicePerson } from '../../service/people/useServiceStaff';
import { setSellMode } from '../../service/queue/queueMode';
import { loadParkedOrders } from '../../submit/parkedOrders';
import { isOfEarlierDay } from '../../submit/servedEarlier';
import { restoreParked, swapTo } from '../../submit/swapTo';
import { choiceSheet } from '../menu/choiceSheet';
import { getOpenSheet, openSheet, subscribeSheet, type TillSheet } from '../sheets';

/** The ticket of whoever was called, with what they want on it. What needs a choice asks for it. */
export function openQueueTicket(outletId: string, entry: QueueEntry, person: ServicePerson | null): void {
  // Who was called before and put aside goes on with what they had.
  const isOwn = ({ queue }: Pick<Cart, 'queue'>) => entry.status === 'called' && queue?.entryId === entry.id;
  const own = loadParkedOrders(outletId).find(isOwn);
  if (own) restoreParked(outletId, own.id);
  // Who is called at this moment was read while they still waited; who comes back on another day is served only then.
  const { called_at } = entry;
  const calledAt = called_at && !isOfEarlierDay(outletId, Date.parse(called_at)) ? called_at : writtenAt();
  if (isOwn(getCart())) {
    changeCart((cart) => calledAgain(cart, person && asLinePerson(person), calledAt));
    setSellMode('sell');
    return;
  }
  const name = entry.customer_name ?? '';
  const { servedBy, pickedOn } = getCart();
  swapTo(outletId, {
    ...nextGuest(),
    // For this customer alone, since whoever comes next wasn't called; but a chair that was tapped stays chosen.
    ...(person && {
      servedBy: asLinePerson(person),
      pickedOn: servedBy?.staffId === person.id ? pickedOn : null,
    }),
    queue: {
      entryId: entry.id,
      no: entry.queue_no,
      name,
      calledAt,
    },
    ...(entry.customer_id ? { customer: { id: entry.customer_id, name } } : { customerName: name }),
  });
  setSellMode('sell');
  const { itemsById } = getCatalog();
  const asks: TillSheet[] = [];
  for (const id of entry.wanted_item_ids) {
    const item = itemsById.get(id);
    if (!item) continue;
    const sheet = choiceSheet(item, pickName(item, currentLocale()));
    if (sheet) asks.push(sheet);
    else void addItem(item, {});
  }
  askInTurn(asks, getCart().epoch);
}

/** What was to be done by whoever they were called to before is done by whoever they are called to now. */
function calledAgain(cart: Cart, person: LinePerson | null, calledAt: string): Cart {
  const queue = cart.queue && { ...cart.queue, calledAt };
  const before = cart.servedBy;
  if (!person) return { ...cart, queue };
  if (before?.staffId === person.staffId) return { ...cart, queue, stayedSince: null };
  const isTheirs = (line: CartLine) =>
    lacksPeople(line) || (before !== null && isSamePeople(line.people, [before]));
  const order = cart.order.map((line) => (isTheirs(line) ? { ...line, people: [person] } : line));
  return { ...cart, queue, order, servedBy: person, pickedOn: null, stayedSince: null };
}

/** Whatever closes one question brings up the next, for as long as their ticket is open. */
function askInTurn([next, ...others]: readonly TillSheet[], epoch: number): void {
  if (!next || getCart().epoch !== epoch || getOpenSheet()) return;
  openSheet(next);
  const stop = subscribeSheet(() => {
    if (getOpenSheet()) return;
    stop();
    // The next sheet shall begin with nothing of the last one.
    afterPaint(() => askInTurn(others, epoch));
  });
}
