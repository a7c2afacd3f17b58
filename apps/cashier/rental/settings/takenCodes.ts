import type { RentalConfig } from '@meradin/domain/rental/config';
import type { FloorTable } from '@meradin/wire/tables/tables';

/** What tables and units of one outlet are called, also those that aren't saved yet. Another outlet may have the same names. */
export function takenCodes(
  tables: readonly Pick<FloorTable, 'id' | 'code' | 'archived_at'>[],
  { units }: Pick<RentalConfig, 'units'>,
  outletId: string,
  /** The one that gets another name. */
  but?: string,
): string[] {
  return [
    ...tables.filter(({ id, archived_at }) => !archived_at && id !== but),
    ...units.filter(({ outlet_id, table_id }) => outlet_id === outletId && table_id !== but),
  ].map(({ code }) => code);
}
