import { refreshCatalog } from '../catalog/catalogStore';
import { pillSlots } from '../shell/sync/useSyncPill';

/** Once, when the program starts. */
export function startSync(): void {
  pillSlots.refreshCatalog = refreshCatalog;
}
