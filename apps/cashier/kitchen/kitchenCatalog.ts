import type { CatalogMaps } from '../catalog/catalogMaps';
import { getCatalog } from '../catalog/useCatalog';

/** Null when nothing has been read: lines then say what they know themselves. */
export function kitchenCatalog(): CatalogMaps | null {
  const catalog = getCatalog();
  return catalog.status === 'ok' ? catalog : null;
}
