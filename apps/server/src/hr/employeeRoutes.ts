/*
 * Keeps the list of employees with their faces, and offers people who could be added to it.
 * Reading shows everybody, but shown() blanks the private fields of those at outlets the caller
 * has no part in, and changes to an existing person first pass own(), which refuses them.
 * Enrolling a face has two stages: the pictures are turned into numbers first, then compared and
 * stored. An employee can be linked to an account, to a service row or to neither, and both adding
 * and offering use these links to keep one person from appearing twice.
 */
import { ENROLMENT_STILLS } from '@meradin/domain/hr/faceRules';
import {
  type Candidate,
  Employee,
  EmployeeChange,
  EmployeeList,
  EnrolmentFields,
  NewEmployee,
} from '@meradin/wire/hr/employees';
import Type from 'typebox';
import { Upload } from '../core/answer/upload.ts';
import type { BusinessCall } from '../core/call.ts';
import type { FaceNumbers } from '../core/faceFinder.ts';
import { users } from '../core/identity.ts';
import { isElsewhere, keepOthers } from '../core/ownOutlets.ts';
import { pictureLink } from '../core/pictureLinks.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { worksAt } from '../core/rights.ts';
import { outlets } from '../outlet/outlets.ts';
import { serviceStaff } from '../service/serviceStaff.ts';
import { isSamePerson, personOf } from './faces/personOf.ts';
import { forgetPhotosOf } from './forgetPhotos.ts';
import { linkWarnings } from './linkWarnings.ts';
import { PHOTO_PATH } from './photoRoutes.ts';
import { type EmployeeRow, employees, faces } from './rows.ts';

const manage = { can: 'hr.employee.manage' } as const;
const enrol = { can: 'hr.face.enrol' } as const;

const Enrolment = Type.Object({
  ...EnrolmentFields.properties,
  still_1: Upload,
  still_2: Upload,
  still_3: Upload,
  still_4: Upload,
  still_5: Upload,
});

export const employeeRoutes = resource('employees', (route) => {
  route.get(
    '/v1/employees',
    {
      who: { asks: ['hr.attendance.view', 'hr.employee.manage', 'hr.face.enrol'] },
      answer: EmployeeList,
    },
    (call) => {
      const rights = ['hr.attendance.view', 'hr.employee.manage', 'hr.face.enrol'] as const;
      // Any one of the three rights opens the list. The candidates need the right to manage, and
      // others get an empty list of them.
      if (!rights.some(call.can)) refuse(403, 'capability_denied');
      const rows = call.db.list(employees, {}, { order: 'name' });
      const warnings = linkWarnings(call.db, rows);
      return {
        employees: rows.map((row) => ({ ...shown(call, row), link_warning: warnings.get(row.id) })),
        candidates: call.can('hr.employee.manage') ? candidates(call, rows) : [],
      };
    },
  );

  route.post('/v1/employees', { who: manage, body: NewEmployee, answer: Employee }, (call) => {
    const { db, body } = call;
    // Looked up only so that an unknown outlet ends the request before anything is stored.
    for (const id of body.outlet_ids) db.get(outlets, id);
    const { user_id = null, service_staff_id = null } = body;
    const account = user_id && db.get(users, user_id);
    // Outlets where the account already works count as what was there before. Someone without an
    // account has none, so each outlet is then judged as newly given.
    const known = account ? body.outlet_ids.filter((id) => worksAt(account, id)) : [];
    keepOthers(call.user, known, body.outlet_ids);
    if (service_staff_id) db.get(serviceStaff, service_staff_id);
    // A missing link is skipped. Searching for null would find the first employee without that
    // link and refuse a newcomer for it.
    const same =
      (user_id && db.first(employees, { user_id })) ||
      (service_staff_id && db.first(employees, { service_staff_id }));
    if (same) refuse(422, 'employee_exists', { details: { name: same.name } });
    call.publish(null, { kind: 'attendance_changed' });
    return shown(call, db.insert(employees, { ...body, ...trimmed(body), user_id, service_staff_id }));
  });

  route.patch(
    '/v1/employees/:employee_id',
    { who: manage, body: EmployeeChange, answer: Employee, tells: 'attendance_changed' },
    (call) => {
      const { db, params, now } = call;
      const { archived, ...change } = call.body;
      const { id, archived_at, outlet_ids } = own(call, params.employee_id);
      for (const outletId of change.outlet_ids ?? []) db.get(outlets, outletId);
      // Compares the outlets before and after, so the check needs the stored row and has to come
      // before the update.
      if (change.outlet_ids) keepOthers(call.user, outlet_ids, change.outlet_ids);
      // Leaving archived out changes nothing, false clears the time, and true sets it only if
      // there is none: archiving someone twice keeps the first time.
      const changed = db.update(employees, id, {
        ...change,
        ...trimmed(change),
        ...(archived !== undefined && { archived_at: archived ? (archived_at ?? now) : null }),
      });
      return shown(call, changed);
    },
  );

  route.post(
    '/v1/employees/:employee_id/face',
    {
      who: enrol,
      body: Enrolment,
      answer: Employee,
      tells: 'attendance_changed',
      // Runs ahead of the handler, which gets the result as call.ready. It stops at the first
      // picture with trouble. A busy finder gets 503, as the picture isn't to blame; otherwise the
      // answer says which one to take again, counted from 1.
      async prepare({ body, faces }) {
        const found: FaceNumbers[] = [];
        for (const [at, name] of ENROLMENT_STILLS.entries()) {
          const look = await faces.look(body[name].bytes);
          if ('trouble' in look) {
            if (look.trouble === 'busy') refuse(503, 'face_busy');
            refuse(422, 'face_unclear', { reason: look.trouble, detail: { still: at + 1 } });
          }
          found.push(look.numbers);
        }
        return found;
      },
    },
    (call) => {
      const { db, body, ready: numbers, user, now } = call;
      const { id, archived_at } = own(call, call.params.employee_id);
      if (archived_at) refuse(422, 'employee_archived');
      // Each picture is compared with the first, not with all the others, so the first sets the
      // measure for the set.
      if (!numbers.every((one) => isSamePerson(one, numbers[0]!))) refuse(422, 'faces_differ');
      // The person's own earlier face is left out, or nobody could be enrolled a second time.
      const others = db.list(faces).filter((face) => face.id !== id);
      // One of the five pictures matching somebody else is enough.
      const twin = numbers.map((one) => personOf(one, others)).find((one) => one !== null);
      if (twin) {
        const { name, outlet_ids } = db.get(employees, twin);
        const outlet = db.find(outlets, outlet_ids[0]);
        refuse(409, 'face_duplicate', { details: { id: twin, name, outlet: outlet ? outlet.name : '' } });
      }
      // The row has the employee's own id, so there is one face per person and the old one has to
      // go before the new one goes in.
      if (db.find(faces, id)) db.remove(faces, id);
      db.insert(faces, {
        id,
        numbers: numbers.map((one) => [...one]),
        photo: body.still_1.bytes,
        consent_version: body.consent_version,
        consent_by: user.id,
        created_at: now,
      });
      return shown(call, db.get(employees, id));
    },
  );

  route.delete('/v1/employees/:employee_id/face', { who: enrol, tells: 'attendance_changed' }, (call) =>
    forgetFace(call, own(call, call.params.employee_id).id),
  );
});

/** The camera no longer knows them, and no picture of them is left. Their hours stay. */
export function forgetFace({ db }: BusinessCall, employeeId: string): void {
  // Checks no rights itself: a caller must have made sure that this person may be changed, as the
  // delete route does through own().
  db.remove(faces, employeeId);
  forgetPhotosOf(db, employeeId);
}

/**
 * A field that wasn't sent is left out, so an update doesn't touch it. A name of spaces only is
 * refused, while such a nickname or job title becomes null: "  Ani " is stored as "Ani", "   " as
 * no nickname.
 */
const trimmed = ({ name, nickname, job_title }: EmployeeChange) => ({
  ...(name !== undefined && { name: name.trim() || refuse(400, 'invalid_request', { fields: ['name'] }) }),
  ...(nickname !== undefined && { nickname: nickname?.trim() || null }),
  ...(job_title !== undefined && { job_title: job_title?.trim() || null }),
});

const isRestricted = ({ user }: BusinessCall, { outlet_ids }: Pick<EmployeeRow, 'outlet_ids'>) =>
  isElsewhere(user, outlet_ids);

/**
 * Gives the row only if the caller may change it. Routes that change somebody take the id from
 * here, so the check can't be passed over.
 */
function own(call: BusinessCall, employeeId: string): EmployeeRow {
  const employee = call.db.get(employees, employeeId);
  return isRestricted(call, employee) ? refuse(403, 'outlet_not_accessible') : employee;
}

function shown(call: BusinessCall, row: EmployeeRow): Employee {
  const { created_at: _, ...employee } = row;
  const restricted = isRestricted(call, row);
  // For restricted people the face isn't even looked up, so the time of enrolment and the picture
  // both come out as null, just as for someone who has none.
  const face = restricted ? undefined : call.db.find(faces, row.id);
  return {
    ...employee,
    ...(restricted && { phone_e164: null, job_title: null }),
    restricted,
    enrolled_at: face?.created_at ?? null,
    photo_url: face && call.can('hr.attendance.photos') ? pictureLink(call, PHOTO_PATH, row.id) : null,
  };
}

/** Whoever works here already and isn't on the list. Somebody who does both is one person. */
function candidates(call: BusinessCall, known: readonly EmployeeRow[]): Candidate[] {
  const { db } = call;
  // Most of those who serve have no account, so a missing one is nobody's.
  const listed = new Set(
    known.flatMap(({ user_id, service_staff_id }) => [user_id, service_staff_id]).filter((id) => id !== null),
  );
  const serving = db.list(serviceStaff, { archived_at: null });
  const people = db.list(users, { archived_at: null });
  // Nobody counts the hours of owners, also where they serve customers themselves.
  const owners = new Set(people.flatMap(({ id, role }) => (role === 'owner' ? id : [])));
  const staff = people.filter(({ id }) => !owners.has(id));
  // Starts from accounts and adds the first service row linked to each, so somebody who has both
  // is offered once, with both links.
  const found: Candidate[] = staff.map(({ id, display_name, phone_e164, outlet_ids }) => ({
    name: display_name,
    phone_e164,
    outlet_ids,
    user_id: id,
    service_staff_id: serving.find(({ user_id }) => user_id === id)?.id ?? null,
  }));
  for (const { id, name, outlet_id, user_id } of serving) {
    // Someone serving at two outlets has two service rows, and the account above took only the
    // first. The second is recognised by its account.
    const isFound = found.some((one) => one.service_staff_id === id || (user_id && one.user_id === user_id));
    if (!isFound && !listed.has(user_id ?? '') && !owners.has(user_id ?? '')) {
      found.push({ name, phone_e164: null, outlet_ids: [outlet_id], user_id: null, service_staff_id: id });
    }
  }
  // Being listed under either link is enough to drop out. This also covers an account whose
  // service row was put on the list without it. People at outlets out of the caller's reach are
  // left out too.
  return found.filter(
    (one) =>
      !listed.has(one.user_id ?? '') && !listed.has(one.service_staff_id ?? '') && !isRestricted(call, one),
  );
}
