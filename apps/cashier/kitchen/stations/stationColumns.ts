import { pickName } from '@meradin/domain/catalog/localizedName';
import { stationKey } from '@meradin/domain/kitchen/station';
import type { StationBoard } from '@meradin/wire/kitchen/kitchenStations';
import { DEFAULT_STATION, KITCHEN_STATION, type PrinterDevice } from '../../printer/printerDevice';
import type { StationChange, StationMap } from '../../printer/registry';

/** The column of what no station makes. */
export const OTHERS = '';

export interface StationEntry {
  kind: 'category' | 'item' | 'uncategorized';
  id: string;
  name: string;
  count: number;
  /** Of a category: how many items it has, when some go elsewhere. */
  of?: number;
  /** The category that an item belongs to, or that a category takes its station from. */
  from?: string;
  /** It follows the category above: only that one can be moved. */
  inherits?: true;
}

export interface StationColumn {
  station: string;
  menuCount: number;
  /** Its own, or the one that it shares with others. */
  printer: { own: boolean; device: PrinterDevice | null };
  entries: StationEntry[];
}

export function buildStationColumns(
  board: StationBoard,
  pairings: StationMap,
  locale: string,
): StationColumn[] {
  const categories = new Map(board.categories.map((category) => [category.id, category]));
  const nameOf = (id: string | undefined) => {
    const category = id === undefined ? undefined : categories.get(id);
    return category && pickName(category, locale);
  };
  const own = new Map(namedPairings(pairings).map(([name, device]) => [stationKey(name), device]));
  const shared = pairings[KITCHEN_STATION] ?? pairings[DEFAULT_STATION] ?? null;

  const entriesOf = (key: string): StationEntry[] => [
    ...board.categories
      .filter((category) => stationKey(category.effective_station) === key)
      .map((category): StationEntry => {
        const inherits = !category.own_station && category.effective_station !== '' && category.parent_id;
        return {
          kind: 'category',
          id: category.id,
          name: pickName(category, locale),
          count: category.in_station_count,
          ...(category.in_station_count < category.item_count && { of: category.item_count }),
          ...(inherits && { inherits: true, from: nameOf(category.parent_id) }),
        };
      }),
    ...board.item_overrides
      .filter(({ station }) => stationKey(station) === key)
      .map(
        (item): StationEntry => ({
          kind: 'item',
          id: item.item_id,
          name: pickName(item, locale),
          count: 1,
          from: nameOf(item.category_id),
        }),
      ),
  ];
  const others = entriesOf('');
  const rest = board.unassigned_count - others.reduce((sum, { count }) => sum + count, 0);
  if (rest > 0) others.push({ kind: 'uncategorized', id: '', name: '', count: rest });
  return [
    ...board.stations.map(({ name, menu_count }) => {
      const device = own.get(stationKey(name));
      return {
        station: name,
        menuCount: menu_count,
        printer: { own: device !== undefined, device: device ?? shared },
        entries: entriesOf(stationKey(name)),
      };
    }),
    {
      station: OTHERS,
      menuCount: board.unassigned_count,
      printer: { own: false, device: shared },
      entries: others,
    },
  ];
}

const namedPairings = (pairings: StationMap) =>
  Object.entries(pairings).filter(([name]) => name !== DEFAULT_STATION && name !== KITCHEN_STATION);

/** Null gives up the station's own printer. However the station was typed before, it is paired once afterwards. */
export function printerChanges(
  pairings: StationMap,
  station: string,
  device: PrinterDevice | null,
): StationChange[] {
  if (station === OTHERS) return device ? [{ station: KITCHEN_STATION, device }] : [];
  const others = namedPairings(pairings).filter(
    ([name]) => name !== station && stationKey(name) === stationKey(station),
  );
  return [...others.map(([name]) => ({ station: name, device: null })), { station, device }];
}

/** The printer goes with the station when that gets another name. */
export function renamedPrinter(pairings: StationMap, from: string, to: string): StationChange[] {
  const old = namedPairings(pairings).filter(([name]) => stationKey(name) === stationKey(from));
  const device = old[0]?.[1];
  if (!device || (old.length === 1 && old[0]![0] === to)) return [];
  return [
    ...old.filter(([name]) => name !== to).map(([name]) => ({ station: name, device: null })),
    { station: to, device },
  ];
}
