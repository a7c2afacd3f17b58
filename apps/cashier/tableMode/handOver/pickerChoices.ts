/*
 * Finds tables for the picker and remembers on the device what was picked and how the picker was
 * shown. Searching works only on the rows it is given. Whatever is read from storage is checked
 * first, and a failed read or write falls back or is logged, so the picker works without its
 * memory.
 */
import type { FloorTable } from '@meradin/wire/tables/tables';
import { getStringSync, setStringSync } from '../../api/storage/fastStorage';
import { zoneKeyForArea } from '../../tables/areas/areaKeys';
import { compareTableCode } from '../../tables/areas/tableCodes';
import { displayableArea } from '../../tables/areas/zones';

type Table = Pick<FloorTable, 'id' | 'code' | 'area'>;

const normal = (text: string) => text.trim().toLowerCase();

/** Those whose code begins with it first, then those of an area that has it in its name. */
export function searchTables<Row extends Table>(
  tables: readonly Row[],
  query: string,
  labelOf: (zone: string, typed?: string) => string,
): Row[] {
  // Sorts a copy, since sort changes the array in place and the rows belong to the caller. Both
  // filters below keep this order.
  const sorted = [...tables].sort(compareTableCode);
  const sought = normal(query);
  if (!sought) return sorted;
  const byCode = sorted.filter(({ code }) => normal(code).startsWith(sought));
  const byArea = sorted.filter(
    (table) =>
      !byCode.includes(table) &&
      normal(labelOf(zoneKeyForArea(table.area), displayableArea(table.area))).includes(sought),
  );
  return [...byCode, ...byArea];
}

/** Whoever types a whole code has chosen. */
export function tableWithCode<Row extends Table>(tables: readonly Row[], query: string): Row | undefined {
  const sought = normal(query);
  // Without the check on sought, a blank query would choose a table whose code is blank.
  const same = tables.filter(({ code }) => sought && normal(code) === sought);
  // Two tables may share a code but for case, such as t1 and T1. Then nothing is chosen and the
  // user has to pick.
  return same.length === 1 ? same[0] : undefined;
}

const RECENT = 4;
const recentKey = (outletId: string) => `meradin.meja.recent.${outletId}`;

/** Where this device was last, the latest first. */
export function readRecentTables(outletId: string): string[] {
  try {
    const stored: unknown = JSON.parse(getStringSync(recentKey(outletId)) ?? '[]');
    return Array.isArray(stored) ? stored.filter((id) => typeof id === 'string').slice(0, RECENT) : [];
  } catch {
    return [];
  }
}

export function rememberRecentTable(outletId: string, tableId: string): void {
  const others = readRecentTables(outletId).filter((id) => id !== tableId);
  keep(recentKey(outletId), JSON.stringify([tableId, ...others].slice(0, RECENT)));
}

const VIEW_KEY = 'meradin.meja.pickerView';
export type PickerView = 'grid' | 'denah';

export function readPickerView(): PickerView {
  try {
    // Anything but the exact word "denah" means the grid, also when nothing was stored.
    return getStringSync(VIEW_KEY) === 'denah' ? 'denah' : 'grid';
  } catch {
    return 'grid';
  }
}

export const savePickerView = (view: PickerView): void => keep(VIEW_KEY, view);

function keep(key: string, text: string): void {
  try {
    setStringSync(key, text);
  } catch (error) {
    console.warn('table mode: a choice was not kept', error);
  }
}
