/*
 * Decides what a long press on a product should do and leaves the doing to the caller.
 */
import type { CapabilityKey } from '@meradin/domain/access/matrix';
import { isTempOutActive } from '@meradin/domain/catalog/availability';
import { dateNow } from '../../api/http/serverClock';
import type { CatalogProduct } from '../catalogProduct';

export const TEMP_OUT_CAPABILITY: CapabilityKey = 'menu.item.edit';

export const isProductTempOut = ({ tempOutUntil }: Pick<CatalogProduct, 'tempOutUntil'>, now = dateNow()) =>
  isTempOutActive(tempOutUntil, now);

/** What a long press on a tile leads to. */
export function tempOutLongPress(
  product: Pick<CatalogProduct, 'id' | 'tempOutUntil'>,
  mayEdit: boolean,
  now = dateNow(),
): 'ignore' | 'denied' | 'restore' | 'sheet' {
  // Comes before the question of rights, so a tile without an id stays silent even for somebody
  // who may not edit.
  if (!product.id) return 'ignore';
  if (!mayEdit) return 'denied';
  // A sold-out time alone is not enough: it must still be active at `now`, or the sheet for a new
  // mark opens.
  return isProductTempOut(product, now) ? 'restore' : 'sheet';
}
