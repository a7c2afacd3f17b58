import { USUAL_CLEANING_MIN } from '@meradin/domain/rental/clock/choices';
import type { RentalCategory, RentalConfig } from '@meradin/domain/rental/config';
import type { FloorTable } from '@meradin/wire/tables/tables';

/** Somebody cleans a unit after its last guests: until a certain second, or until they say so. */
export interface Uncleaned {
  until: number | null;
}

/** Somebody has to say that it is clean, or it takes a while after the guests have gone. */
export function uncleanedNow(
  { cleaning_status }: Pick<FloorTable, 'cleaning_status'>,
  rules: Pick<RentalCategory, 'dirty_after_stop' | 'dirty_after_stop_minutes'> | undefined,
  lastStop: number,
  nowSec: number,
): Uncleaned | null {
  if (cleaning_status === 'dirty') return { until: null };
  if (rules?.dirty_after_stop !== 'minutes') return null;
  const until = lastStop + (rules.dirty_after_stop_minutes ?? USUAL_CLEANING_MIN) * 60;
  return nowSec < until ? { until } : null;
}

/** What is agreed for the kind of each unit. */
export function rulesByUnit(config: RentalConfig | null): ReadonlyMap<string, RentalCategory> {
  const categories = new Map(config?.categories.map((category) => [category.id, category]));
  const ofKelas = new Map(config?.kelas.map(({ id, category_id }) => [id, categories.get(category_id)]));
  return new Map(
    config?.units.flatMap(({ table_id, kelas_id }) => {
      const category = ofKelas.get(kelas_id);
      return category ? [[table_id, category] as const] : [];
    }),
  );
}
