import { lineClassOf } from '@meradin/domain/service/lineClass';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { addItem } from '../../cart/addItem';
import type { Cart } from '../../cart/cart';
import { getCart } from '../../cart/cartStore';
import { changeOrder } from '../../cart/changeOrder';
import { withGuestName } from '../../cart/guestName';
import type { ItemChoice } from '../../cart/newLine';
import { nextGuest } from '../../cart/nextGuest';
import { addMemberCard } from '../../customers/book/memberCards';
import type { DoorPerson } from '../../membership/door/DoorView';
import { sellRoad } from '../../membership/sale/sellRoad';
import { MembershipCard } from '../../membership/status/MembershipCard';
import { roadToTill } from '../../packs/roadToTill';
import { swapTo } from '../../submit/swapTo';
import { beginInTill } from '../../till/order/wayBack';
import { newDropOff } from '../../titipan/intake/dropOff';
import { beginsAsIntake } from '../../titipan/intake/intakeMode';
import { PackagesCard } from '../packages/PackagesCard';
import { OpeningCard } from './OpeningCard';

/** Who comes once needs no more than a name. */
type Person = Omit<DoorPerson, 'customerId'> & {
  customerId: string | null;
  phone?: string | null | undefined;
};

/** Takes somebody from the door to the till. Once they have paid, the door has them again. */
export function sellAtDoor(
  outlet: Outlet,
  { customerId: id, name, phone }: Person,
  item?: CatalogItem,
  choice?: ItemChoice,
  begun: Partial<Cart> = {},
): boolean {
  const isPutAside = swapTo(outlet.id, { ...nextGuest(), ...begun });
  changeOrder((cart) => ({
    ...cart,
    ...(id ? { customer: { id, name, ...(phone && { phone }) } } : withGuestName(cart, name)),
  }));
  if (item) void addItem(item, { qty: 1, ...choice });
  beginInTill(getCart().epoch);
  return isPutAside;
}

const goToTill = (person: Person, item?: CatalogItem, choice?: ItemChoice) => {
  const outlet = getTillOutlet();
  if (!outlet) return;
  // A class is work, too, but nothing stays here for it.
  const isWork = item !== undefined && lineClassOf(item) === 'service' && !item.member && !choice?.kelas;
  const begun = isWork && beginsAsIntake(outlet) ? { dropOff: newDropOff() } : {};
  sellAtDoor(outlet, person, item, choice, begun);
};
// A store takes a function for a change of what it holds, and would call this one at once.
sellRoad.set(() => goToTill);
roadToTill.set(() => goToTill);
addMemberCard(PackagesCard);
addMemberCard(MembershipCard);
addMemberCard(OpeningCard);
