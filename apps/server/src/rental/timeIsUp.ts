import { rentalAlarmState } from '@meradin/domain/rental/session/alarmState';
import { packageEndAlarm } from '@meradin/domain/rental/session/packageEnd';
import { rentalSessionInput } from '@meradin/domain/rental/session/sessionInput';
import { Refusal } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import { floorTables } from '../tables/tables.ts';
import { priced } from './billTime.ts';
import { rentalOutlets } from './configRows.ts';
import { type RentalSessionRow, rentalSessions } from './rows.ts';
import { recordOf, secondOf } from './session.ts';

/** The units whose time is up, where the guests are to read it on the customer display. */
export function unitsOverTime(db: Db, outlet_id: string, now: string): string[] {
  if (db.find(rentalOutlets, outlet_id)?.settings['cfd_alarm'] !== true) return [];
  return db
    .list(rentalSessions, { outlet_id, status: 'running' })
    .filter((session) => session.mode !== 'open_table' && isOver(db, session, secondOf(now)))
    .map(({ table_id }) => db.get(floorTables, table_id).code);
}

function isOver(db: Db, session: RentalSessionRow, at: number): boolean {
  try {
    const { events = [] } = priced(() =>
      rentalSessionInput(packageEndAlarm(recordOf(db, session)), at, true),
    );
    return priced(() => rentalAlarmState({ startedAt: session.started_at, now: at, events })).ringing;
  } catch (error) {
    if (error instanceof Refusal) return false;
    throw error;
  }
}
