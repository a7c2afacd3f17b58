import { groupsFallingShort, selectionFromIds } from '@meradin/domain/options/selection';
import { type Cart, draftsOf } from '../../cart/cart';
import { changeCart } from '../../cart/cartStore';
import { hasAhead } from '../../cart/visitParts';
import { getCatalog } from '../../catalog/useCatalog';
import { lineWithoutOwner } from '../../membership/sale/memberLines';
import { prepareMembers } from '../../membership/sale/prepareMembers';
import type { CartLine } from '../../order/cartLine';
import { deliveryDetailsErrors } from '../../order/deliveryDetails';
import { lacksPeople } from '../../order/linePeople';
import { getTillKind } from '../../order/tillKind';
import { getVisit } from '../../preorder/visit/visitOf';
import { hasServedOthers, leaveChair } from '../../service/chairs/stayedChosen';
import { getServiceTeam } from '../../service/people/useServiceStaff';
import { askBookedSet } from '../bundle/bookedSets';
import { needsWordNow } from '../line/useLowPrice';
import { openSheet, type TillSheet } from '../sheets';
import { isSoldOut, ranOutSince } from './ranOut';

/**
 * What is still to be said before this order can be paid, or null. Its sheet calls `goOn` once it is answered; all
 * questions are then looked at anew, so that an answer may bring up the next one, or make it needless.
 */
type Question = (cart: Cart, goOn: () => void) => TillSheet | null;

/** In the order in which they are asked: what is still there, whose it is, what is in it, then who serves and for how much, then where it goes, and what comes later. */
const questions: readonly Question[] = [
  askRanOut,
  askCourse,
  askMemberOwner,
  askPackageOwner,
  askBookedSet,
  askBookedLine,
  askWho,
  askLowPrice,
  askAddress,
  askAhead,
];

/** What the receipt has to say although nobody was asked for it. Runs once all questions are answered. */
export const prepareToPay = (): Promise<void> => prepareMembers();

/** Opens the first question that is open. */
export function askBeforePay(cart: Cart, goOn: () => void): boolean {
  for (const question of questions) {
    const sheet = question(cart, goOn);
    if (!sheet) continue;
    openSheet(sheet);
    return true;
  }
  return false;
}

function askRanOut(cart: Cart, goOn: () => void): TillSheet | null {
  return ranOutSheet(cart, [...cart.order.filter(ranOutSince), ...goneDrafts(cart)], goOn);
}

/** The kitchen would only send somebody back to say so. */
export function askBeforeSending(cart: Cart, goOn: () => void): boolean {
  const sheet = ranOutSheet(cart, goneDrafts(cart), goOn);
  if (sheet) openSheet({ ...sheet, isSent: true });
  return sheet !== null;
}

/** In a shop the cashier holds it in their hands. */
const goneDrafts = (cart: Cart) =>
  getTillKind().hasRounds ? draftsOf(cart).filter((line) => !line.preorderMark && isSoldOut(line)) : [];

function ranOutSheet({ epoch }: Cart, lines: readonly CartLine[], goOn: () => void) {
  if (toldFor === epoch || lines.length === 0) return null;
  const goOnAnyway = () => {
    toldFor = epoch;
    goOn();
  };
  const names = lines.map(({ name }) => name).join(', ');
  return { kind: 'ranOut', names, goOn: goOnAnyway } as const;
}
/** The order whose cashier knows better. */
let toldFor: number | undefined;

/** A month that nobody is said to have paid would be asked for again. */
function askCourse({ order }: Cart, goOn: () => void): TillSheet | null {
  const items = getCatalog().knownItemsById;
  const line = order.find(
    ({ itemId = '', kursus }) =>
      items.get(itemId)?.member?.billing === 'monthly_due' && !kursus?.enrolmentId && !kursus?.asked,
  );
  return line ? { kind: 'courseFor', lineId: line.id, goOn } : null;
}

/** Whoever gets a membership has a name. */
function askMemberOwner(cart: Cart, goOn: () => void): TillSheet | null {
  const line = lineWithoutOwner(cart, getCatalog().knownItemsById);
  return line && { kind: 'memberOwner', lineId: line.id, goOn };
}

/** The outlet may let it wait: then the counter is reminded of it. */
function askPackageOwner({ customer, order, epoch }: Cart, goOn: () => void): TillSheet | null {
  const items = getCatalog().knownItemsById;
  const isSold = order.some(({ itemId = '', paketUse }) => !paketUse && items.get(itemId)?.paket);
  if (customer || !isSold || laterFor === epoch) return null;
  const goOnLater = (isLater?: boolean) => {
    if (isLater) laterFor = epoch;
    goOn();
  };
  return { kind: 'packageOwner', goOn: goOnLater };
}
/** The order whose packages get their owner another time. */
let laterFor: number | undefined;

/** Whoever books has told neither how long their hair is nor what has to be chosen: the till hears it once for each line. */
function askBookedLine(cart: Cart, goOn: () => void): TillSheet | null {
  const line = draftsOf(cart).find((each) => each.bookingLineId && !heardOf.has(each.id) && isLeftOpen(each));
  if (!line) return null;
  const goOnHeard = () => {
    heardOf.add(line.id);
    goOn();
  };
  return { kind: 'line', lineId: line.id, goOn: goOnHeard };
}
const heardOf = new Set<string>();

/** It still costs the least that it may, or something that has to be chosen isn’t. */
function isLeftOpen({ itemId = '', modifierIds = [], paketUse, ...line }: CartLine): boolean {
  const groups = getCatalog().knownItemsById.get(itemId)?.modifier_groups ?? [];
  const isLeast = !paketUse && line.price - (line.optionsPerUnit ?? 0) === line.minPrice;
  return isLeast || groupsFallingShort(groups, selectionFromIds(groups, modifierIds)).length > 0;
}

/** One of several did the work, and lives on it. */
function askWho(cart: Cart, goOn: () => void): TillSheet | null {
  if (hasServedOthers(cart)) {
    changeCart(leaveChair);
    return { kind: 'who', goOn };
  }
  const { order, askedOnce } = cart;
  return !askedOnce && getServiceTeam().isTeam && order.some(lacksPeople) ? { kind: 'who', goOn } : null;
}

/** What is on the bill already has been agreed to. */
function askLowPrice(cart: Cart, goOn: () => void): TillSheet | null {
  const line = draftsOf(cart).find(needsWordNow);
  return line ? { kind: 'lowPrice', lineId: line.id, goOn } : null;
}

/** Whoever brings goods that are paid has to find the door. */
function askAddress(cart: Cart, goOn: () => void): TillSheet | null {
  const { orderType, delivery } = cart;
  if (!getTillKind().needsAddress || orderType !== 'delivery') return null;
  // What is ordered for another day is fetched.
  if (getVisit(cart)?.sale === null) return null;
  return Object.keys(deliveryDetailsErrors(delivery)).length > 0 ? { kind: 'address', goOn } : null;
}

/** Each payment of such an order begins with it: how much is paid now is the first thing a customer hears. */
function askAhead(cart: Cart, goOn: () => void): TillSheet | null {
  const isSaid = saidFor === cart.epoch;
  saidFor = undefined;
  if (isSaid || !hasAhead(cart)) return null;
  const said = () => {
    saidFor = cart.epoch;
    goOn();
  };
  return { kind: 'ahead', goOn: said };
}
let saidFor: number | undefined;
