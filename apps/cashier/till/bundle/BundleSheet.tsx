import type { CatalogItem } from '@meradin/wire/catalog/items';
import { isSent } from '../../cart/cart';
import { getCart, useCart } from '../../cart/cartStore';
import { unitPrice } from '../../cart/newLine';
import { partsOfPackage } from '../../cart/partsOf';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { askNumbers } from '../line/askNumbers';
import { closeSheet } from '../sheets';
import { addBundle, changeBundle } from './addBundle';
import { BundleCfgOverlay } from './BundleCfgOverlay';
import type { BundleResult } from './bundleResult';

/** With a `lineId` it changes what is in that package of the order. */
export function BundleSheet({ item, name, lineId }: { item: CatalogItem; name: string; lineId?: string }) {
  const t = useT();
  const toast = useToast();
  const orderType = useCart((cart) => cart.orderType);
  const platform = useCart((cart) => cart.platform);
  return (
    <BundleCfgOverlay
      open
      product={{ id: item.id, name, price: unitPrice(item, { orderType, platform }) }}
      item={item}
      parts={lineId === undefined ? undefined : partsOfPackage(getCart().order, lineId)}
      showNote={lineId === undefined}
      onCancel={closeSheet}
      onConfirm={(result) => {
        if (lineId === undefined) {
          closeSheet();
          void sell(item, result);
          return;
        }
        // It may have gone to the kitchen while the sheet was open.
        if (isSent(getCart(), lineId)) toast.show(t('toast.confirmedNotEditable'), { tone: 'warn' });
        else void change(item, lineId, result);
        closeSheet();
      }}
    />
  );
}

async function sell(item: CatalogItem, result: BundleResult): Promise<void> {
  if (await addBundle(item, result)) askForNumbers(result);
}

async function change(item: CatalogItem, lineId: string, result: BundleResult): Promise<void> {
  if (await changeBundle(item, lineId, result)) askForNumbers(result);
}

/** A telephone in a package has a number, too. */
function askForNumbers({ children }: BundleResult): void {
  const numbered = new Set(getCart().order.flatMap(({ id, serialNos }) => (serialNos?.length ? id : [])));
  askNumbers(
    children
      .filter(({ localId, option }) => option.item.tracks_serials && !numbered.has(localId))
      .map(({ localId, itemVariantID, option }) => ({
        lineId: localId,
        sizeId: itemVariantID,
        item: option.item,
      })),
  );
}
