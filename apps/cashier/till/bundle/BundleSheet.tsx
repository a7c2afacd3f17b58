import type { CatalogItem } from '@meradin/wire/catalog/items';
import { useCart } from '../../cart/cartStore';
import { unitPrice } from '../../cart/newLine';
import { closeSheet } from '../sheets';
import { addBundle } from './addBundle';
import { BundleCfgOverlay } from './BundleCfgOverlay';

export function BundleSheet({ item, name }: { item: CatalogItem; name: string }) {
  const orderType = useCart((cart) => cart.orderType);
  const platform = useCart((cart) => cart.platform);
  return (
    <BundleCfgOverlay
      open
      product={{ id: item.id, name, price: unitPrice(item, { orderType, platform }) }}
      showNote
      onCancel={closeSheet}
      onConfirm={(result) => {
        addBundle(item, result);
        closeSheet();
      }}
    />
  );
}
