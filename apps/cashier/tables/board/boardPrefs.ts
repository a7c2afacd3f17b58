import { getStringSync, setStringSync } from '../../api/storage/fastStorage';
import { ALL_AREAS } from '../areas/areaKeys';

const areaKeyOf = (outletId: string) => `meradin.cashier.boardArea.v1.${outletId}`;

/** The area whose tables this device has shown last. */
export function loadAreaTab(outletId: string): string {
  try {
    return getStringSync(areaKeyOf(outletId)) || ALL_AREAS;
  } catch {
    return ALL_AREAS;
  }
}

export function saveAreaTab(outletId: string, area: string): void {
  try {
    setStringSync(areaKeyOf(outletId), area);
  } catch (error) {
    console.warn('tables: the area is remembered only until the next start', error);
  }
}
