/** As it is shown; people type the same station in many ways. */
export const cleanStation = (name: string | null | undefined): string =>
  (name ?? '').trim().replace(/\s+/g, ' ');

/** Stands where a station would: nobody makes it, such as the jars on a restaurant's shelf. */
export const NOT_MADE = '-';
export const isNotMade = (station: string | null | undefined): boolean => cleanStation(station) === NOT_MADE;

/** Stands where a station would: the main kitchen makes it, whatever its category says. */
export const MAIN_KITCHEN = '*';
export const isMainKitchen = (station: string | null | undefined): boolean =>
  cleanStation(station) === MAIN_KITCHEN;

/** "Bar", " bar " and "BAR" are one station. */
export const stationKey = (name: string | null | undefined): string =>
  isNotMade(name) || isMainKitchen(name) ? '' : cleanStation(name).toLowerCase();

/** What a station is called now that somebody has chosen by an earlier name; undefined where it needn't follow. */
export function renamedStation(
  station: string,
  {
    known,
    renamed = {},
  }: { known: readonly string[]; renamed?: Readonly<Record<string, string>> | undefined },
): string | undefined {
  const isKnown = known.some((name) => stationKey(name) === stationKey(station));
  return isKnown ? undefined : renamed[stationKey(station)];
}

const STATION_MAX_DEPTH = 8;

export interface StationCategory {
  kitchen_station?: string;
  parent_id?: string;
  archived_at?: string;
}

/** An item's own station, else the nearest one above it; empty for the main kitchen. */
export function resolveStation(
  own: string | null | undefined,
  categoryId: string | null | undefined,
  categories: { get(id: string): StationCategory | undefined },
): string {
  if (own?.trim()) return isMainKitchen(own) ? '' : own.trim();
  let id = categoryId;
  for (let depth = 0; id && depth <= STATION_MAX_DEPTH; depth++) {
    const category = categories.get(id);
    if (!category || category.archived_at || isMainKitchen(category.kitchen_station)) return '';
    if (category.kitchen_station?.trim()) return category.kitchen_station.trim();
    id = category.parent_id;
  }
  return '';
}
