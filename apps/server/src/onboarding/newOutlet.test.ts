/*
 * Opens further outlets over HTTP on one test server, with a fresh business for each test, and
 * checks what they take over from the first. A request names its `source_outlet_id`, and the
 * results are read back through the routes or straight from the store. Most tests open the outlet
 * through `open`, while the first posts by hand because it has to send the same body twice. The
 * last one also inserts an outlet without the route and runs the timer, which is the other way by
 * which an outlet gets its rules.
 */
import { randomUUID } from 'node:crypto';
import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { clockMinutes } from '@meradin/domain/text/clockMinutes';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import fc from 'fast-check';
import { afterAll, expect, test } from 'vitest';
import { categories } from '../catalog/categories.ts';
import { addItem, outletChannels } from '../catalog/itemRows.ts';
import { users } from '../core/identity.ts';
import { employees } from '../hr/rows.ts';
import { outlets } from '../outlet/outlets.ts';
import { rentalOutlets } from '../rental/configRows.ts';
import { commissionRates } from '../service/commissionRows.ts';
import { serviceStaff } from '../service/serviceStaff.ts';
import { startTestServer, type TestBusiness } from '../testing/startTestServer.ts';
import { titipanSettings } from '../titipan/titipanSettings.ts';

const server = await startTestServer();
afterAll(() => server.close());

test('a second outlet sells as the first one, once, and only those work there who were chosen', async () => {
  const { owner, outlet, db, ...shop } = await server.business({
    outlet: { pb1_rate: '10.00', rounding_strategy: 'nearest_500', phone: '021', uses_kds: true },
  });
  const [rani, dimas] = [await shop.staff('cashier'), await shop.staff('cashier')];
  const methods = [{ method: 'cash', enabled: true }];
  await owner.patch(`/v1/outlets/${outlet.id}/payment-methods`, { methods });
  const depok = {
    client_event_id: randomUUID(),
    source_outlet_id: outlet.id,
    name: ' Depok ',
    address_line1: 'Jalan Margonda 1',
    opens_at: '08:00',
    closes_at: '21:00',
    user_ids: [rani.user.id],
  };
  const { body } = await owner.post('/v1/outlets', depok);
  // The answer was lost.
  await owner.post('/v1/outlets', depok);
  // Both posts carried the same `client_event_id`, so the second must not open a third outlet.
  const all = (await owner.get('/v1/outlets')).body.outlets;
  expect(all).toHaveLength(2);
  // The request gives neither the tax rate nor the rounding, so both come from the first outlet.
  // The blanks around ' Depok ' are trimmed on the way in.
  expect(all[1]).toMatchObject({ name: 'Depok', pb1_rate: '10.00', rounding_strategy: 'nearest_500' });
  // A phone belongs to one place: the route leaves it out of what it copies, and this request
  // brings none.
  expect(all[1].phone).toBeUndefined();
  // Its kitchen has no display.
  expect(all[1].uses_kds).toBe(false);
  const paid = async (id: string) => (await owner.get(`/v1/outlets/${id}/payment-methods`)).body.methods;
  expect(await paid(body.id)).toEqual(await paid(outlet.id));
  const places = [rani, dimas].map(({ user }) => db.get(users, user.id).outlet_ids);
  // Both cashiers are bound to the first outlet, and `user_ids` names only Rani. Dimas must
  // therefore keep his one outlet, though he works for the same business.
  expect(places).toEqual([[outlet.id, body.id], [outlet.id]]);

  // A fresh `client_event_id` makes this a request of its own and not a repeat of the one already
  // carried out, so the 403 comes from the cashier's missing permission.
  expect((await rani.post('/v1/outlets', { ...depok, client_event_id: randomUUID() })).status).toBe(403);
  const nameless = { ...depok, client_event_id: randomUUID(), name: ' ' };
  expect((await owner.post('/v1/outlets', nameless)).body.error).toBe('outlet_invalid');
});

test('an outlet keeps one clock: its time zone decides how far it is from UTC', async () => {
  const { owner, outlet } = await server.business({ outlet: { timezone: 'Asia/Makassar' } });
  // Makassar is eight hours ahead of UTC, 8 * 60 = 480 minutes; Jayapura, to which the outlet
  // moves next, is nine hours ahead, hence 540.
  expect(outlet.utc_offset_min).toBe(480);
  const { body } = await owner.patch(`/v1/outlets/${outlet.id}`, { timezone: 'Asia/Jayapura' });
  expect(body.utc_offset_min).toBe(540);
});

/**
 * `place` is spread last, so a test can replace each default, the hours above all. The status is
 * checked here, so a refused opening fails at once and not later on an outlet without an id.
 */
const open = async ({ owner, outlet }: TestBusiness, place: object = {}): Promise<Outlet> => {
  const { body, status } = await owner.post('/v1/outlets', {
    client_event_id: randomUUID(),
    source_outlet_id: outlet.id,
    name: 'Bekasi',
    address_line1: '',
    opens_at: '08:00',
    closes_at: '21:00',
    ...place,
  });
  expect(status).toBe(200);
  return body;
};

test('a later outlet shows on each page of the settings what the first one does', async () => {
  const shop = await server.business({
    outlet: {
      vertical: 'service',
      opens_at: '08:00',
      closes_at: '21:00',
      modules: ['booking', 'titipan', 'kelas', 'member_bulanan', 'paket_sesi', 'antrian'],
    },
  });
  const { owner, outlet, db } = shop;
  const at = (id: string, page: string) => `/v1/outlets/${id}/${page}`;
  // The list serves twice: first each change is made at the first outlet, then the same pages are
  // compared between the two. A page added here is covered by both steps.
  const changes: [page: string, change: object][] = [
    ['booking-settings', { dp_mode: 'percent', dp_value: 2_000, expected_version: 0 }],
    ['class-settings', { default_capacity: 7, expected_version: 0 }],
    ['member-settings', { kursus_pemda_licensed: true, expected_version: 0 }],
    ['paket-settings', { customer_required: false, expected_version: 0 }],
    ['titipan-settings', { nota_prefix: 'CUCI' }],
  ];
  for (const [page, change] of changes)
    expect((await owner.patch(at(outlet.id, page), change)).status).toBe(200);
  // Two settings of one page that must part ways: the lead time goes along to the new outlet, but
  // a pause holds for the first one alone, so `paused` is expected to be false there.
  await owner.patch(`/v1/site-order-settings?outlet_id=${outlet.id}`, { lead_minutes: 45, paused: true });
  const cut = addItem(db, {
    name_localized: {},
    kind: 'service',
    unit_price_minor: 50_000,
    is_sellable: true,
  }).id;
  const { id: andi } = db.insert(serviceStaff, {
    outlet_id: outlet.id,
    name: 'Andi',
    serves: true,
    days: {},
  } as never);
  const deal = { kind: 'percent', value: 4_000, effective_from: '2020-01-01' } as const;
  const rate = { ...deal, outlet_id: outlet.id, item_id: cut };
  // The same service gets a rate for everybody and one for Andi alone. Nobody is named when the
  // next outlet opens, so only the rate with `staff_id: null` may turn up there.
  db.insert(commissionRates, { ...rate, staff_id: null, seq: 1 });
  db.insert(commissionRates, { ...rate, staff_id: andi, seq: 2 });
  await owner.put(`/v1/items/${cut}/outlet-channels`, {
    outlet_id: outlet.id,
    channel: 'gofood',
    is_active: false,
  });

  const { id } = await open(shop);
  // The pages differ in their `outlet_id` by nature. Blanking it on both sides lets `toEqual`
  // compare all the rest.
  const shown = async (of: string, page: string) => ({
    ...(await owner.get(at(of, page))).body,
    outlet_id: '',
  });
  for (const [page] of changes) expect(await shown(id, page)).toEqual(await shown(outlet.id, page));
  const site = (await owner.get(`/v1/site-order-settings?outlet_id=${id}`)).body.settings;
  expect(site).toMatchObject({ lead_minutes: 45, paused: false });
  expect(db.list(commissionRates, { outlet_id: id })).toMatchObject([
    { item_id: cut, staff_id: null, value: 4_000 },
  ]);
  const { outlet_channels } = (await owner.get(`/v1/items/${cut}/outlet-channels`)).body;
  // The item was switched off for one channel at the first outlet only. The second must have a row
  // too, or it would sell there what the first doesn't.
  expect(outlet_channels.map((each: { outlet_id: string }) => each.outlet_id)).toEqual([outlet.id, id]);
});

test.each([
  ['a salon', 'service', ['Andi']],
  ['a café', 'fnb', []],
] as const)(
  '%s offers whoever is to work there too, for what was agreed with them',
  async (_, vertical, offered) => {
    const shop = await server.business({ outlet: { vertical } });
    const { db, outlet } = shop;
    // The rate for a person is 5_000, and the insert below overrides it with 4_000 for the outlet
    // as a whole. The two values tell apart which rate was carried over.
    const half = { item_id: null, kind: 'percent', value: 5_000, effective_from: '2020-01-01' } as const;
    db.insert(commissionRates, { ...half, outlet_id: outlet.id, staff_id: null, value: 4_000, seq: 1 });
    const hire = async (name: string, seq: number) => {
      const { user } = await shop.staff('cashier', { display_name: name });
      const about = { name, user_id: user.id, serves: true, color: 'teal', regular_days_off: [], days: [] };
      const since = { client_updated_at: new Date().toISOString() };
      const { id: staff_id } = db.insert(serviceStaff, { ...about, ...since, outlet_id: outlet.id });
      db.insert(commissionRates, { ...half, outlet_id: outlet.id, staff_id, seq });
      return user.id;
    };
    const andi = await hire('Andi', 2);
    // Budi has the same kind of rate and serves as well, but isn't among the `user_ids`, so
    // neither he nor his rate may appear at the new outlet.
    await hire('Budi', 3);
    const { id: outlet_id } = await open(shop, { user_ids: [andi] });
    const people = db.list(serviceStaff, { outlet_id });
    expect(people.map(({ name }) => name)).toEqual(offered);
    // Drops the rate that holds for the whole outlet, leaving those agreed with a person. Each
    // must point at the new outlet's own staff row, not at the one it was copied from. For the
    // café both lists are empty.
    const agreed = db.list(commissionRates, { outlet_id }).filter(({ staff_id }) => staff_id);
    expect(agreed).toMatchObject(people.map(({ id }) => ({ staff_id: id, value: 5_000 })));
  },
);

test('a second hall taxes its hours at once, opens at its own time, and asks its own region', async () => {
  const shop = await server.business({ outlet: { opens_at: '10:00', closes_at: '23:00' } });
  const { db, outlet } = shop;
  const category_id = db.insert(categories, { name_localized: {}, display_order: 1 } as never).id;
  const confirmed = '2026-01-01T00:00:00.000Z';
  // Times are minutes since midnight: 600 is 10:00 and 1_380 is 23:00. Weekday 7 is replaced by
  // `sunday` where a closed day is needed.
  const week = (open_min: number, close_min: number) =>
    [1, 2, 3, 4, 5, 6, 7].map((weekday) => ({ weekday, open_min, close_min, closed: false }));
  const sunday = { weekday: 7, open_min: 600, close_min: 1_380, closed: true };
  db.insert(rentalOutlets, {
    id: outlet.id,
    hours: [...week(600, 1_380).slice(0, 6), sunday],
    hours_set_at: confirmed,
    settings: { pajak_hiburan_collect: true, npwpd: 'JKT-1' },
    tax: [{ category_id, pajak_hiburan_bp: 1_000, bapenda_confirmed_at: confirmed }],
  });
  const { id } = await open(shop, { opens_at: '18:00', closes_at: '03:00' });
  // The six open days take the new hours: 18:00 is 1_080, and 03:00 is 180, which is less than the
  // opening because it falls after midnight. The closed Sunday stays as it was. The tax rate goes
  // along, but its confirmation has to be given anew.
  expect(db.get(rentalOutlets, id)).toMatchObject({
    hours: [...week(1_080, 180).slice(0, 6), sunday],
    settings: { pajak_hiburan_collect: true },
    tax: [{ category_id, pajak_hiburan_bp: 1_000, bapenda_confirmed_at: null }],
  });
  // `toMatchObject` overlooks extra keys, so the missing `npwpd` needs a check of its own.
  expect(db.get(rentalOutlets, id).settings).not.toHaveProperty('npwpd');
});

test('games end at closing time in the second hall of one that never closes', async () => {
  // Opening and closing at the same time stands for a hall that never closes, and its list of
  // hours is empty. There are thus no days to copy from.
  const shop = await server.business({ outlet: { opens_at: '00:00', closes_at: '00:00' } });
  const said = { hours: [], hours_set_at: '2026-01-01T00:00:00.000Z', settings: {}, tax: [] };
  shop.db.insert(rentalOutlets, { id: shop.outlet.id, ...said });
  const hoursOf = async (hours: object) =>
    shop.db
      .get(rentalOutlets, (await open(shop, hours)).id)
      .hours.map(({ open_min, close_min }) => [open_min, close_min]);
  // All seven days must be made from the outlet's own times, 8 * 60 = 480 and 21 * 60 = 1_260.
  // Without times, as in the next case, the list stays empty.
  expect(await hoursOf({ opens_at: '08:00', closes_at: '21:00' })).toEqual(Array(7).fill([480, 1_260]));
  expect(await hoursOf({ opens_at: '', closes_at: '' })).toEqual([]);
});

test('whatever hours it keeps, a night belongs to the day on which it began', async () => {
  const shop = await server.business({
    outlet: { opens_at: '18:00', closes_at: '03:00', day_end_cutoff_time: '05:00' },
  });
  const hour = fc.integer({ min: 0, max: 23 }).map((hours) => `${String(hours).padStart(2, '0')}:00`);
  await fc.assert(
    fc.asyncProperty(hour, hour, async (opens_at, closes_at) => {
      // Equal times would make `lasts` 0, and the last minute checked below would then lie before
      // the opening.
      fc.pre(opens_at !== closes_at);
      const outlet = await open(shop, { opens_at, closes_at, timezone: 'Asia/Makassar' });
      const began = Date.parse(`2026-12-24T${opens_at}:00+08:00`);
      // Adding a day before the remainder handles closing after midnight: 18:00 to 03:00 gives
      // (180 - 1_080 + 1_440) % 1_440 = 540 minutes.
      const lasts = (clockMinutes(closes_at)! - clockMinutes(opens_at)! + 1_440) % 1_440;
      const clock = outletClock(outlet);
      // Checks the first moment and the last minute before closing. For 18:00 to 03:00 that is
      // 02:59 on the 25th, which still has to count as the 24th.
      const days = [began, began + (lasts - 1) * 60_000].map((moment) => businessToday(moment, clock));
      expect(days).toEqual(['2026-12-24', '2026-12-24']);
    }),
    { numRuns: 25 },
  );
});

test('who is to work there too clocks in there, and an outlet of a former version gets its rules once', async () => {
  const shop = await server.business({ outlet: { closes_at: '21:00' } });
  const { db, outlet, owner } = shop;
  const { user } = await shop.staff('cashier');
  const { id: employee } = db.insert(employees, { name: 'Rani', user_id: user.id, outlet_ids: [outlet.id] });
  db.insert(titipanSettings, { id: outlet.id, settings: { nota_prefix: 'SRV' } });
  const { id } = await open(shop, { user_ids: [user.id] });
  expect(db.get(employees, employee).outlet_ids).toEqual([outlet.id, id]);
  await owner.patch(`/v1/users/${user.id}`, { outlet_ids: [id] });
  // The employee follows the user's outlets in both directions: opening added one, and this patch
  // takes the first away again.
  expect(db.get(employees, employee).outlet_ids).toEqual([id]);

  // What only the first doesn't sell goes on being sold at the other, which says nothing of it.
  const payung = { name_localized: { 'id-ID': 'Payung' }, unit_price_minor: 45_000 };
  const umbrella = addItem(db, { ...payung, kind: 'good', is_sellable: true });
  const isOff = { item_id: umbrella.id, channel: 'dine_in', is_active: false } as const;
  db.insert(outletChannels, { ...isOff, outlet_id: outlet.id });
  const { id: _id, ...same } = outlet;
  // Inserted straight into the table, so no row in `begun_outlets` marks it. That is how the timer
  // recognises an outlet it still has to catch up with.
  const old = db.insert(outlets, { ...same, opens_at: '18:00', closes_at: '02:00' }).id;
  server.timer.run();
  expect(db.list(outletChannels, { outlet_id: old })).toEqual([]);
  expect(db.get(titipanSettings, old).settings).toEqual({ nota_prefix: 'SRV' });
  // The outlet closes at 02:00, after midnight, so the end of its day has to lie later than that.
  expect(db.get(outlets, old).day_end_cutoff_time).toBe('04:00');
  // Removing the settings shows that the timer acts once: the outlet is marked by now, so the
  // second run must not bring them back.
  db.remove(titipanSettings, old);
  server.timer.run();
  expect(db.find(titipanSettings, old)).toBeUndefined();
});
