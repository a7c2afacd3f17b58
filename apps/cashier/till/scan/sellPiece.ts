/*
 * Sells a single piece by its own number, which only the server can resolve. The caller asks
 * mayBePiece first, then hands sellPiece the miss to show if the server doesn't know the number
 * either. The cart's epoch is read before the request and compared after it, so a late answer
 * neither adds to the next customer's order nor shows them a miss.
 */
import { isEan13 } from '@meradin/domain/catalog/isEan13';
import { pickName } from '@meradin/domain/catalog/localizedName';
import { apiErrorCode } from '../../api/http/errors';
import { translateApiError } from '../../api/http/translateApiError';
import { currentStatus } from '../../api/online/onlineStatus';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { lookupSerial } from '../../api/stock/serials';
import { addSerialLines } from '../../cart/addItem';
import { getCart } from '../../cart/cartStore';
import { getCatalog } from '../../catalog/useCatalog';
import { currentLocale, type Translate } from '../../i18n/translate';
import { choiceSheet } from '../menu/choiceSheet';
import { openSheet } from '../sheets';
import { clearMiss, type ScanMiss, showMiss } from './scanMiss';

const numberedGoods = () => [...getCatalog().itemsById.values()].filter((item) => item.tracks_serials);

/** A barcode is that of goods; for others the server is asked, where anything here has a number of its own. */
export const mayBePiece = (code: string): boolean =>
  code !== '' && !isEan13(code) && currentStatus() === 'online' && numberedGoods().length > 0;

/** Adds the one piece that has this number. Answers whether it did, and says why not. */
export async function sellPiece(serial: string, miss: ScanMiss, t: Translate): Promise<boolean> {
  const { epoch } = getCart();
  const refuse = (why: ScanMiss) => {
    showMiss(why);
    return false;
  };
  try {
    const piece = await lookupSerial(serial);
    // The next customer hasn't taken it.
    if (getCart().epoch !== epoch) return false;
    const { variantsOf, categoryById } = getCatalog();
    const { serial_no, status, outlet_id, item_variant_id } = piece;
    // The server names a variant, not an item. It is either an item's sole variant or one of its
    // sizes, so both are compared.
    const item = numberedGoods().find(
      ({ id, sole_variant_id }) =>
        sole_variant_id === item_variant_id || variantsOf(id).some((size) => size.id === item_variant_id),
    );
    // The name comes from the server's answer, as there may be no item here to take it from.
    if (!item || !categoryById.has(item.id))
      return refuse({ text: t('shop.scanHiddenTpl', { name: piece.item_name }) });
    if (status === 'sold') return refuse({ text: t('serial.soldTpl', { serial: serial_no }) });
    if (status === 'written_off' || outlet_id !== getTillOutlet()?.id)
      return refuse({ text: t('error.code.serialNotInStock', { serial: serial_no }) });
    // A number stands for one piece, so a second scan of it is refused instead of counted up.
    if (getCart().order.some(({ itemId, serialNos }) => itemId === item.id && serialNos?.includes(serial_no)))
      return refuse({ text: t('serial.inCartTpl', { serial: serial_no }) });
    clearMiss();
    const sizes = variantsOf(item.id);
    const size = sizes.length > 1 ? sizes.find(({ id }) => id === item_variant_id) : undefined;
    const name = pickName(item, currentLocale());
    const sheet = choiceSheet(item, name, size?.id);
    // Options have to be chosen first.
    if (sheet && sheet.kind !== 'serial') openSheet(sheet);
    else addSerialLines(item, size, [serial_no]);
    // True also where only a sheet was opened: the scan counts as taken before there is a line.
    return true;
  } catch (error) {
    // A failure that comes after the customer has changed stays silent.
    if (getCart().epoch !== epoch) return false;
    return refuse(
      apiErrorCode(error) === 'serial_not_found'
        ? miss
        : { text: translateApiError(error, t, 'common.retry') },
    );
  }
}
