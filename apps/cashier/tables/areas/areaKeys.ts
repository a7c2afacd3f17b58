import { compareCodeNumeric } from './tableCodes';

/** Stands for every area. */
export const ALL_AREAS = 'all';
/** Of the tables without an area. Pickers and phone lists call it "lain". */
export const OTHER_AREA = '__lainnya__';
const OTHER_ZONE = 'lain';

/** Areas that have a name in every language; outlets got them before they named their own. */
export const LEGACY_ZONES = ['indoor', 'outdoor', 'vip'] as const;
/** As people read and type them, in each language. */
const NAMES = {
  indoor: ['indoor', 'indoors', 'dalam', '室内'],
  outdoor: ['outdoor', 'outdoors', 'luar', '室外'],
  vip: ['vip', 'private', 'privat', '包间'],
};
const known = (name: string) => LEGACY_ZONES.find((zone) => NAMES[zone].includes(name));

/** How the screens know an area, however often and differently its name was typed. */
export function boardAreaKey(area: string | null | undefined): string {
  const name = area?.trim().replace(/\s+/g, ' ').toLowerCase() ?? '';
  if (!name) return OTHER_AREA;
  const builtIn = known(name);
  if (builtIn) return builtIn;
  // An area that somebody has called "All" is still one area of its own.
  return [ALL_AREAS, OTHER_AREA, OTHER_ZONE].includes(name) ? `area ${name}` : name;
}

export const zoneKeyForArea = (area: string | null | undefined): string => {
  const key = boardAreaKey(area);
  return key === OTHER_AREA ? OTHER_ZONE : key;
};

/** Typed as one of the names that every language has, so it says nothing of its own. */
export const isBuiltInName = (area: string): boolean => known(area.trim().toLowerCase()) !== undefined;

/** As the owner arranged them, then the old ones, then by name; tables without an area come last. */
export function orderAreaKeys(
  keys: Iterable<string>,
  labels: ReadonlyMap<string, string>,
  saved: readonly string[],
): string[] {
  const used = new Set(keys);
  const hasOther = used.delete(OTHER_AREA);
  const first = [...new Set([...saved, ...LEGACY_ZONES])].filter((key) => used.delete(key));
  const labelOf = (key: string) => labels.get(key) ?? key;
  const rest = [...used].sort((a, b) => compareCodeNumeric(labelOf(a), labelOf(b)));
  return [...first, ...rest, ...(hasOther ? [OTHER_AREA] : [])];
}

/** The same for the keys of pickers and phone lists. */
export function orderZoneKeys(keys: Iterable<string>, saved: readonly string[] = []): string[] {
  const areas = [...keys]
    .filter((key) => key !== ALL_AREAS)
    .map((key) => (key === OTHER_ZONE ? OTHER_AREA : key));
  return orderAreaKeys(areas, new Map(), saved).map((key) => (key === OTHER_AREA ? OTHER_ZONE : key));
}

/** The area as a tile names it; empty without one. `nameOf` knows the names that every language has. */
export const tileAreaLabel = (area: string | null | undefined, nameOf: (key: string) => string): string =>
  area && isBuiltInName(area) ? nameOf(boardAreaKey(area)) : (area?.trim() ?? '');

/** What an editor sends of the area: nothing when it stays, null to take the table out of it. */
export function areaPatch(area: string | null | undefined, chosen: string): string | null | undefined {
  const [from, to] = [area?.trim() ?? '', chosen.trim()];
  return from === to ? undefined : to || null;
}
