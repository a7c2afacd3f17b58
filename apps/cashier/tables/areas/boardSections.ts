import type { FloorTable } from '@meradin/wire/tables/tables';
import { ALL_AREAS } from './areaKeys';
import type { BoardArea } from './boardAreas';

/** "all", "kafe" for the dining tables, "sewa" for what is rented by the hour, or "cat:" and the id of its category. */
export type BoardFilter = 'all' | 'kafe' | 'sewa' | `cat:${string}`;

export interface BoardFilterOption {
  value: BoardFilter;
  categoryId: string | null;
  name: string | null;
}

/** Only choices that leave out something are worth offering. */
export function boardFilterOptions(outlet: {
  hasKafe: boolean;
  categories: readonly { id: string; name: string }[];
}): BoardFilterOption[] {
  const { hasKafe, categories } = outlet;
  const plain = (value: BoardFilter, isOffered: boolean) =>
    isOffered ? [{ value, categoryId: null, name: null }] : [];
  return [
    ...plain('all', true),
    ...plain('kafe', hasKafe && categories.length > 0),
    ...(hasKafe || categories.length > 1
      ? categories.map(({ id, name }) => ({ value: `cat:${id}` as const, categoryId: id, name }))
      : []),
    ...plain('sewa', hasKafe && categories.length > 1),
  ];
}

/** A place on the board; only what is rented by the hour has a category. */
export interface BoardRow extends Pick<FloorTable, 'id' | 'code'> {
  rentalCategoryId?: string;
  /** Who sits there, to be found by name. */
  guests?: string;
}

export interface BoardSection<Row> {
  key: string;
  label: string;
  units: Row[];
  cafe: Row[];
}

export interface BoardSections<Row> {
  sections: BoardSection<Row>[];
  /** Whether the areas stand above their tables. */
  headers: boolean;
  /** How many tables the filter leaves out. */
  hidden: number;
  searching: boolean;
}

/** Whether somebody means this place who types a part of its name or of its guests'. */
export const isNamedLike = (
  { code, guests = '' }: Pick<BoardRow, 'code' | 'guests'>,
  query: string,
): boolean => `${code}\n${guests}`.toLowerCase().includes(query.trim().toLowerCase());

/** What the board shows, area by area. Who searches, searches everywhere. */
export function boardSections<Row extends BoardRow>(board: {
  rows: readonly Row[];
  query: string;
  areas: readonly BoardArea[];
  filter: BoardFilter;
  freeOnly: boolean;
  isFree?: (id: string) => boolean;
  tabsShown: boolean;
  active: string;
}): BoardSections<Row> {
  const { rows, areas, filter, freeOnly, isFree, tabsShown, active } = board;
  const searching = board.query.trim() !== '';
  const passes = (row: Row) =>
    searching
      ? isNamedLike(row, board.query)
      : passesFilter(row, filter) && (!freeOnly || !isFree || isFree(row.id));
  const byId = new Map(rows.map((row) => [row.id, row]));
  const rowsIn = ({ ids }: BoardArea) => ids.flatMap((id) => byId.get(id) ?? []);
  const section = (key: string, label: string, all: readonly Row[]): BoardSection<Row> => {
    const shown = all.filter(passes);
    return {
      key,
      label,
      units: shown.filter((row) => row.rentalCategoryId !== undefined),
      cafe: shown.filter((row) => row.rentalCategoryId === undefined),
    };
  };
  const hiddenOf = (all: readonly Row[]) => all.filter((row) => !passes(row)).length;

  if (searching || (tabsShown && active === ALL_AREAS)) {
    const sections = areas.map((area) => section(area.key, area.label, rowsIn(area)));
    return {
      sections: sections.filter(({ units, cafe }) => units.length + cafe.length > 0),
      headers: searching ? tabsShown : true,
      hidden: searching ? 0 : hiddenOf(areas.flatMap(rowsIn)),
      searching,
    };
  }
  if (!tabsShown)
    return { sections: [section(ALL_AREAS, '', rows)], headers: false, hidden: hiddenOf(rows), searching };
  const area = areas.find(({ key }) => key === active);
  const inArea = area ? rowsIn(area) : [];
  return {
    sections: [section(active, area?.label ?? '', inArea)],
    headers: false,
    hidden: hiddenOf(inArea),
    searching,
  };
}

function passesFilter({ rentalCategoryId }: BoardRow, filter: BoardFilter): boolean {
  if (filter === 'all') return true;
  if (filter === 'kafe') return rentalCategoryId === undefined;
  return filter === 'sewa' ? rentalCategoryId !== undefined : filter === `cat:${rentalCategoryId}`;
}
