import type { CatalogMaps } from '../catalog/catalogMaps';
import { showStoredCatalog } from '../catalog/catalogStore';
import { getCatalog } from '../catalog/useCatalog';

/** Just after a start, what the last run knew. Null when that is nothing: lines then say what they know themselves. */
export function kitchenCatalog(): CatalogMaps | null {
  showStoredCatalog();
  const catalog = getCatalog();
  return catalog.status === 'ok' ? catalog : null;
}
