import { invalidateItemsCache } from '../api/catalog/items';
import { createChannel } from '../platform/createChannel';

const written = createChannel('catalog written');

/** Tells open tills that something was written which changes what they sell. */
export const notifyTillCatalogWritten = () => written.emit();
export const notifyOutletVisibilityWritten = notifyTillCatalogWritten;
export const onOutletVisibilityWritten = (listener: () => void) => written.subscribe(listener);

/** After every write to an item: the next read asks the server, and the open grid follows at once. */
export function itemWritten(): void {
  invalidateItemsCache();
  notifyTillCatalogWritten();
}
