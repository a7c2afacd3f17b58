import { isTempOutActive } from '@meradin/domain/catalog/availability';
import { preorderOn } from '@meradin/domain/outlet/serviceFeatures';
import { piecesLeft } from '@meradin/domain/stock/dualUnit';
import type { StockSnapshot } from '@meradin/domain/stock/stockSnapshot';
import {
  anySizeLow,
  tileNotCounted,
  tileSizesOut,
  tileStockFigure,
  tileStockState,
} from '@meradin/domain/stock/tileStock';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { freeStock } from '../../api/stock/stockMap';
import type { CatalogProduct } from '../../catalog/catalogProduct';
import type { Translate } from '../../i18n/translate';
import { fmtStock } from '../../kit/format/quantity';
import { MARKETPLACE_RELEASE } from '../../shell/releaseSwitches';

export interface TileStock {
  /** Switched off for now: a tap adds nothing. */
  off: boolean;
  /** How many there are of what is counted, and of dishes where few can still be made. */
  left?: number;
  /** That needs nobody's attention. */
  isPlenty?: boolean;
  isUncounted?: boolean;
  /** Of what is weighed. */
  unit?: string;
  /** There are none left because other bills hold as many. */
  held?: number;
  /** All of those are kept for customers who have ordered them. */
  isOrdered?: boolean;
  /** The names of the sizes that are out while others are there. */
  sizesOut?: string;
  /** Customers can order what is out. */
  canOrder?: boolean;
  /** So many are wanted for online orders. */
  online?: number;
}

const PLENTY: TileStock = { off: false };
/** Nobody sets a minimum for what is made to order. */
const FEW_DISHES = 5;
const OFF: TileStock = { off: true, left: 0 };

type Kept = Pick<CatalogProduct, 'tempOutUntil' | 'isInventoryTracked' | 'cantFill'> &
  Partial<Pick<CatalogProduct, 'id' | 'kind' | 'weightUnitLabel' | 'preorder'>>;

export function tileStockOf(product: Kept, snapshot?: StockSnapshot): TileStock {
  const shelf = shelfOf(product, snapshot);
  const isOut = !shelf.off && (shelf.left === 0 || shelf.sizesOut !== undefined);
  const stock =
    isOut && product.preorder && preorderOn(getTillOutlet()) ? { ...shelf, canOrder: true } : shelf;
  const online = MARKETPLACE_RELEASE.till && snapshot?.marketplaceHeld;
  return online ? { ...stock, online } : stock;
}

/** Something that nobody has counted is never sold out, and a wrong count never stops a sale. */
function shelfOf(product: Kept, snapshot: StockSnapshot | undefined): TileStock {
  if (product.cantFill || isTempOutActive(product.tempOutUntil)) return OFF;
  if (!snapshot || snapshot.limitedByUnstocked) return PLENTY;
  if (!product.isInventoryTracked && !snapshot.derived) return PLENTY;
  const free = freeStock(product.id ?? '', snapshot);
  const sizesOut = tileSizesOut(free);
  const { kind, qty } = tileStockState({
    tracked: true,
    qty: tileStockFigure(free)?.qty,
    threshold: snapshot.reorderThreshold ?? (snapshot.derived ? FEW_DISHES : null),
    lowAlert: true,
    neverCounted: tileNotCounted(free),
    sizeLow: anySizeLow(free),
    sizeOut: sizesOut !== null,
  });
  const unit = product.kind === 'weight' ? product.weightUnitLabel || 'gram' : undefined;
  if (kind === 'out')
    return {
      off: false,
      left: 0,
      ...(free?.onHand && { held: free.heldInOpenBills, unit }),
      ...(free?.onHand && free.keptForOrders === free.heldInOpenBills && { isOrdered: true }),
    };
  if (sizesOut && kind === 'ok') return { off: false, sizesOut: sizesOut.labels.join(', ') };
  if (snapshot.derived && kind !== 'low') return PLENTY;
  if (kind === 'uncounted') return { off: false, isUncounted: true };
  // Nobody at the counter asks for 2.9 kg of chicken.
  const counted = piecesLeft(snapshot.dual?.values() ?? []);
  const figure =
    counted && counted.pieces > 0 ? { left: counted.pieces, unit: counted.label } : { left: qty, unit };
  return { off: false, ...figure, ...(kind !== 'low' && { isPlenty: true }) };
}

/** "Sisa 3", or nothing for what nobody counts. Only what can't be ordered is "Habis": a count of none stops no sale. */
export function tileStockText(
  t: Translate,
  stock: TileStock,
  /** How many of those held lie on the bill that is open here. */
  here = 0,
): string {
  const { online } = stock;
  return [shelfText(t, stock, here), online ? t('mkord.till.tileHeld', { n: fmtStock(online) }) : '']
    .filter(Boolean)
    .join(' · ');
}

function shelfText(
  t: Translate,
  { off, left, unit, held, isOrdered, sizesOut, canOrder, isUncounted }: TileStock,
  here: number,
): string {
  // A tile has no room for both.
  const none = t(canOrder ? 'preorderCart.tile' : 'till.stockZero');
  if (sizesOut) return `${none}: ${sizesOut}`;
  if (isUncounted) return t('stock.class.uncounted');
  if (left === undefined) return '';
  if (left > 0) return t('till.leftTpl', { n: fmtStock(left, unit) });
  if (held && isOrdered) return t('stock.outOrderedTpl', { held: fmtStock(held, unit) });
  if (held && held > here) return t('stock.outHeldTpl', { held: fmtStock(held - here, unit) });
  if (held) return t('stock.outHereTpl', { held: fmtStock(held, unit) });
  return off ? t('till.soldOut') : none;
}
