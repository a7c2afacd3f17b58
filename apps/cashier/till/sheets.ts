import type { Tender } from '@meradin/wire/bills/bills';
import type { Reservation } from '@meradin/wire/booking/reservations';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { RentalSession } from '../api/rental/rentalBoard';
import type { Cart, CartTable } from '../cart/cart';
import type { OrderType } from '../order/orderType';
import { createStore, useStore } from '../platform/createStore';
import type { UnitPage } from '../rental/unit/unitPage';
import type { GivenNumber } from '../service/queue/JoinSheet';
import { onCrash } from '../shell/boot/crashGuard';
import type { LineToCancel } from './cancel/cancelRules';
import type { DueBill } from './pay/dueBill';

/** The sheet that lies over the till, with what it is about. */
export type TillSheet =
  /**
   * The table, the name that is called out, or who drives. `goOn` had to wait for the table, and follows as soon as
   * there is one or none is needed.
   */
  | {
      kind: 'place';
      goOn?: () => void;
      /** Of the tables, when more is to come. */
      titleKey?: string;
      /** The guests of the order move. */
      moves?: boolean;
    }
  /** The table has got a bill since it was chosen for this order. */
  | { kind: 'takenTable'; table: CartTable; goOn: () => void }
  /** Where goods are brought to, without which `goOn` makes no sense. */
  | { kind: 'address'; goOn: () => void }
  /** Something of the bill is sold out, and the kitchen hasn't begun with it. */
  | {
      kind: 'ranOut';
      names: string;
      /** To the kitchen, to be paid later. */
      isSent?: boolean;
      goOn: () => void;
    }
  /** Guests at this table have paid ahead, and nobody knows whether the bill is theirs. */
  | { kind: 'aheadAtTable'; billId: string; row: Reservation; goOn: () => void }
  /** Who did the work that is about to be paid. */
  | { kind: 'who'; goOn: () => void }
  /** Somebody has to agree to what a line costs. */
  | { kind: 'lowPrice'; lineId: string; goOn: () => void }
  /** The customer has paid this service ahead. */
  | { kind: 'useSession'; lineId: string }
  /** Whose month of a course it is. */
  | { kind: 'courseFor'; lineId: string; goOn: () => void }
  /** Whose the sessions are that this order sells. */
  | { kind: 'packageOwner'; goOn: (isLater?: boolean) => void }
  /** Whose the membership is that a line sells. */
  | { kind: 'memberOwner'; lineId: string; goOn?: () => void }
  | { kind: 'pay'; bill: DueBill; uncertain?: readonly Tender[] }
  | {
      kind: 'deposit';
      bill: DueBill;
      /** What was already typed. */
      amount: number;
    }
  | { kind: 'split' }
  /** Somebody new wants to wait, or has just been given a number. */
  | { kind: 'joinQueue'; given?: GivenNumber }
  /** The ticket of somebody who was called goes: what becomes of them? */
  | { kind: 'leaveQueue' }
  | { kind: 'billCheck'; cart: Cart }
  | { kind: 'member' }
  | { kind: 'discount' }
  | { kind: 'breakdown' }
  | { kind: 'parked' }
  | { kind: 'openBills' }
  | { kind: 'kitchenOutput' }
  | { kind: 'switchType'; to: OrderType }
  | { kind: 'item' | 'size'; item: CatalogItem; name: string; sizeId?: string }
  /** With `parts`, the numbers of pieces that are in packages of the order. */
  | { kind: 'serial'; item: CatalogItem; name: string; sizeId?: string; parts?: readonly NumberedPart[] }
  /** With `goOn`, before that set is paid. */
  | { kind: 'bundle'; item: CatalogItem; name: string; lineId?: string; goOn?: () => void }
  | { kind: 'weight'; item: CatalogItem; name: string; sizeId?: string; lineId?: string }
  | { kind: 'kg'; item: CatalogItem; name: string; sizeId?: string; lineId?: string }
  /** With `goOn`, before it is paid. */
  | { kind: 'line'; lineId: string; goOn?: () => void }
  | {
      kind: 'qty';
      lineId: string;
      /** What is typed so far, for a device that is turned. */
      typed?: string;
    }
  /** On which day something is there that is ordered ahead. */
  | { kind: 'day'; lineId: string }
  /** Who has ordered something ahead, and how much of it is paid now. */
  | { kind: 'ahead'; goOn: () => void }
  | { kind: 'openItem' }
  | { kind: 'quickItem'; name?: string; barcode?: string }
  /** Before the time of guests who may have left is billed. */
  | { kind: 'longPlay'; sessionId: string; goOn: () => void }
  /** Before a payment stops others who play at the expense of the same bill as whoever's stop was `pressed`. */
  | { kind: 'othersPlay'; units: string; pressed: RentalSession | undefined; goOn: () => void }
  /** The one on which the guests play. */
  | { kind: 'unit'; tableId: string; page?: UnitPage }
  | ({ kind: 'cancelLine' } & LineToCancel);

/** A piece with a number of its own that is in a package of the order. */
export interface NumberedPart {
  lineId: string;
  item: CatalogItem;
  sizeId: string;
}

const sheet = createStore<TillSheet | null>(null);
onCrash(() => sheet.set(null));

export const openSheet = (next: TillSheet) => sheet.set(next);
export const closeSheet = () => sheet.set(null);
/** Nothing that was opened meanwhile goes for it. */
export const showQueueNumber = (given: GivenNumber) =>
  sheet.set((now) => (now?.kind === 'joinQueue' ? { kind: 'joinQueue', given } : now));
export const getOpenSheet = sheet.get;
export const subscribeSheet = sheet.subscribe;
export const useOpenSheet = () => useStore(sheet);

const ADDING: readonly (TillSheet['kind'] | undefined)[] = [
  'item',
  'size',
  'serial',
  'bundle',
  'weight',
  'kg',
  'openItem',
  'quickItem',
];
/** Somebody is about to add something to the order on the screen. */
export const isAdding = (): boolean => ADDING.includes(sheet.get()?.kind);
