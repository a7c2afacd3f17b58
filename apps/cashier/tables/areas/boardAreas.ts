import type { FloorTable } from '@meradin/wire/tables/tables';
import { ALL_AREAS, boardAreaKey, isBuiltInName, OTHER_AREA, orderAreaKeys } from './areaKeys';

export interface BoardArea {
  key: string;
  /** Empty for the tables without an area. */
  label: string;
  ids: readonly string[];
}

/** `builtInLabel` names the areas that have a name in every language. */
export function groupBoardAreas(
  rows: readonly Pick<FloorTable, 'id' | 'area'>[],
  saved: readonly string[],
  builtInLabel: (key: string) => string | undefined,
  unitIds: ReadonlySet<string> = new Set(),
): BoardArea[] {
  const idsOf = new Map<string, string[]>();
  const labels = new Map<string, string>();
  for (const { id, area } of rows) {
    const key = boardAreaKey(area);
    const ids = idsOf.get(key);
    if (ids) ids.push(id);
    else idsOf.set(key, [id]);
    if (area && key !== OTHER_AREA && !labels.has(key) && !isBuiltInName(area)) labels.set(key, area.trim());
  }
  for (const key of idsOf.keys())
    if (!labels.has(key)) labels.set(key, key === OTHER_AREA ? '' : (builtInLabel(key) ?? key));

  const areas = orderAreaKeys(idsOf.keys(), labels, saved).map((key) => ({
    key,
    label: labels.get(key) ?? '',
    ids: idsOf.get(key) ?? [],
  }));
  if (saved.length > 0) return areas;
  // Time runs there, so they are looked at most.
  const hasUnits = ({ ids }: BoardArea) => ids.some((id) => unitIds.has(id));
  return [...areas.filter(hasUnits), ...areas.filter((area) => !hasUnits(area))];
}

export interface AreaTab {
  key: string;
  label: string;
  /** How many of its tables pass the filter, and how many of those are free. */
  matches: number;
  free: number;
}

/** The tab of all areas comes first. */
export function areaTabs(
  areas: readonly BoardArea[],
  rows: readonly Pick<FloorTable, 'id'>[],
  isFree: (id: string) => boolean,
  passes: (id: string) => boolean,
): AreaTab[] {
  const ids = rows.map(({ id }) => id);
  const known = new Set(ids);
  const tab = (key: string, label: string, of: readonly string[]): AreaTab => {
    const matching = of.filter((id) => known.has(id) && passes(id));
    return { key, label, matches: matching.length, free: matching.filter(isFree).length };
  };
  return [tab(ALL_AREAS, '', ids), ...areas.map(({ key, label, ids }) => tab(key, label, ids))];
}
