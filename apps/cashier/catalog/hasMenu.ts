import { getCatalog } from './useCatalog';

/** Whether there is anything to choose from; while nobody knows, yes. */
export function hasMenu(): boolean {
  const { status, items } = getCatalog();
  return status !== 'ok' || items.length > 0;
}
