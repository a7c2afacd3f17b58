/*
 * Decides what the board shows from three choices: a kind or area, a key figure and a search text.
 * Rental tiles and the café's tables are narrowed apart, the latter grouped by area. A search sets
 * the other two aside for as long as its text isn't blank, without clearing them. Only the kind is
 * saved for the outlet.
 */
import { useState } from 'react';
import { useT } from '../../i18n/I18nProvider';
import { isNamedLike } from '../../tables/areas/boardSections';
import type { useBoardAreas } from '../../tables/areas/useBoardAreas';
import { loadBoardKind, saveBoardKind } from '../../tables/board/boardPrefs';
import type { BoardTable } from '../../tables/board/useTablesBoard';
import { sessionGuest } from '../session/guest';
import { type Kpi, kpiOfTable, kpiOfUnit } from './boardKpi';
import { ALL_KINDS } from './RentalBoardHead';
import type { BoardTile } from './useRentalTiles';

export const areaId = (key: string) => `area:${key}`;

/** Which units and tables the board shows. Who searches, searches everywhere. */
export function usePlaceFilter(about: {
  outletId: string;
  tables: readonly BoardTable[];
  cafe: readonly BoardTable[];
  areas: ReturnType<typeof useBoardAreas>;
  tiles: readonly BoardTile[];
  categoryOf: ReadonlyMap<string, string>;
  /** A plan shows all kinds at once. */
  isPlan: boolean;
}) {
  const { outletId, tables, cafe, areas, categoryOf } = about;
  const t = useT();
  const [kind, setKind] = useState(() => loadBoardKind(outletId));
  // It may have been removed since.
  const isThere =
    [...categoryOf.values()].some((id) => id === kind) || areas.some(({ key }) => areaId(key) === kind);
  // A saved kind that is gone shows everything, but stays in the state, so it counts again if it
  // comes back.
  const category = kind && isThere ? kind : ALL_KINDS;
  const setCategory = (id: string) => {
    setKind(id);
    saveBoardKind(outletId, id);
  };
  const [kpi, setKpi] = useState<Kpi | null>(null);
  const [query, search] = useState('');
  const isSearching = query.trim() !== '';
  // A place is found by its code, the name of whoever plays there or a customer name on one of its
  // bills.
  const isFound = ({ table: { code }, bills }: BoardTable, player = '') =>
    isNamedLike({ code, guests: [player, ...bills.map((bill) => bill.customer_name)].join('\n') }, query);
  // Has to hold the unit of each tile, since the search reads it without a check.
  const places = new Map(tables.map((place) => [place.table.id, place]));
  const shown = about.tiles.filter((each) => {
    const { tableId, session } = each;
    return isSearching
      ? isFound(places.get(tableId)!, session ? sessionGuest(session)?.name : undefined)
      : (about.isPlan || category === ALL_KINDS || categoryOf.get(tableId) === category) &&
          (!kpi || kpiOfUnit(each) === kpi);
  });
  // Areas share the choice with categories and are told apart by the prefix of `areaId`. A chosen
  // category therefore leaves no café section.
  const cafeSections = areas
    .filter(({ key }) => isSearching || category === ALL_KINDS || category === areaId(key))
    .map(({ key, label, ids }) => {
      // Free places are counted on the whole area, before search or key figure narrow it: with 2
      // of 6 free, a search that finds one table still says 2.
      const ofArea = cafe.filter(({ table }) => ids.includes(table.id));
      return {
        key,
        label: label || (areas.length > 1 ? '' : t('rental.board.cafe')),
        free: ofArea.filter((place) => kpiOfTable(place) === 'tersedia').length,
        places: ofArea.filter((place) => (isSearching ? isFound(place) : !kpi || kpiOfTable(place) === kpi)),
      };
    })
    .filter((section) => section.places.length > 0);

  return {
    category,
    setCategory,
    kpi,
    setKpi,
    query,
    search,
    shown,
    cafeSections,
    isNobodyFound: isSearching && shown.length + cafeSections.length === 0,
    // A unit is on the plan when its tile is shown. A place without a category goes only when a
    // search misses it, whatever key figure is picked.
    isOnPlan: (tableId: string) =>
      categoryOf.has(tableId)
        ? shown.some((tile) => tile.tableId === tableId)
        : !isSearching || isFound(places.get(tableId)!),
  };
}
