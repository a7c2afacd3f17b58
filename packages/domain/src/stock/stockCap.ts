import { type FreeStock, roundQuantity, sum } from './stockSnapshot.ts';

/** A line of the cart, of the item that the cap is about. */
export interface CapLine {
  variantId?: string | null;
  qty: number;
}

type CapFigure = Pick<FreeStock, 'quantity'> &
  Partial<Pick<FreeStock, 'derived' | 'limitedByUnstocked' | 'neverCounted'>>;

/** Which figure limits an add, and what of the cart counts against it. Without a figure there is no limit. */
export interface CapScope {
  stock: CapFigure | undefined;
  inCart: number;
}

export interface CapRoom {
  /** How many more may be added. */
  left: number;
  inCart: number;
}

const NO_CAP: CapScope = { stock: undefined, inCart: 0 };

const quantityOf = (lines: readonly CapLine[]) => sum(lines.map(({ qty }) => qty));

/** The whole item, or the size that is asked for where sizes are counted apart. */
export function capScope(about: {
  stock: FreeStock | undefined;
  variantId?: string | null;
  itemLines: readonly CapLine[];
}): CapScope {
  const { stock, variantId, itemLines } = about;
  if (!stock || stock.byVariant.size < 2 || stock.derived || stock.limitedByUnstocked) {
    return { stock, inCart: quantityOf(itemLines) };
  }
  return scopeOfSizes(stock, variantId, itemLines);
}

/** The same for an item that has several sizes, whatever else it is. */
export function scopeOfSizes(
  stock: FreeStock,
  variantId: string | null | undefined,
  itemLines: readonly CapLine[],
): CapScope {
  const { byVariant, uncountedVariants, neverCounted } = stock;
  if (neverCounted) return NO_CAP;
  const ofSize = (id: string) => quantityOf(itemLines.filter((line) => line.variantId === id));
  if (variantId) {
    const quantity = byVariant.get(variantId);
    return quantity === undefined || uncountedVariants?.has(variantId)
      ? NO_CAP
      : { stock: { quantity }, inCart: ofSize(variantId) };
  }
  if (uncountedVariants) return NO_CAP;
  const free = sum([...byVariant].map(([id, quantity]) => Math.max(0, quantity - ofSize(id))));
  const withoutSize = quantityOf(itemLines.filter((line) => !line.variantId));
  return { stock: { quantity: roundQuantity(Math.max(0, free - withoutSize)) }, inCart: 0 };
}

const isUnlimited = ({ derived, limitedByUnstocked, neverCounted }: CapFigure) =>
  Boolean(derived || limitedByUnstocked || neverCounted);

const figureOf = ({ quantity }: CapFigure) => (Number.isFinite(quantity) ? quantity : 0);

export interface CapQuestion extends CapScope {
  adding: number;
  allowOversell: boolean;
}

/** How many there are, where they don't suffice. */
export function stockCapRefusal(asked: CapQuestion): { available: number } | null {
  const { stock, inCart, adding, allowOversell } = asked;
  if (allowOversell || !stock || adding <= 0 || isUnlimited(stock)) return null;
  const figure = figureOf(stock);
  return roundQuantity(inCart + adding) <= figure ? null : { available: Math.max(0, figure) };
}

export function capRoom(about: {
  stock: FreeStock | undefined;
  variantId?: string | null;
  itemLines: readonly CapLine[];
  allowOversell: boolean;
}): CapRoom | null {
  if (about.allowOversell || !about.stock || isUnlimited(about.stock)) return null;
  const { stock, inCart } = capScope(about);
  return stock ? { left: roundQuantity(Math.max(0, figureOf(stock) - inCart)), inCart } : null;
}

export type CapDecision =
  | {
      kind: 'ok';
      /** Only a new look at the stock has shown that there are enough. */
      refreshed?: true;
    }
  /** `stale`: nobody could look anew. */
  | { kind: 'refused'; available: number; stale: boolean };

/** Looks anew before it refuses, since goods may have come in. */
export async function decideStockCap(
  asked: CapQuestion & { online: boolean; refetch: () => Promise<CapScope> },
): Promise<CapDecision> {
  const refused = stockCapRefusal(asked);
  if (!refused) return { kind: 'ok' };
  const fresh = asked.online ? await asked.refetch().catch(() => null) : null;
  if (!fresh) return { kind: 'refused', ...refused, stale: true };
  const still = stockCapRefusal({ ...asked, ...fresh });
  return still ? { kind: 'refused', ...still, stale: false } : { kind: 'ok', refreshed: true };
}

/** Takes the excess off the newest of the lines that count. */
export function lowerLinesTo<Line extends { qty: number }>(
  lines: readonly Line[],
  counts: (line: Line) => boolean,
  target: number,
): readonly Line[] {
  let excess = roundQuantity(sum(lines.filter(counts).map(({ qty }) => qty)) - Math.max(0, target));
  if (excess <= 0) return lines;
  return [...lines]
    .reverse()
    .flatMap((line) => {
      if (excess <= 0 || !counts(line)) return [line];
      const taken = Math.min(line.qty, excess);
      excess = roundQuantity(excess - taken);
      const qty = roundQuantity(line.qty - taken);
      return qty > 0 ? [{ ...line, qty }] : [];
    })
    .reverse();
}
