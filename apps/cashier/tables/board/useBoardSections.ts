import { useMemo, useState } from 'react';
import { ALL_AREAS } from '../areas/areaKeys';
import { areaTabs } from '../areas/boardAreas';
import { boardSections } from '../areas/boardSections';
import { useBoardAreas } from '../areas/useBoardAreas';
import { countedStatus, tableNeedsCleaning } from '../states/tableStatus';
import { loadAreaTab, saveAreaTab } from './boardPrefs';
import type { BoardTally } from './boardStatus';
import { type BoardStatusFilter, matchesBoardStatusFilter, tallyBoardTables } from './boardStatus';
import type { BoardTable } from './useTablesBoard';

export interface TableSection {
  key: string;
  label: string;
  /** How many of its tables nobody sits at, whatever is shown of them. */
  free: number;
  places: readonly BoardTable[];
  /** Counts them and their seats. */
  tally?: BoardTally;
}

/** Which tables the board shows, by area and state, and how many there would be in each state. */
export function useBoardSections(outletId: string, tables: readonly BoardTable[], isMap = false) {
  const [chosenArea, chooseArea] = useState(() => loadAreaTab(outletId));
  const [filter, setFilter] = useState<BoardStatusFilter>('all');
  const [query, search] = useState('');
  const isSearching = query.trim() !== '';

  const rows = useMemo(() => tables.map(({ table }) => table), [tables]);
  const areas = useBoardAreas(rows);
  const tabs = useMemo(() => {
    const free = new Set(tables.flatMap(({ table, status }) => (status === 'kosong' ? [table.id] : [])));
    return areaTabs(
      areas,
      rows,
      (id) => free.has(id),
      () => true,
    );
  }, [tables, rows, areas]);
  // The owner may have given it another name since.
  const chosen = areas.find(({ key }) => key === chosenArea);
  const hasAreas = areas.length > 1;
  // A map shows one room.
  const [first] = areas;
  const active = isMap && first ? (chosen ?? first).key : chosen && hasAreas ? chosenArea : ALL_AREAS;

  const counts = useMemo(() => {
    const ids = active === ALL_AREAS ? null : new Set(areas.find(({ key }) => key === active)?.ids);
    return tallyBoardTables(tables.filter(({ table }) => !ids || ids.has(table.id)).flatMap(countedOf));
  }, [tables, areas, active]);

  const sections = useMemo(() => {
    const byId = new Map(tables.map((place) => [place.table.id, place]));
    const { sections: found } = boardSections({
      rows: tables
        .filter((place) => isSearching || isShownBy(place, filter))
        .map(({ table: { id, code }, bills }) => ({
          id,
          code,
          guests: bills.map(({ customer_name }) => customer_name ?? '').join('\n'),
        })),
      areas,
      active,
      tabsShown: hasAreas,
      query,
      filter: 'all',
      freeOnly: false,
    });
    return found
      .map(({ key, label, cafe }) => ({
        key,
        label,
        free: tabs.find((tab) => tab.key === key)?.free ?? 0,
        places: cafe.flatMap(({ id }) => byId.get(id) ?? []),
      }))
      .map((section) => ({ ...section, tally: tallyBoardTables(section.places.flatMap(countedOf)) }))
      .filter(({ places }) => places.length > 0);
  }, [tables, areas, hasAreas, tabs, active, filter, query, isSearching]);

  const pickArea = (area: string) => {
    chooseArea(area);
    saveAreaTab(outletId, area);
  };
  return {
    hasAreas,
    areas,
    tabs: isMap ? tabs.filter(({ key }) => key !== ALL_AREAS) : tabs,
    active,
    pickArea,
    filter,
    setFilter,
    query,
    search,
    counts,
    sections,
    /** More than one area is shown. */
    isNamed: hasAreas && (isSearching || active === ALL_AREAS),
  };
}

/** A table that is out of order is neither free nor taken. */
const countedOf = ({ table, status, booking }: BoardTable) =>
  status === 'rusak'
    ? []
    : [
        {
          status: countedStatus(status, booking?.seated ?? false),
          seats: table.seats,
          needsCleaning: tableNeedsCleaning(table),
        },
      ];

const isShownBy = (place: BoardTable, filter: BoardStatusFilter) =>
  filter === 'all' ||
  countedOf(place).some(({ status, needsCleaning }) =>
    matchesBoardStatusFilter(status, filter, needsCleaning),
  );
