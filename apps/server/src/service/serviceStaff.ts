import { randomUUID } from 'node:crypto';
import { Time } from '@meradin/wire/fields';
import {
  BusinessDate,
  PutServiceStaff,
  PutStaffAnswer,
  ServiceStaff,
  ServiceStaffList,
  ServiceStaffQuery,
  StaffDay,
} from '@meradin/wire/service/serviceStaff';
import Type from 'typebox';
import type { BusinessCall, Telling } from '../core/call.ts';
import type { Callers } from '../core/callers.ts';
import { believedTime, happenedAt } from '../core/happenedAt.ts';
import { type UserRow, users } from '../core/identity.ts';
import { requireOwnRight } from '../core/ownRight.ts';
import { madeAt } from '../core/queued.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { worksAt } from '../core/rights.ts';
import type { Db } from '../core/store/store.ts';
import { type RowOf, table } from '../core/store/table.ts';
import { outlets } from '../outlet/outlets.ts';
import { bringRates } from './bringRates.ts';

const { linked_owner: _fromAccount, ...stored } = ServiceStaff.properties;

export const serviceStaff = table(
  'service_staff',
  Type.Object({
    ...stored,
    /** When the device made the change that the row shows. */
    client_updated_at: Time,
    /** The same for single fields, where tills have said which ones they changed. */
    field_times: Type.Optional(Type.Record(Type.String(), Time)),
    /** When they left for other outlets. They serve again as soon as they are back. */
    moved_away_at: Type.Optional(Time),
  }),
  { indexes: [['outlet_id']], gone: ['linked_owner'] },
);
export type ServiceStaffRow = RowOf<typeof serviceStaff>;

/** Whether several people serve at an outlet. */
export const hasTeam = (db: Db, outlet_id: string): boolean =>
  db.list(serviceStaff, { outlet_id, serves: true, archived_at: null }).length > 1;

function staffOf(
  db: Db,
  { client_updated_at: _changed, field_times: _times, moved_away_at: _moved, ...staff }: ServiceStaffRow,
): ServiceStaff {
  return { ...staff, linked_owner: isOwner(db, staff) };
}

const isOwner = (db: Db, { user_id }: Pick<ServiceStaff, 'user_id'>): boolean =>
  db.find(users, user_id)?.role === 'owner';

const UUID = /^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/i;
const needs = 'service.staff.manage';
const setup: Callers = { can: needs };
/** Whoever runs the queue learns first that somebody is ill. */
const floor: Callers = { canWithPin: 'antrian.manage' };

export const serviceStaffRoutes = resource('service_staff', (route) => {
  route.get(
    '/v1/service-staff',
    {
      who: { everybody: 'Queue, calendar and reports name who serves.' },
      query: ServiceStaffQuery,
      answer: ServiceStaffList,
    },
    ({ db, query }) => ({
      staff: db
        .list(serviceStaff, { outlet_id: db.get(outlets, query.outlet_id).id })
        .map((person) => staffOf(db, person)),
    }),
  );

  route.put(
    '/v1/service-staff/:service_staff_id',
    { who: setup, fromQueue: 'setup', body: PutServiceStaff, answer: PutStaffAnswer },
    (call) => {
      requireOwnRight(call, needs);
      const { db, params, body } = call;
      const id = params.service_staff_id;
      if (!UUID.test(id)) refuse(400, 'invalid_request', { fields: ['id'] });
      db.get(outlets, body.outlet_id);
      const { changed, ...sent } = body;
      const change = {
        ...sent,
        name: body.name.trim() || refuse(400, 'invalid_request', { fields: ['name'] }),
        nickname: body.nickname?.trim() || null,
        role_label: body.role_label?.trim() || null,
        ...(body.user_id && { user_id: freeAccount(db, body.user_id, { id, outlet_id: body.outlet_id }) }),
        // Also of what isn't from a queue: it may come once more out of one, and is still the same change.
        client_updated_at: believedTime(call, body.client_updated_at, { device_id: call.caller.device?.id }),
      };
      const known = db.find(serviceStaff, id);
      if (!known) {
        const added = db.insert(serviceStaff, { ...change, id, days: [] });
        return { applied: true, ...told(call, added) };
      }
      const at = change.client_updated_at;
      if (changed) {
        const times = known.field_times ?? {};
        const fields = changed.filter((field) => !(times[field] && times[field] > at));
        const field_times = { ...times, ...Object.fromEntries(fields.map((field) => [field, at])) };
        const client_updated_at = [at, known.client_updated_at].sort()[1]!;
        const now = { ...fieldsOf(fields, change), field_times, client_updated_at };
        return {
          applied: fields.length === changed.length,
          ...told(call, db.update(serviceStaff, id, now)),
        };
      }
      // Another device has changed the person since.
      if (known.client_updated_at > at) return { applied: false, staff: staffOf(db, known) };
      return { applied: true, ...told(call, db.update(serviceStaff, id, change)) };
    },
  );

  route.post(
    '/v1/service-staff/:service_staff_id/archive',
    { who: setup, fromQueue: 'setup', answer: PutStaffAnswer },
    (call) => {
      requireOwnRight(call, needs);
      const { db, params, now } = call;
      const person = db.get(serviceStaff, params.service_staff_id);
      if (isOwner(db, person)) refuse(422, 'staff_is_owner');
      return unlessLate(call, person, 'archived_at', person.archived_at !== null, { archived_at: now });
    },
  );

  route.post(
    '/v1/service-staff/:service_staff_id/restore',
    { who: setup, fromQueue: 'setup', answer: PutStaffAnswer },
    (call) => {
      requireOwnRight(call, needs);
      const { db, params } = call;
      const person = db.get(serviceStaff, params.service_staff_id);
      // Somebody else may have been given the account meanwhile.
      const isFree = person.user_id === null || !holderOf(db, person.user_id, person);
      return unlessLate(call, person, 'archived_at', person.archived_at === null, {
        archived_at: null,
        ...(!isFree && { user_id: null }),
      });
    },
  );

  route.put(
    '/v1/service-staff/:service_staff_id/day',
    { who: floor, fromQueue: true, body: StaffDay, answer: PutStaffAnswer },
    (call) => {
      const { db, params, body } = call;
      const person = db.get(serviceStaff, params.service_staff_id);
      const { business_date, status } = body;
      const isSo = person.days.some((day) => day.business_date === business_date && day.status === status);
      const days = [...withoutDay(person.days, business_date), body];
      return unlessLate(call, person, business_date, isSo, { days });
    },
  );

  const query = Type.Object({ business_date: BusinessDate });
  route.delete(
    '/v1/service-staff/:service_staff_id/day',
    { who: floor, fromQueue: true, query, answer: PutStaffAnswer },
    (call) => {
      const { db, params, query } = call;
      const person = db.get(serviceStaff, params.service_staff_id);
      const days = withoutDay(person.days, query.business_date);
      const isSo = days.length === person.days.length;
      return unlessLate(call, person, query.business_date, isSo, { days });
    },
  );
});

/** Somebody leaves the business: no outlet offers them any more. */
export function stopServing(call: Telling, user_id: string): void {
  for (const person of call.db.list(serviceStaff, { user_id, archived_at: null })) {
    setLeft(call, person, call.now);
  }
}

/** Whoever comes back serves where they did until they left, unless they were written down anew meanwhile. */
export function serveAgain(call: Telling, { id: user_id, archived_at }: UserRow): void {
  for (const person of call.db.list(serviceStaff, { user_id, archived_at })) {
    if (!holderOf(call.db, user_id, person)) setLeft(call, person, null);
  }
}

/** Somebody works at other outlets from now on: those that they have left offer them no more, and the new ones do. */
export function serveWhere(call: Telling, before: UserRow, after: UserRow): void {
  const { db, now } = call;
  const people = db.list(serviceStaff, { user_id: after.id });
  const served = people.find(({ serves, archived_at }) => serves && !archived_at);
  for (const outlet_id of served ? after.outlet_ids : []) {
    const isKnown = worksAt(before, outlet_id) || people.some((person) => person.outlet_id === outlet_id);
    // Where nobody is offered to customers, nobody begins to be.
    const hasPeople =
      db.get(outlets, outlet_id).vertical === 'service' ||
      db.first(serviceStaff, { outlet_id, serves: true, archived_at: null }) !== undefined;
    if (isKnown || !served || !hasPeople) continue;
    const { id: _id, moved_away_at: _moved, field_times: _times, ...about } = served;
    const person = { ...about, id: randomUUID(), outlet_id, days: [], client_updated_at: now };
    bringRates(db, served, person);
    told(call, db.insert(serviceStaff, person));
  }
  for (const person of people) {
    const { archived_at, moved_away_at, outlet_id } = person;
    if (!worksAt(after, outlet_id)) {
      if (archived_at || !worksAt(before, outlet_id)) continue;
      setLeft(call, db.update(serviceStaff, person.id, { moved_away_at: now }), now);
    } else if (archived_at && archived_at === moved_away_at && !holderOf(db, after.id, person)) {
      setLeft(call, person, null);
    }
  }
}

function setLeft(call: Telling, person: ServiceStaffRow, archived_at: string | null): void {
  const field_times = { ...person.field_times, archived_at: call.now };
  told(call, call.db.update(serviceStaff, person.id, { archived_at, field_times }), { hasLeft: true });
}

const fieldsOf = <T extends object>(fields: readonly (keyof T)[], of: T): Partial<T> =>
  Object.fromEntries(fields.map((field) => [field, of[field]])) as Partial<T>;

const withoutDay = (days: StaffDay[], date: string) =>
  days.filter(({ business_date }) => business_date !== date);

/**
 * What waited in a queue gives way to what others have said of the same since. Where it is so already, nothing is lost:
 * the same till may have said it before, and got no answer.
 */
function unlessLate(
  call: BusinessCall,
  person: ServiceStaffRow,
  about: string,
  isSo: boolean,
  change: Partial<ServiceStaffRow>,
): PutStaffAnswer {
  const { db, caller } = call;
  const at = happenedAt(call, madeAt(call, undefined), { device_id: caller.device?.id });
  const times = person.field_times ?? {};
  if (times[about] && times[about] > at) return { applied: isSo, staff: staffOf(db, person) };
  const field_times = { ...times, [about]: at };
  const changed = db.update(serviceStaff, person.id, { ...change, field_times });
  return { applied: true, ...told(call, changed, { hasLeft: about === 'archived_at' }) };
}

function told(
  call: Pick<Telling, 'db' | 'publish'>,
  person: ServiceStaffRow,
  { hasLeft = false } = {},
): { staff: ServiceStaff } {
  call.publish(person.outlet_id, { kind: 'antrian_changed' });
  // Their classes need somebody else, or have them again.
  if (hasLeft) call.publish(person.outlet_id, { kind: 'kelas_changed' });
  return { staff: staffOf(call.db, person) };
}

type Holder = Pick<ServiceStaff, 'id' | 'outlet_id'>;

const holderOf = (db: Db, user_id: string, { id, outlet_id }: Holder): ServiceStaffRow | undefined =>
  db.list(serviceStaff, { outlet_id, user_id, archived_at: null }).find((person) => person.id !== id);

/** What somebody earns would count for two people otherwise. */
function freeAccount(db: Db, userId: string, holder: Holder): string {
  const { id } = db.get(users, userId);
  const other = holderOf(db, id, holder);
  // The till takes the names in its texts from the details.
  if (other) refuse(422, 'staff_account_taken', { name: other.name, details: { name: other.name } });
  return id;
}
