import type { PutServiceStaff, StaffField } from '@meradin/wire/service/serviceStaff';
import type { NewOutboxEntry } from '../outbox/queue/entry';
import { newWrite } from '../write/newWrite';
import { raceOrEnqueue } from '../write/raceOrEnqueue';
import { sendWrite } from '../write/sendWrite';
import { cacheServiceStaff, refreshServiceStaffCache, type ServiceStaff } from './serviceStaff';

const PATIENCE_MS = 2_000;

/** Shows the change at once. What the server refuses is taken back. */
async function write(person: ServiceStaff, entry: NewOutboxEntry): Promise<void> {
  await cacheServiceStaff(person);
  try {
    await raceOrEnqueue(entry, () => sendWrite(entry), PATIENCE_MS);
  } catch (error) {
    void refreshServiceStaffCache(person.outlet_id);
    throw error;
  }
}

const FIELDS: readonly StaffField[] = [
  ...(['name', 'nickname', 'role_label', 'color', 'serves', 'regular_days_off', 'user_id'] as const),
];

/** Somebody new, or a change of somebody who serves: others may have changed something else of them meanwhile. */
export function putServiceStaff(person: ServiceStaff, before?: ServiceStaff): Promise<void> {
  const meta = newWrite();
  const { outlet_id, name, nickname, role_label, color, serves, regular_days_off, user_id } = person;
  const isChanged = (field: StaffField) => `${person[field]}` !== `${before?.[field]}`;
  const body: PutServiceStaff = {
    outlet_id,
    name,
    nickname,
    role_label,
    color,
    serves,
    regular_days_off,
    user_id,
    client_updated_at: meta.clientCreatedAt,
    ...(before && { changed: FIELDS.filter(isChanged) }),
  };
  return write(person, { kind: 'serviceStaffPut', ...meta, staffId: person.id, body });
}

/** Whoever has left is offered no more, and stays in what they did. */
export function setStaffLeft(person: ServiceStaff, hasLeft: boolean): Promise<void> {
  const meta = newWrite();
  const kind = hasLeft ? 'serviceStaffArchive' : 'serviceStaffRestore';
  return write(
    { ...person, archived_at: hasLeft ? meta.clientCreatedAt : null },
    { kind, ...meta, staffId: person.id },
  );
}

/** Somebody is there on a day off, or isn't on another one; null: as every week. */
export function markStaffDay(person: ServiceStaff, day: string, status: 'on' | 'off' | null): Promise<void> {
  const meta = newWrite();
  const others = person.days.filter(({ business_date }) => business_date !== day);
  const business_date = day;
  if (status === null) {
    return write(
      { ...person, days: others },
      { kind: 'serviceStaffDayClear', ...meta, staffId: person.id, businessDate: day },
    );
  }
  return write(
    { ...person, days: [...others, { business_date, status }] },
    { kind: 'serviceStaffDay', ...meta, staffId: person.id, businessDate: day, status },
  );
}
