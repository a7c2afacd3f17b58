/*
 * Works out how much of an item the cart may still take, and which text explains a refusal. A
 * question goes through limitOf, which gives the stock figure to keep to and what the cart already
 * holds against it, or null when nothing limits the add. stockRoomToAdd turns that pair into room
 * left and stockCapReached into a verdict on one add, so both judge by the same numbers. The toast
 * functions work on plain numbers and don't look at the stock again.
 */
import { type CapRoom, scopeOfSizes } from './stockCap.ts';
import { type FreeStock, roundQuantity, sum } from './stockSnapshot.ts';
import { stockNotCounted } from './tileStock.ts';

export interface TillCapLine {
  id?: string;
  itemId: string;
  itemVariantId?: string | null;
  qty: number;
}

/** An add at the till, asked of everything that the till knows. */
export interface TillCapQuestion {
  itemId: string | null | undefined;
  variantId?: string | null;
  tracked: boolean;
  stock: ReadonlyMap<string, FreeStock>;
  order: readonly TillCapLine[];
  allowOversell?: boolean;
}

/** What the item's lines in the cart come to. */
export const cartQtyOfItem = (order: readonly TillCapLine[], itemId: string | null | undefined): number =>
  itemId ? sum(order.filter((line) => line.itemId === itemId).map(({ qty }) => qty)) : 0;

function limitOf(asked: TillCapQuestion): { figure: number; inCart: number } | null {
  const { itemId, variantId, tracked, order, allowOversell } = asked;
  const snapshot = itemId ? asked.stock.get(itemId) : undefined;
  // Null means no limit and must stay apart from a figure of 0, which blocks every add.
  if (!tracked || allowOversell || !snapshot || snapshot.neverCounted) return null;
  // With fewer than two sizes, a counted item is limited as a whole, and its cart lines count
  // whatever variant they carry.
  if (snapshot.byVariant.size < 2 && !stockNotCounted(snapshot)) {
    return { figure: snapshot.quantity, inCart: cartQtyOfItem(order, itemId) };
  }
  const itemLines = order
    .filter((line) => line.itemId === itemId)
    .map((line) => ({ variantId: line.itemVariantId, qty: line.qty }));
  // Otherwise the limit depends on the size asked for; no stock in that scope means no limit.
  const { stock, inCart } = scopeOfSizes(snapshot, variantId, itemLines);
  return stock ? { figure: stock.quantity, inCart } : null;
}

export function stockRoomToAdd(asked: TillCapQuestion): CapRoom | null {
  const limit = limitOf(asked);
  // A cart already over the figure, say 3 against 2, leaves 0 and not -1, while inCart keeps the
  // real 3.
  return limit && { left: roundQuantity(Math.max(0, limit.figure - limit.inCart)), inCart: limit.inCart };
}

/** How many more may be added; null where nothing limits them. */
export const stockLeftToAdd = (asked: TillCapQuestion): number | null => stockRoomToAdd(asked)?.left ?? null;

/** The same for a line that is weighed anew. */
export const reweighStockLeft = ({ lineId, ...asked }: TillCapQuestion & { lineId: string }): number | null =>
  stockLeftToAdd({ ...asked, order: asked.order.filter(({ id }) => id !== lineId) });

export interface CapReached {
  /** What the cart may hold. */
  remaining: number;
  /** By other open bills. */
  held?: number;
}

/** Null when the add passes. */
export function stockCapReached({
  adding = 1,
  ...asked
}: TillCapQuestion & { adding?: number }): CapReached | null {
  const limit = limitOf(asked);
  // Quantities may be fractions, and 0.1 + 0.2 comes out above 0.3 in floating point, so the sum
  // is rounded before it is compared. Landing exactly on the figure passes.
  if (!limit || roundQuantity(limit.inCart + Math.max(1, adding)) <= limit.figure) return null;
  const snapshot = asked.stock.get(asked.itemId ?? '');
  // The same condition as in limitOf: heldInOpenBills belongs to the whole item, so it is told
  // only when the figure does too. Keep both in step.
  const isWhole = snapshot && snapshot.byVariant.size < 2 && !stockNotCounted(snapshot);
  const held = isWhole ? snapshot.heldInOpenBills : undefined;
  // A held of 0 or undefined spreads to nothing, so the key is then absent.
  return { remaining: limit.figure, ...(held && { held }) };
}

/** The text that tells why nothing was added. */
export const stockCapToast = (remaining: number, inCart: number) =>
  inCart < remaining
    ? 'toast.stockLeftTpl'
    : inCart > 0
      ? 'toast.stockLimitTpl'
      : 'products.outOfStockToastTpl';

export function stockCapToastArgs(name: string, remaining: number, inCart: number, held = 0) {
  const atLeastNone = Math.max(0, remaining);
  // Other bills are to blame only when the cart has no room left; with room, the text below tells
  // how much.
  if (held > 0 && inCart >= remaining) {
    return inCart > 0
      ? ({ key: 'toast.stockLimitHeldTpl', params: { name, remaining: atLeastNone, held } } as const)
      : ({ key: 'products.outOfStockHeldToastTpl', params: { name, held } } as const);
  }
  const key = stockCapToast(remaining, inCart);
  return key === 'toast.stockLeftTpl'
    ? ({ key, params: { name, left: roundQuantity(Math.max(0, remaining - inCart)) } } as const)
    : ({ key, params: { name, remaining: atLeastNone } } as const);
}
