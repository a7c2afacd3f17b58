import type { FloorTable } from '@meradin/wire/tables/tables';
import type { Translate } from '../../i18n/translate';
import { ALL_AREAS, orderZoneKeys, zoneKeyForArea } from './areaKeys';
import { compareTableCode } from './tableCodes';

type Table = Pick<FloorTable, 'id' | 'code' | 'area'>;
/** Names a zone by its key and by what the owner typed. */
type LabelOf = (zone: string, typed?: string) => string;

export interface ZoneSection<Row> {
  zone: string;
  label: string;
  rows: Row[];
}

/** As it may be shown: the word for private rooms has a translation instead. */
export const displayableArea = (area: string | null | undefined): string => {
  const typed = area?.trim() ?? '';
  return typed.toLowerCase() === 'private' ? '' : typed;
};

export function zoneLabel(zone: string, typed: string | undefined, t: Translate): string {
  if (['all', 'lain', 'indoor', 'outdoor'].includes(zone)) return t(`tables.area.${zone}`);
  return typed || (zone === 'vip' ? t('tables.area.private') : zone);
}

/** The tables by zone, with what the owner typed for each. */
function zonesOf<Row extends Table>(tables: readonly Row[]) {
  const zones = new Map<string, { typed?: string; rows: Row[] }>();
  for (const table of tables) {
    const key = zoneKeyForArea(table.area);
    const zone = zones.get(key) ?? { rows: [] };
    zone.rows.push(table);
    zone.typed ||= displayableArea(table.area) || undefined;
    zones.set(key, zone);
  }
  return zones;
}

export function buildZoneSections<Row extends Table>(
  tables: readonly Row[],
  labelOf: LabelOf,
  saved: readonly string[] = [],
): ZoneSection<Row>[] {
  const zones = zonesOf(tables);
  return orderZoneKeys(zones.keys(), saved).map((zone) => {
    const { typed, rows = [] } = zones.get(zone) ?? {};
    return { zone, label: labelOf(zone, typed), rows: rows.sort(compareTableCode) };
  });
}

/** Tables of the zone whose code has the search text in it; an empty one leaves all. */
export function filterPickerTables<Row extends Table>(
  tables: readonly Row[],
  zone: string,
  query: string,
): Row[] {
  const sought = query.trim().toLowerCase();
  return tables
    .filter(({ area }) => zone === ALL_AREAS || zoneKeyForArea(area) === zone)
    .filter(({ code }) => code.toLowerCase().includes(sought))
    .sort(compareTableCode);
}

export interface ZoneChip {
  key: string;
  label: string;
  count: number;
}

/** A zone keeps its chip while none of its tables match, or the chips would jump while someone types. */
export function pickerZoneChips(
  tables: readonly Table[],
  query: string,
  saved: readonly string[],
  labelOf: LabelOf,
): ZoneChip[] {
  const zones = zonesOf(tables);
  const chip = (key: string, typed?: string) => ({
    key,
    label: labelOf(key, typed),
    count: filterPickerTables(tables, key, query).length,
  });
  return [
    chip(ALL_AREAS),
    ...orderZoneKeys(zones.keys(), saved).map((zone) => chip(zone, zones.get(zone)?.typed)),
  ];
}

/** Leaves room for the tables below the chips. */
export const pickerZoneChipsMaxHeight = (windowHeight: number): number =>
  Math.max(96, Math.round(windowHeight / 3));
