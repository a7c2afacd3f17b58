/*
 * Sets up a rental hall through the HTTP API of a test server and checks what the configuration
 * routes accept, refuse and leave unchanged. One server runs for the whole file, and each test
 * gets a new business in shop, so the helpers work only once beforeEach has set it. openHall
 * commits the setup that aSetup plans and returns the configuration, from which tests take rows,
 * change them and send them back through save. Answers are compared with what a later read or the
 * database says, since a refusal must leave nothing behind.
 */
import { randomUUID } from 'node:crypto';
import type { RentalConfig, RentalConfigOp, RentalKelas } from '@meradin/domain/rental/config';
import { rentalConfigGaps } from '@meradin/domain/rental/setup/configGaps';
import { addKelas, addKind } from '@meradin/domain/rental/setup/draftKinds';
import { rentalSetupInitial } from '@meradin/domain/rental/setup/setupDraft';
import { rentalSetupPlan } from '@meradin/domain/rental/setup/setupPlan';
import { rentalTryPrice } from '@meradin/domain/rental/setup/tryPrice';
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { items, itemVariants } from '../catalog/itemRows.ts';
import { outlets } from '../outlet/outlets.ts';
import { floorTables } from '../tables/tables.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';

let server: TestServer;
let shop: TestBusiness;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());
beforeEach(async () => {
  shop = await server.business();
});

/** Six tables and two VIP ones, as the wizard proposes them. */
function aSetup() {
  // addKind and addKelas are called for what they do to draft, so it has to be an object of its
  // own, with the outlet set before the plan is made.
  const draft = { ...rentalSetupInitial(), outletId: shop.outlet.id };
  addKind(draft, 'billiard');
  addKelas(draft, 'billiard', 'vip', 2);
  // The rate is in basis points, so 1_000 is 10 %. It is given under the key of the kind that was
  // added above.
  Object.assign(draft.tax, { ratesBp: { billiard: 1_000 }, bapendaChecked: true });
  const plan = rentalSetupPlan(draft, randomUUID, null, { paidPriceAvailable: true });
  // Each call makes new ids, so two calls are two setups with the same table names, while posting
  // one result twice repeats the same event.
  return { client_event_id: randomUUID(), outlet_id: shop.outlet.id, area: 'Lantai 2', ...plan };
}

async function openHall(): Promise<RentalConfig> {
  // A setup that is refused fails here, and not later in a test that reads a missing config.
  const { status, body } = await shop.owner.post('/v1/rental/setup/commit', aSetup());
  expect(status).toBe(200);
  return body.config;
}

/**
 * All operations go into one batch under a new event id, in the order given. The op_index of a
 * refusal counts from 0 in that order.
 */
const save = (...ops: RentalConfigOp[]) =>
  shop.owner.post('/v1/rental/config/batch', { client_event_id: randomUUID(), ops });

const pair = (install_id: string, about: object = {}) =>
  shop.owner.post('/v1/devices/pair-self', { install_id, platform: 'android', ...about });

/**
 * The ! only quiets the type checker: a name that isn't there gives undefined, and the test fails
 * where it first reads a field.
 */
const named = <Row extends { name: string }>(rows: Row[], name: string) =>
  rows.find((row) => row.name === name)!;

/**
 * Returns a copy, so the kelas that came from the server can still serve as the original. Every
 * window with the tariff's name gets the price.
 */
const withPrice = (kelas: RentalKelas, tariff: string, price_per_hour: number): RentalKelas => ({
  ...kelas,
  windows: kelas.windows.map((window) =>
    window.name === tariff ? { ...window, price_per_hour, price_manual: true } : window,
  ),
});

test('a new kind of rental needs its tax where it is rented out, and not where an outlet has no units yet', async () => {
  const { categories, kelas } = await openHall();
  const { body: bekasi } = await shop.owner.post('/v1/outlets', {
    client_event_id: randomUUID(),
    source_outlet_id: shop.outlet.id,
    name: 'Bekasi',
    address_line1: '',
    opens_at: '',
    closes_at: '',
  });
  // The ids are chosen here, so that later operations of the batch can refer to the category and
  // the kelas that earlier ones create.
  const [category_id, kelas_id] = [randomUUID(), randomUUID()];
  // The floor table goes straight into the database, and only the unit through the API. Both
  // outlets can use the code S1, since names are compared within one outlet.
  const unitAt = (outlet_id: string): RentalConfigOp => {
    const { id: table_id } = shop.db.insert(floorTables, { outlet_id, code: 'S1', cleaning_status: 'clean' });
    return { op: 'unit.put', data: { table_id, kelas_id } };
  };
  const begun = await save(
    { op: 'category.put', data: { ...categories[0]!, id: category_id, name: 'Snooker' } },
    { op: 'kelas.put', data: { ...named(kelas, 'Reguler'), id: kelas_id, category_id } },
    {
      op: 'outlet_tax.put',
      data: { outlet_id: shop.outlet.id, category_id, pajak_hiburan_bp: 1_000, bapenda_confirmed: true },
    },
    unitAt(shop.outlet.id),
  );
  expect(begun.status).toBe(200);
  // The batch above set the tax for the first outlet alone and was accepted, although Bekasi had
  // none. Bekasi is refused only once a unit of the new kind is put there.
  expect((await save(unitAt(bekasi.id))).body).toMatchObject({ reason: 'pajak_hiburan_missing' });
});

test('a lost answer to the setup makes no second set of tables, and another setup finds the names taken', async () => {
  const setup = aSetup();
  await shop.owner.put(`/v1/rental/setup-draft?outlet_id=${shop.outlet.id}`, { draft: {}, base_version: 0 });
  const first = await shop.owner.post('/v1/rental/setup/commit', setup);
  const again = await shop.owner.post('/v1/rental/setup/commit', setup);
  expect(again.body).toEqual(first.body);
  expect(first.body.config).toMatchObject({ feature_enabled: true, units: { length: 8 } });
  expect(shop.db.list(floorTables, { area: 'Lantai 2' })).toHaveLength(8);
  const { body } = await shop.owner.get(`/v1/rental/setup-draft?outlet_id=${shop.outlet.id}`);
  // The commit removed the draft that was saved above, so the version is 0 again, and not 1.
  expect(body).toEqual({ draft: null, version: 0 });

  const other = await shop.owner.post('/v1/rental/setup/commit', aSetup());
  // The new event id makes this a real second setup. Its name Meja 1 is taken, and the count below
  // stays at 8, so none of its tables was kept.
  expect(other).toMatchObject({ status: 422, body: { error: 'code_conflict', detail: { code: 'Meja 1' } } });
  expect(shop.db.list(floorTables)).toHaveLength(8);
});

test('a dearer evening costs more on the better tables, too, and guests pay what the page shows', async () => {
  const { kelas, outlets } = await openHall();
  const regular = named(kelas, 'Reguler');
  const saved = await save({ op: 'kelas.put', data: withPrice(regular, 'Malam', 50_000) });
  // Read as a cashier, who must get the very configuration that the owner's save returned.
  const { body: config } = await (await shop.staff('cashier')).get('/v1/rental/config');
  expect(saved.body.config).toEqual(config);
  const vip = named<RentalKelas>(config.kelas, 'VIP');
  // 19.00 on a Wednesday in Jakarta.
  const trial = {
    outletId: outlets[0]!.id,
    startSec: Date.parse('2026-07-15T12:00:00Z') / 1000,
    member: false,
  };
  // A refused trial gives its code, so a failing comparison shows the reason.
  const price = (kelasId: string, minutes: number) => {
    const tried = rentalTryPrice(config, { ...trial, kelasId, minutes });
    return tried.ok ? tried.result.timeTotal : tried.code;
  };
  // Only Reguler was saved, yet VIP follows with 70_000. Its 97 minutes are charged as 105, the
  // next quarter of an hour: 70_000 × 1.75 = 122_500.
  expect([price(regular.id, 60), price(vip.id, 60), price(vip.id, 97)]).toEqual([50_000, 70_000, 122_500]);
});

test('a batch that makes no sense changes nothing and says which operation is to blame', async () => {
  const config = await openHall();
  const [category] = config.categories;
  const regular = named(config.kelas, 'Reguler');
  const [unit] = config.units;
  const outlet_id = shop.outlet.id;
  // This operation is valid and comes first in each batch below. The refusal must name index 1,
  // and the configuration read at the end must still have the old name.
  const renamed: RentalConfigOp = { op: 'category.put', data: { ...category!, name: 'Snooker' } };
  const short = { ...regular, windows: regular.windows.filter(({ name }) => name !== 'Malam') };
  // Minutes count from midnight, and a close before the open lies on the next day: 600 to 120 is
  // 10:00 to 02:00. With 180 the hall is open an hour longer, and no window prices that hour.
  const until = (close_min: number) =>
    [1, 2, 3, 4, 5, 6, 7].map((weekday) => ({ weekday, open_min: 600, close_min, closed: false }));
  // Some rows depend on what openHall left: the archive is refused because units still use the
  // kelas, and the copy under a new id because its name is taken. slice(1) leaves six weekdays of
  // seven.
  const cases: [RentalConfigOp, string][] = [
    [{ op: 'category.put', data: { ...category!, name: ' ' } }, 'name_required'],
    [{ op: 'category.put', data: { ...category!, midnight_mode: 'moon' } }, 'enum_invalid'],
    [{ op: 'kelas.put', data: { ...regular, id: randomUUID() } }, 'duplicate_name'],
    [
      { op: 'kelas.put', data: { ...regular, windows: [...regular.windows, regular.windows[0]!] } },
      'window_overlap',
    ],
    [{ op: 'kelas.put', data: withPrice(regular, 'Siang', 4_000) }, 'price_rules'],
    [{ op: 'kelas.put', data: short }, 'price_gap'],
    [{ op: 'kelas.archive', data: { id: regular.id } }, 'unknown_reference'],
    [{ op: 'unit.put', data: { table_id: randomUUID(), kelas_id: regular.id } }, 'unknown_reference'],
    [{ op: 'outlet_hours.put', data: { outlet_id, hours: until(120).slice(1) } }, 'hours_incomplete'],
    [{ op: 'outlet_hours.put', data: { outlet_id, hours: until(180) } }, 'price_gap'],
  ];
  for (const [op, reason] of cases) {
    expect((await save(renamed, op)).body).toMatchObject({ reason, op_index: 1 });
  }
  const { body } = await shop.owner.get('/v1/rental/config');
  expect(body).toEqual(config);

  // An old gap doesn't keep the owner from changing something else.
  await save({ op: 'unit.put', data: { table_id: unit!.table_id, kelas_id: null } });
  expect((await save(renamed)).status).toBe(200);
});

test('new units come and go with their batch: one that is refused leaves no table behind', async () => {
  const { kelas, units } = await openHall();
  const outlet_id = shop.outlet.id;
  // Every call sends the same table id. After a refusal it must be unknown again, and once it is a
  // unit, the last call renames it instead of adding another.
  const id = randomUUID();
  const unit = { op: 'unit.put', data: { table_id: id, kelas_id: named(kelas, 'VIP').id } };
  const send = (code: string, ...ops: object[]) =>
    shop.owner.post('/v1/rental/config/batch', {
      client_event_id: randomUUID(),
      tables: [{ id, outlet_id, code }],
      ops: [unit, ...ops],
    });
  const refused = await send('Meja 9', { op: 'kelas.archive', data: { id: kelas[0]!.id } });
  // Spaces and small letters make no other name: ' meja  1' counts as Meja 1.
  expect([refused.status, (await send(' meja  1')).body.error]).toEqual([422, 'code_conflict']);
  expect(shop.db.find(floorTables, id)).toBeUndefined();
  expect((await send('Meja 9')).body.config.units).toHaveLength(units.length + 1);
  expect((await send('Meja Depan')).body.config.units.at(-1).code).toBe('Meja Depan');
});

test('nobody overwrites the setup that went on elsewhere', async () => {
  // Each save says which version it started from: 0 makes 1, and 1 makes 2. The third still builds
  // on 1, so it is refused and gets the stored step 2 back.
  const put = (step: number, base_version: number) =>
    shop.owner.put('/v1/rental/setup-draft', { draft: { step }, base_version });
  expect((await put(1, 0)).body.version).toBe(1);
  await put(2, 1);
  const late = await put(9, 1);
  expect(late).toMatchObject({
    status: 422,
    body: { error: 'draft_outdated', draft: { step: 2 }, version: 2 },
  });
});

test('rentals stay on while somebody plays', async () => {
  const { units } = await openHall();
  const table_id = units[0]!.table_id;
  const at = 1_774_000_000;
  await shop.owner.post('/v1/rental/sessions', {
    client_event_id: randomUUID(),
    device_sent_at: at,
    session_id: randomUUID(),
    table_id,
    mode: 'open',
    started_at_device: at,
    terms: {},
    bill: { new: { client_event_id: randomUUID() } },
  });
  // The unit can't be taken out of use either way while its session is open: not by switching the
  // feature off, nor by taking its kelas away.
  const off = await shop.owner.patch('/v1/tenant/rental-feature', { rental_feature_enabled: false });
  const away = await save({ op: 'unit.put', data: { table_id, kelas_id: null } });
  expect([off.body.error, away.body.error]).toEqual([
    'rental_unit_still_playing',
    'rental_unit_still_playing',
  ]);
});

test('prepaid time gets an item of its own that no till can choose, and keeps it for those who still have hours', async () => {
  const { kelas } = await openHall();
  const coffee = (await shop.owner.post('/v1/items', aCoffee)).body.item;
  const hours = { id: randomUUID(), name: '10 jam', kelas_id: kelas[0]!.id, minutes: 600, price: 300_000 };
  // Each put repeats the whole product under the same id, with only the fields in more replaced or
  // added.
  const put = (more: object = {}) => save({ op: 'kuota_product.put', data: { ...hours, ...more } });
  const of = ({ body }: { body: { config: RentalConfig } }) => body.config.kuota_products[0]!;
  // Tills can sell the coffee, so the product must not be tied to it: the variant asked for is
  // dropped, and the product gets another.
  const first = of(await put({ item_variant_id: coffee.sole_variant_id }));
  expect(first.item_variant_id).not.toBe(coffee.sole_variant_id);
  expect(of(await put({ price: 280_000 })).item_variant_id).toBe(first.item_variant_id);
  // Read anew on each call, since the price and archived_at change between the checks.
  const itemOf = () => {
    const { item_id, unit_price_minor } = shop.db.get(itemVariants, first.item_variant_id!);
    return { ...shop.db.get(items, item_id), unit_price_minor };
  };
  expect(itemOf()).toMatchObject({ is_sellable: false, unit_price_minor: 280_000 });
  expect(itemOf().archived_at).toBeUndefined();
  const gone = await save({ op: 'kuota_product.archive', data: { id: hours.id } });
  // The archived product stays in the list with its minutes and its variant, while the item behind
  // it is archived, too.
  expect(of(gone)).toMatchObject({ archived: true, minutes: 600, item_variant_id: first.item_variant_id });
  expect(itemOf().archived_at).toEqual(expect.any(String));
});

/**
 * Declared after the test that uses it, which works because a test's body runs only once the
 * module has been evaluated.
 */
const aCoffee = { name_localized: { 'id-ID': 'Kopi' }, kind: 'menu_item', unit_price_minor: 10_000 };

test('an outlet that never said when it is open takes the hours of its rentals, and keeps its own', async () => {
  const hours = () => {
    const { opens_at, closes_at, day_end_cutoff_time } = shop.db.get(outlets, shop.outlet.id);
    return [opens_at, closes_at, day_end_cutoff_time];
  };
  await openHall();
  expect(hours()).toEqual(['10:00', '02:00', '04:00']);
  // A bar begins with the end of its own evenings, until its tables say that they are rented for longer.
  shop = await server.business({ outlet: { business_type: 'bar' } });
  await openHall();
  expect(hours()).toEqual(['10:00', '02:00', '04:00']);
  // Its owner has set that very end: older reports stay as they are.
  shop = await server.business({ outlet: { business_type: 'bar' } });
  // Going through 05:00 makes the second patch a real change, so 03:00 counts as the owner's
  // choice. The bar above, where nobody chose, ended at 04:00.
  for (const day_end_cutoff_time of ['05:00', '03:00'])
    await shop.owner.patch(`/v1/outlets/${shop.outlet.id}`, { day_end_cutoff_time });
  await openHall();
  expect(hours()).toEqual(['10:00', '02:00', '03:00']);

  shop = await server.business();
  await shop.owner.patch(`/v1/outlets/${shop.outlet.id}`, { opens_at: '16:00', closes_at: '02:00' });
  await openHall();
  expect(hours().slice(0, 2)).toEqual(['16:00', '02:00']);
});

test('games go on for as long as the outlet is open, until somebody gives the rental hours of its own', async () => {
  await openHall();
  const { id } = shop.outlet;
  const closesAt = async (closes_at: string) => {
    await shop.owner.patch(`/v1/outlets/${id}`, { closes_at });
    const config: RentalConfig = (await shop.owner.get('/v1/rental/config')).body;
    expect(rentalConfigGaps(config)).toEqual([]);
    // Seven weekdays with the same end collapse into one number: 04:00 is 4 × 60 = 240. A second
    // number would mean that a weekday was left behind.
    return [...new Set(config.outlets[0]!.hours?.map(({ close_min }) => close_min))];
  };
  expect(await closesAt('04:00')).toEqual([240]);
  const hours = [1, 2, 3, 4, 5, 6, 7].map((weekday) => {
    return { weekday, open_min: 600, close_min: 180, closed: false };
  });
  await save({ op: 'outlet_hours.put', data: { outlet_id: id, hours } });
  // The rental has an end of its own now, 180 or 03:00, so moving the outlet to 05:00 changes
  // nothing.
  expect(await closesAt('05:00')).toEqual([180]);
});

// Each row changes the paired tablet in another way, as a function, because shop exists only once
// beforeEach has run. The flag says whether the till loses its role, and with it whether a changed
// configuration is announced.
test.each<[string, (deviceId: string, elsewhere: string) => Promise<unknown>, boolean]>([
  ['is taken off', (id) => shop.owner.delete(`/v1/devices/${id}`), true],
  ['goes to another outlet', (_id, outlet_id) => pair('tablet', { outlet_id }), true],
  ['is signed in at anew', () => pair('tablet'), false],
])('the only till that may start games offline %s', async (_, change, isGone) => {
  const { outlets: before } = await openHall();
  const { device_id } = (await pair('tablet')).body;
  const settings = { ...before[0]!.settings, offline_primary_device_id: device_id };
  await save({ op: 'outlet_settings.put', data: { outlet_id: shop.outlet.id, settings } });
  const elsewhere = shop.db.insert(outlets, { name: 'Depok', vertical: 'fnb' }).id;
  const told: string[] = [];
  // Subscribed only after the settings were saved, because that save announces
  // rental_config_changed itself.
  const unsubscribe = server.events.subscribe(({ event }) => void ('kind' in event && told.push(event.kind)));
  await change(device_id, elsewhere);
  unsubscribe();
  const { body } = await shop.owner.get('/v1/rental/config');
  // There are two outlets by now, so the first in the list needn't be this one.
  const here = body.outlets.find(({ id }: { id: string }) => id === shop.outlet.id);
  expect(here.settings.offline_primary_device_id).toBe(isGone ? undefined : device_id);
  expect(told.includes('rental_config_changed')).toBe(isGone);
});
