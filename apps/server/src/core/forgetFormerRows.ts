import { formerRows, REMEMBERED_DAYS } from './store/formerRows.ts';
import { allTables } from './store/table.ts';
import type { TimedJob } from './timer.ts';

const DAY_MS = 86_400_000;

/** Some have the shop's logo, and would make a data file of many years large. */
export const forgetFormerRows: TimedJob = {
  name: 'forget former settings',
  isHourly: true,
  run({ db, now }) {
    for (const { name, options } of allTables()) {
      if (!options.remembers) continue;
      const before = new Date(Date.parse(now) - REMEMBERED_DAYS[options.remembers] * DAY_MS).toISOString();
      const old = db.select<{ id: string }>(
        'SELECT id FROM former_rows WHERE of_table = :name AND until < :before LIMIT 100',
        { name, before },
      );
      for (const { id } of old) db.remove(formerRows, id);
    }
  },
};
