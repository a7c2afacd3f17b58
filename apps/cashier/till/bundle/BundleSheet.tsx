/*
 * Shows the contents of one package for choosing and hands the confirmed result on. Without a
 * `lineId` the result goes through `sell` to `addBundle`; with one it goes through `change` to
 * `changeBundle`, provided the line hasn't been sent. Both wait for the cart to be changed before
 * they ask for serial numbers, because `askForNumbers` reads the cart afresh.
 */
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { isSent } from '../../cart/cart';
import { getCart, useCart } from '../../cart/cartStore';
import { partsOfPackage } from '../../cart/partsOf';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { askNumbers } from '../line/askNumbers';
import { closeSheet, getOpenSheet } from '../sheets';
import { addBundle, changeBundle, priceOfSet } from './addBundle';
import { BundleCfgOverlay } from './BundleCfgOverlay';
import type { BundleResult } from './bundleResult';

/** With a `lineId` it changes what is in that package of the order. */
export function BundleSheet(props: { item: CatalogItem; name: string; lineId?: string; goOn?: () => void }) {
  const { item, name, lineId, goOn } = props;
  const t = useT();
  const toast = useToast();
  const orderType = useCart((cart) => cart.orderType);
  const platform = useCart((cart) => cart.platform);
  const line = getCart().order.find(({ id }) => id === lineId);
  const price = priceOfSet(item, { orderType, platform }, line);
  return (
    <BundleCfgOverlay
      open
      product={{ id: item.id, name, price }}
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
        else void change(item, lineId, result, goOn);
        closeSheet();
      }}
    />
  );
}

async function sell(item: CatalogItem, result: BundleResult): Promise<void> {
  if (await addBundle(item, result)) askForNumbers(result);
}

async function change(item: CatalogItem, lineId: string, result: BundleResult, goOn?: () => void) {
  if (!(await changeBundle(item, lineId, result))) return;
  askForNumbers(result);
  // Whatever sheet is open by now goes first, and `goOn` is then not called.
  if (!getOpenSheet()) goOn?.();
}

/** A telephone in a package has a number, too. */
function askForNumbers({ children }: BundleResult): void {
  // Parts are matched by `localId` because `partLine` uses it as the line's id too. A part that
  // kept its numbers in `putParts` isn't asked about again; an empty list counts as having none.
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
