import { preorderOn } from '@meradin/domain/outlet/serviceFeatures';
import { leftToOrder } from '@meradin/domain/stock/leftToOrder';
import { oversellAllowed } from '@meradin/domain/stock/oversellAllowed';
import {
  type CapQuestion,
  type CapScope,
  capRoom,
  capScope,
  decideStockCap,
  stockCapRefusal,
} from '@meradin/domain/stock/stockCap';
import { type StockSnapshot, sum } from '@meradin/domain/stock/stockSnapshot';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { currentStatus } from '../api/online/onlineStatus';
import { getTillOutlet } from '../api/outlet/useTillOutlet';
import { refreshInventoryLevelsCache } from '../api/stock/inventoryLevels';
import { fetchItemStock, freeStock, getStockMap } from '../api/stock/stockMap';
import { raceWithTimeout } from '../api/write/acknowledgement';
import type { PreorderMark } from '../order/cartLine';
import { getTillKind } from '../order/tillKind';
import { createChannel } from '../platform/createChannel';
import { createStore } from '../platform/createStore';
import { draftsOf } from './cart';
import { getCart } from './cartStore';

export interface WantedGoods {
  item: Pick<CatalogItem, 'id' | 'name_localized' | 'is_inventory_tracked' | 'weight_unit_label' | 'kind'> &
    Partial<Pick<CatalogItem, 'dual_unit' | 'member' | 'paket' | 'preorder_enabled' | 'preorder_lead_days'>>;
  sizeId?: string | undefined;
  adding: number;
  /** The line whose goods go back to the shelf for them. */
  insteadOf?: string;
  /** Ordered for another day, so nothing leaves the shelf for them. */
  isAhead?: boolean;
  /** Of a package, which can't be ordered for another day in parts. */
  isPart?: boolean;
}

/** Puts the goods into the cart; with a mark as ordered for another day. */
type Add = (mark?: PreorderMark) => void;

/** What takes the order on from here. */
export type OrderPress = 'send' | 'pay' | 'park';

export interface StockRefusal extends WantedGoods {
  available: number;
  /** How many more there are, on bills that aren't paid yet. */
  held: number;
  /** How many of those wait for customers who have ordered them. */
  kept: number;
  /** Nobody could look anew. */
  stale: boolean;
  /** The outlet sells past its stock: whoever has them in their hands may take them. */
  mayTake: boolean;
  /** Sells it all the same, and more of it for as long as this cart lasts. */
  sellAnyway: () => void;
  /** Orders it for a day on which there is more of it, where that can be done. */
  orderAhead?: (mark: PreorderMark) => void;
  /** What was pressed since, and has waited for the answer: whoever did must read what became of that, too. */
  pressed?: OrderPress;
}

const refused = createChannel<StockRefusal>('stock refusals');
export const onStockRefusal = refused.subscribe;

/** What somebody who may has let go past the stock. It ends with the cart. */
const lifted = createStore<{ epoch: number; itemIds: readonly string[] }>({ epoch: -1, itemIds: [] });
const isLifted = (itemId: string) =>
  lifted.get().epoch === getCart().epoch && lifted.get().itemIds.includes(itemId);

/** Whoever holds the goods in their hands doesn't wait longer for a fresh figure. */
const PATIENCE_MS = 3_000;

interface GoodsScope extends CapScope {
  held: number;
  kept: number;
}

type Goods = Omit<WantedGoods, 'adding'>;

function shelfOf({ item, sizeId, insteadOf }: Goods, fresh?: StockSnapshot) {
  const snapshot = fresh ?? getStockMap(getTillOutlet()?.id ?? '').get(item.id);
  // What the kitchen has lies on an open bill, and is off the shelf.
  const itemLines = draftsOf(getCart())
    .filter(
      // What is ordered for later takes nothing from the shelf.
      ({ id, itemId, isOpenItem, preorderMark }) =>
        itemId === item.id && !isOpenItem && !preorderMark && id !== insteadOf,
    )
    .map(({ itemVariantId, qty }) => ({ variantId: itemVariantId, qty }));
  const isOfSize = ([id]: readonly [string, unknown]) => !sizeId || id === sizeId;
  const held = [...(snapshot?.openBills ?? [])].filter(isOfSize);
  const ordered = [...(snapshot?.ordered ?? [])].filter(isOfSize);
  return {
    stock: freeStock(item.id, snapshot),
    variantId: sizeId ?? null,
    itemLines,
    held: sum(held.map(([, qty]) => qty)),
    kept: sum(ordered.map(([, { kept }]) => kept)),
  };
}

/** The figure that the goods are held against, and how many of them lie in the cart. */
export function scopeOf(goods: Goods, fresh?: StockSnapshot): GoodsScope {
  const { held, kept, ...shelf } = shelfOf(goods, fresh);
  return { ...(getTillKind().capsStock ? capScope(shelf) : guestScope(shelf)), held, kept };
}

/** In a café, the same figure that decides whether guests can order it by themselves. */
function guestScope({ stock, variantId, itemLines }: Parameters<typeof capScope>[0]): CapScope {
  const quantity = leftToOrder(stock, variantId ?? undefined);
  const isSized = stock && stock.byVariant.size > 1;
  return {
    stock: Number.isFinite(quantity) ? { quantity } : undefined,
    inCart: sum(itemLines.filter((line) => !isSized || line.variantId === variantId).map(({ qty }) => qty)),
  };
}

/** How much more may be weighed; undefined where nothing limits that. */
export const weighStockLeftFor = (goods: Goods): number | undefined =>
  capRoom({ ...shelfOf(goods), allowOversell: !isStockCapped(goods.item) || isLifted(goods.item.id) })?.left;

export async function freshScopeOf(goods: Goods): Promise<GoodsScope> {
  const outletId = getTillOutlet()?.id ?? '';
  const read = await raceWithTimeout(fetchItemStock(outletId, goods.item.id), PATIENCE_MS);
  if (read.kind === 'timeout') throw new Error('stock: no answer in time');
  return scopeOf(goods, read.result);
}

export const isStockCapped = (item: WantedGoods['item']): boolean =>
  getTillKind().capsStock && item.is_inventory_tracked && !oversellAllowed(getTillOutlet());

/** Where more may be sold than there is, it is still asked whether the customer waits for a new one. */
const isAsked = ({ item, isPart }: WantedGoods): boolean =>
  getTillKind().capsStock
    ? isStockCapped(item) || (item.is_inventory_tracked && !isPart && canOrderAhead(item))
    : !oversellAllowed(getTillOutlet());

/** Whether customers can order it when it is out: what is weighed and counted in pieces comes as it comes. */
export const canOrderAhead = ({ kind, dual_unit, member, paket }: WantedGoods['item']): boolean =>
  preorderOn(getTillOutlet()) && kind !== 'bundle' && !dual_unit && !member && !paket;

/**
 * The one way past the shelf: calls `add` at once, or when a fresh look at the stock has found enough for this very
 * cart. Answers whether it was called, at once where that is known.
 */
export function whenStockAllows(goods: WantedGoods, add: Add): true | Promise<boolean> {
  const { item, adding, isAhead } = goods;
  const asked = isAsked(goods) &&
    !isAhead &&
    !isLifted(item.id) && { ...scopeOf(goods), adding, allowOversell: false };
  if (asked && stockCapRefusal(asked)) return lookAnew(goods, asked, add);
  add();
  return true;
}

/** Each with the epoch of its cart. */
const looks = new Map<Promise<boolean>, number>();
const looksNow = () => [...looks].flatMap(([end, epoch]) => (epoch === getCart().epoch ? end : []));

/** Somebody has tapped goods that aren't in the cart yet. */
export const isLooking = () => looksNow().length > 0;

/** All that was tapped is in the cart by then, or can't be had. One look may lead to the next. */
export async function whenLooked(): Promise<void> {
  while (isLooking()) await Promise.all(looksNow());
}

let waitingPress: OrderPress | undefined;

/**
 * Whoever pays right after a tap pays for that, too. Answers whether the press goes on: the kitchen gets the rest also
 * without what has run out, unless the cashier is asked about it. They are told either way.
 */
export async function whenAllAreAdded(press: OrderPress): Promise<boolean> {
  const { epoch } = getCart();
  let goesOn = true;
  const end = onStockRefusal(({ orderAhead }) => {
    if (press !== 'send' || orderAhead) goesOn = false;
  });
  waitingPress = press;
  try {
    await whenLooked();
  } finally {
    waitingPress = undefined;
    end();
  }
  return goesOn && getCart().epoch === epoch;
}

function lookAnew(...about: Parameters<typeof look>): Promise<boolean> {
  const end = look(...about).finally(() => looks.delete(end));
  looks.set(end, getCart().epoch);
  return end;
}

async function look(goods: WantedGoods, asked: CapQuestion & GoodsScope, add: Add): Promise<boolean> {
  const { epoch } = getCart();
  let { held, kept } = asked;
  const decision = await decideStockCap({
    ...asked,
    online: currentStatus() === 'online',
    refetch: async () => {
      const fresh = await freshScopeOf(goods);
      ({ held, kept } = fresh);
      return fresh;
    },
  });
  // The next customer gets nothing that was scanned for this one.
  const isSameCart = () => getCart().epoch === epoch;
  if (!isSameCart()) return false;
  if (decision.kind === 'ok') {
    const outletId = getTillOutlet()?.id;
    if (outletId) void refreshInventoryLevelsCache(outletId);
    add();
    return true;
  }
  const sellAnyway = () => {
    if (!isSameCart()) return;
    lifted.set((now) => ({
      epoch,
      itemIds: [...(now.epoch === epoch ? now.itemIds : []), goods.item.id],
    }));
    add();
  };
  const orderAhead = (mark: PreorderMark) => isSameCart() && add(mark);
  refused.emit({
    ...goods,
    ...decision,
    held,
    kept,
    sellAnyway,
    mayTake: !isStockCapped(goods.item),
    ...(!goods.isPart && canOrderAhead(goods.item) && { orderAhead }),
    pressed: waitingPress,
  });
  return false;
}

/** The same for the parts of a package: it is sold with all of them or not at all. */
export function whenStockAllowsParts(
  parts: readonly WantedGoods[],
  add: () => void,
): true | Promise<boolean> {
  // The same goods may be in it twice.
  const goods = new Map<string, WantedGoods>();
  for (const part of parts) {
    const key = `${part.item.id} ${part.sizeId}`;
    goods.set(key, { ...part, isPart: true, adding: part.adding + (goods.get(key)?.adding ?? 0) });
  }
  return whenAllAllow([...goods.values()], add);
}

function whenAllAllow([first, ...others]: readonly WantedGoods[], add: () => void): true | Promise<boolean> {
  if (!first) {
    add();
    return true;
  }
  let rest: true | Promise<boolean> = true;
  const isThere = whenStockAllows(first, () => {
    rest = whenAllAllow(others, add);
  });
  return isThere === true ? rest : isThere.then(async (wasAdded) => wasAdded && (await rest));
}
