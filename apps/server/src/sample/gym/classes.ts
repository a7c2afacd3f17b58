/*
 * Plans a gym's classes and puts people into today's sessions. Instructors are stored first, then
 * each class gets a template, planClass turns it into sessions, and today's session is cancelled,
 * filled from a fixed list or filled with members. Customers, memberships, the course and the
 * prepaid package are looked up, so they must exist beforehand.
 */
import { addDays, businessDayStart, outletClock } from '@meradin/domain/schedule/businessDay';
import { utcOffsetOf } from '@meradin/domain/schedule/outletOffset';
import { items } from '../../catalog/itemRows.ts';
import { setPlace } from '../../classes/places.ts';
import { planClass } from '../../classes/planClasses.ts';
import { classEnrolments, classSessions, classTemplates, sessionIdOf } from '../../classes/rows.ts';
import { users } from '../../core/identity.ts';
import { courseEnrolments } from '../../courses/rows.ts';
import { customers } from '../../customers/rows.ts';
import { memberships } from '../../membership/rows.ts';
import { businessDate } from '../../outlet/businessDate.ts';
import { newContents, withLeft } from '../../packs/lots.ts';
import { addLot } from '../../packs/rows.ts';
import { serviceStaff } from '../../service/serviceStaff.ts';
import type { SampleShop } from '../sampleShop.ts';

const DAY_MS = 86_400_000;
const EVERY_DAY = [1, 2, 3, 4, 5, 6, 7];

/**
 * Starts are minutes since midnight: 360 is 06:00 and 1140 is 19:00. An empty `by` finds no
 * instructor and is stored as null.
 */
const CLASSES: [name: string, at: number, minutes: number, capacity: number, by: string, room: string][] = [
  ['Zumba', 360, 50, 20, 'Dian', 'Studio 2'],
  ['Pilates Pemula', 540, 50, 10, 'Dian', 'Studio 1'],
  ['Melukis untuk Anak', 630, 90, 8, 'Ratih', 'Ruang Atas'],
  ['Muay Thai', 960, 60, 12, '', 'Studio 2'],
  ['Yoga Restoratif', 1050, 60, 12, 'Ratih', 'Studio 1'],
  ['Yoga Malam', 1140, 60, 12, 'Ratih', 'Studio 1'],
];
const CALLED_OFF = 'Yoga Restoratif';
/** Its children have a place in each lesson. */
const PAINTING = 'Melukis untuk Anak';
/** Runs when the sample is made, so that somebody can be ticked at once. */
const NOW = 'Yoga Dasar';

/** Who comes to it: by what was paid ahead, with the sessions that are left, and whether they are here. */
const YOGA: [name: string, sessions: number | null, isHere: boolean][] = [
  ['Ani Wijaya', 7, true],
  ['Bambang Hadiprasetyo', 1, true],
  ['Citra Maharani', null, true],
  ['Dewi Anggraeni', null, true],
  ['Eko Prasetyo', 3, false],
  ['Galih Ramadhan', null, true],
  ['Ibu Kartika Sari Dewi', 10, true],
  ['Joko Susilo', null, false],
  ['Lina Marlina', null, true],
  ['Melati Kusuma', 1, false],
  ['Rina Sari', null, true],
  ['Tono', 5, true],
];
/**
 * These two go on the waitlist and must exist as customers, but aren't in YOGA.
 */
const WAITING = ['Ayu Wulandari', 'Sari Wulandari'];
const TRIES = 'Joko Susilo';

export function addGymClasses(shop: SampleShop): void {
  const { db, outlet, now } = shop;
  const today = businessDate(outlet, now);
  const yoga = db.list(items, { kind: 'service' }).find((item) => item.name_localized['id-ID'] === 'Yoga')!;
  const course = db.list(items, { kind: 'member' }).find(({ member }) => member?.billing === 'monthly_due')!;
  // Keyed by the first word of the name, which is how the classes refer to their instructors.
  const staff = new Map(
    ['Maya Anggraini', 'Dian Permatasari', 'Ratih Handayani'].map((name) => {
      const [nickname] = name.split(' ') as [string];
      const { id } = db.insert(serviceStaff, {
        outlet_id: outlet.id,
        name,
        nickname,
        role_label: null,
        color: '',
        serves: true,
        user_id: db.first(users, { display_name: name })?.id ?? null,
        regular_days_off: [],
        days: [],
        archived_at: null,
        client_updated_at: now.toISOString(),
      });
      return [nickname, id];
    }),
  );
  // As if they had been planned before this day began.
  const dawn = new Date(businessDayStart(today, outletClock(outlet)).getTime() - 1).toISOString();
  // Minutes since the outlet's midnight. At 14:10 in UTC+7 it is 07:10 UTC, so 430 + 420 = 850.
  const minute =
    Math.floor((now.getTime() - Date.parse(`${today}T00:00:00Z`)) / 60_000) + utcOffsetOf(outlet);
  // One that began with the day itself would count as over before it was planned.
  const running = Math.min(Math.max(Math.floor(minute / 30) * 30, 30), 1410);
  const weekday = new Date(`${today}T00:00:00Z`).getUTCDay() || 7;
  // It lasts 60 minutes and began less than half an hour ago in the usual case, so it is still
  // running.
  const all: typeof CLASSES = [...CLASSES, [NOW, running, 60, 12, 'Maya', 'Studio 1']];
  for (const [name, start_min, duration_min, capacity, by, room_label] of all) {
    const item = name === PAINTING ? course : yoga;
    const template = db.insert(classTemplates, {
      outlet_id: outlet.id,
      name,
      class_item_id: item.id,
      instructor_staff_id: staff.get(by) ?? null,
      weekdays: name === PAINTING ? [weekday] : EVERY_DAY,
      start_min,
      duration_min,
      capacity,
      room_label,
      promotes: false,
      late_cancel_min: 120,
      no_show_paket: 'use',
      late_cancel_paket: 'keep',
      trial_allowed: true,
      archived_at: null,
      version: 1,
    });
    if (name === PAINTING) {
      // Every course enrolment is tied to this group, whichever customer it belongs to.
      for (const { id } of db.list(courseEnrolments, {})) {
        db.update(courseEnrolments, id, { template_id: template.id });
      }
      // Another group, for whoever misses a lesson.
      const { id: _, ...again } = template;
      // Three days later, kept within 1 to 7: Friday, 5, gives 7 % 7 + 1 = 1, a Monday. The id was
      // dropped above so that the copy becomes a row of its own.
      const weekdays = [((weekday + 2) % 7) + 1];
      planClass(db, outlet, db.insert(classTemplates, { ...again, weekdays, start_min: 960 }), dawn);
    }
    planClass(db, outlet, template, dawn);
    // The id follows from template and date, so today's session needs no search, but planClass
    // must have run before it is updated or filled.
    const id = sessionIdOf(template.id, today);
    // The cancelled class gets no guests, and neither does the painting class here. The others are
    // filled to 80 %: 16 of 20, or 10 of 12 after rounding.
    if (name === CALLED_OFF) db.update(classSessions, id, { status: 'cancelled' });
    else if (name === NOW) fillYoga(shop, id, yoga.id);
    else if (name !== PAINTING) fillWithMembers(shop, id, Math.round(capacity * 0.8), addDays(today, -1));
  }
}

function fillYoga({ db, outlet, now }: SampleShop, class_session_id: string, itemId: string): void {
  const at = now.toISOString();
  const place = { outlet_id: outlet.id, class_session_id, guest_name: '', status_at: at };
  for (const [name, sessions, isHere] of YOGA) {
    const { id: customer_id } = db.first(customers, { name })!;
    // A membership is looked up only for those whose sessions are null, so nobody has both a lot
    // and a membership on one place.
    const membership = sessions === null ? db.first(memberships, { customer_id }) : undefined;
    const lot = sessions
      ? addYogaLot({ db, outlet, now } as SampleShop, customer_id, itemId, sessions)
      : undefined;
    // The first match wins: prepaid sessions, then membership, then the trial. Whoever is left
    // pays for the single visit.
    const access = lot ? 'paket' : membership ? 'member' : name === TRIES ? 'trial' : 'drop_in';
    const row = db.insert(classEnrolments, {
      ...place,
      customer_id,
      access,
      status: 'booked',
      membership_id: membership?.id ?? null,
      lot_id: lot?.id ?? null,
    });
    // Everybody is booked first, and those who are here are then moved on through setPlace, which
    // gets the stored row.
    if (isHere) setPlace(db, row, { status: 'attended', status_at: at }, null);
  }
  for (const name of WAITING) {
    const { id: customer_id } = db.first(customers, { name })!;
    const access = { access: 'drop_in', membership_id: null, lot_id: null } as const;
    db.insert(classEnrolments, { ...place, ...access, customer_id, status: 'waitlist' });
  }
}

function addYogaLot({ db, outlet, now }: SampleShop, customer_id: string, item_id: string, left: number) {
  // Only the id and the rules come from this item; name, sessions and price are fixed below.
  const paket = db.first(items, { kind: 'paket' })!;
  // Ten sessions for 650_000 make 65_000 each, which is the rate for what is left: 7 sessions are
  // worth 455_000.
  const contents = newContents([{ item_id, sessions: 10 }], 650_000);
  return addLot(db, {
    customer_id,
    outlet_id: outlet.id,
    package_item_id: paket.id,
    package_name: 'Paket 10 kelas',
    kind: 'opening',
    status: 'active',
    rules: paket.paket!.rules,
    addons_charged: true,
    sold_at: new Date(now.getTime() - 30 * DAY_MS).toISOString(),
    expires_at: new Date(now.getTime() + 60 * DAY_MS).toISOString(),
    contents: contents.map((content) => withLeft(content, left, left * 65_000)),
  });
}

/** Of those whom nobody looks for by name. */
function fillWithMembers(
  { db, outlet, now }: SampleShop,
  class_session_id: string,
  count: number,
  after: string,
) {
  // Both are ISO strings, so comparing them as text compares the times.
  const isOver = db.get(classSessions, class_session_id).ends_at <= now.toISOString();
  // The caller passes yesterday, so a membership that ends today still counts.
  const running = db.list(memberships, {}).filter(({ ends_on }) => ends_on > after);
  // Takes the last ones listed, or all if there are fewer. The count must be at least 1, since
  // slice(-0) would take everybody. In a class that is over, the first two didn't show up: of 16,
  // 14 attended.
  for (const [at, { id: membership_id, customer_id }] of running.slice(-count).entries()) {
    db.insert(classEnrolments, {
      outlet_id: outlet.id,
      class_session_id,
      guest_name: '',
      customer_id,
      access: 'member',
      status: !isOver ? 'booked' : at < 2 ? 'no_show' : 'attended',
      status_at: now.toISOString(),
      membership_id,
      lot_id: null,
    });
  }
}
