/*
 * Fills the shop with 200 customers, most of them holding a membership. The people looked for by
 * name come first, then guests who get a customer row only, then generated names until the count
 * is reached. One counter runs through all three groups and ends the last loop. Plans are found by
 * their Indonesian name, so addGymOffers must have run before.
 */
import { memberPeriodEnd } from '@meradin/domain/membership/memberRenewal';
import { addDays } from '@meradin/domain/schedule/businessDay';
import { items } from '../../catalog/itemRows.ts';
import { customers } from '../../customers/rows.ts';
import { nextMemberNo } from '../../membership/memberNos.ts';
import { addMembership, changeMembership } from '../../membership/rows.ts';
import { businessDate } from '../../outlet/businessDate.ts';
import type { SampleShop } from '../sampleShop.ts';

/** Whom somebody who tries the door looks for: the plan, and in how many days it ends. */
const KNOWN: [name: string, plan: string, endsIn: number][] = [
  ['Rina Sari', 'Bulanan', 21],
  ['Wahyu Santoso', 'Bulanan', -2],
  ['Agus Setiawan Hidayat', 'Bulanan', 18],
  ['Budi Hartono', '8 Kali', 12],
  ['Galih Ramadhan', 'Bulanan', 1],
  ['Dian Permata', 'Bulanan', 21],
  ['Citra Maharani', 'Bulanan', 21],
];
const FROZEN = 'Agus Setiawan Hidayat';

/** Those without a membership come for classes. */
const GUESTS = [
  'Ani Wijaya',
  'Bambang Hadiprasetyo',
  'Dewi Anggraeni',
  'Eko Prasetyo',
  'Ibu Kartika Sari Dewi',
  'Joko Susilo',
  'Lina Marlina',
  'Melati Kusuma',
  'Tono',
  'Ayu Wulandari',
  'Sari Wulandari',
  'Ibu Rina Kusuma',
];

const FIRST = [
  ...['Adi', 'Bayu', 'Cahya', 'Dwi', 'Endah', 'Fajar', 'Gita', 'Hendra', 'Intan', 'Jihan', 'Krisna'],
  ...['Laras', 'Mega', 'Nadia', 'Okta', 'Putri', 'Rizky', 'Surya', 'Tiara', 'Yoga'],
];
const LAST = ['Nugroho', 'Lestari', 'Saputra', 'Wibisono', 'Pratiwi', 'Kurnia', 'Utami', 'Halim', 'Siregar'];
const MEMBERS = 200;

export function addGymMembers({ db, outlet, now }: SampleShop): void {
  const today = businessDate(outlet, now);
  const at = now.toISOString();
  const plans = new Map(
    db.list(items, { kind: 'member' }).map((item) => [item.name_localized['id-ID'], item]),
  );
  let known = 0;
  const person = (name: string) => {
    // Counting before use makes the numbers end in 00101 to 00300, a different one for each
    // customer.
    known++;
    const phone = `+62812000${String(100 + known).padStart(5, '0')}`;
    return db.insert(customers, { name, phone, tier: 'reguler', loyalty_points: 0, notes: '' }).id;
  };
  const join = (name: string, plan: string, endsIn: number) => {
    const { id: plan_item_id, member } = plans.get(plan)!;
    const ends_on = addDays(today, endsIn);
    let starts_on = addDays(ends_on, -30);
    // Months differ in length, so thirty days back can be too early. For an end on 15 March the
    // first try is 13 February, whose month is over before the 15th, so the start moves on day by
    // day until one month reaches the end.
    while (memberPeriodEnd(starts_on, 'months', 1) < ends_on) starts_on = addDays(starts_on, 1);
    return addMembership(
      db,
      {
        customer_id: person(name),
        plan_item_id,
        plan_name: plan,
        plan: member!,
        member_no: nextMemberNo(db, outlet.id),
        kind: 'opening',
        outlet_id: outlet.id,
        starts_on,
        ends_on,
        periods: 1,
        sold_at: at,
      },
      at,
    );
  };
  for (const [name, plan, endsIn] of KNOWN) {
    const { id, ends_on } = join(name, plan, endsIn);
    if (name !== FROZEN) continue;
    const until = addDays(today, 7);
    // The freeze runs from three days ago to seven days ahead, 11 days with both ends counted, and
    // the membership ends that much later: in 29 days instead of 18.
    changeMembership(db, id, {
      freezes: [{ id, from: addDays(today, -3), until }],
      ends_on: addDays(ends_on, 11),
    });
  }
  for (const name of GUESTS) person(name);
  // The 7 known members and 12 guests leave 181 to generate. Every fourth takes the plan by
  // visits, and the days left cycle through 0, 5, 10, 15, 20 and 25, so none of these has ended
  // yet.
  for (let i = 0; known < MEMBERS; i++) {
    // The same full name comes back after 60 steps, so tell these members apart by id and not by
    // name.
    const name = `${FIRST[i % FIRST.length]} ${LAST[(i * 7 + Math.floor(i / FIRST.length)) % LAST.length]}`;
    join(name, i % 4 === 0 ? '8 Kali' : 'Bulanan', (i * 5) % 30);
  }
}
