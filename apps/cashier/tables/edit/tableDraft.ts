import type { FloorTable } from '@meradin/wire/tables/tables';
import { boardAreaKey, OTHER_AREA } from '../areas/areaKeys';

export interface TableDraft {
  code: string;
  seats: number;
  /** One that the outlet has, by its key, or another by its name. */
  area: { key: string } | { typed: string };
}

export const USUAL_SEATS = 4;

export const newTableDraft = (code: string, area = OTHER_AREA): TableDraft => ({
  code,
  seats: USUAL_SEATS,
  area: area === OTHER_AREA ? { typed: '' } : { key: area },
});

export const draftOfTable = ({ code, seats, area }: FloorTable): TableDraft => {
  const key = boardAreaKey(area);
  return { code, seats: seats || USUAL_SEATS, area: key === OTHER_AREA ? { typed: '' } : { key } };
};

/** As it was typed for the first of these tables that is there, so that one area stays one. */
export function draftArea({ area }: TableDraft, tables: readonly FloorTable[]): string {
  if ('typed' in area) return area.typed.trim();
  return tables.find((table) => boardAreaKey(table.area) === area.key)?.area?.trim() ?? '';
}
