import { addItem } from '../../cart/addItem';
import { refreshCatalogCache } from '../../catalog/catalogStore';
import { QuickItemSheet } from '../../catalog/quickItem/QuickItemSheet';
import { closeSheet } from '../sheets';
import { clearMiss } from './scanMiss';
import { useRing } from './useRing';

/** Registers what a customer holds and sells it at once; also when another till was quicker to register it. */
export function SellNewItem({ barcode }: { barcode: string }) {
  const ring = useRing();
  return (
    <QuickItemSheet
      barcode={barcode}
      onClose={closeSheet}
      onCreated={(item) => {
        void addItem(item, {});
        clearMiss();
        closeSheet();
      }}
      onListed={async () => {
        await refreshCatalogCache();
        closeSheet();
        ring(barcode);
      }}
    />
  );
}
