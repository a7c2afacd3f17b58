/*
 * These tests change orders after their goods were taken in, through the HTTP routes of one
 * running server, and read the outcome back from the store, the order's row or the customer's
 * page. Before each test a laundry is opened and given two services, a wash by the kilogram and a
 * bed cover by the piece. Many tests take in one of each for 72,800 and count on from there. Where
 * a change needs approval, the result of agreed() goes along with the request. Clock and message
 * inbox are shared between tests, so whoever alters them has to see that they are put back.
 */
import { afterAll, afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { orderItems, orders } from '../bills/rows.ts';
import { addItem, changeItem, items, itemVariants } from '../catalog/itemRows.ts';
import { outlets } from '../outlet/outlets.ts';
import { aLine } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { cash, event, openLaundry } from './laundry.fixture.ts';

const server = await startTestServer();
afterAll(() => server.close());
// Some tests fake the Date of this process, in which the server runs too. Without this the next
// test would take its goods in at a shifted hour.
afterEach(() => void vi.useRealTimers());

let laundry: Awaited<ReturnType<typeof openLaundry>>;
let washId: string;
let coverId: string;
beforeEach(async () => {
  laundry = await openLaundry(server);
  // The price stands on the item and on its variant. A new line is priced from the variant: the
  // first test raises only that row, to 12,000, and the next wash costs 12,000 a kilogram.
  const add = (name: string, unit_price_minor: number, more: object) => {
    const names = { name_localized: { 'id-ID': name }, kind: 'service', is_sellable: true };
    const { id: item_id } = addItem(laundry.db, { ...names, unit_price_minor, ...more });
    laundry.db.insert(itemVariants, { item_id, unit_price_minor });
    return item_id;
  };
  // At least three kilograms are charged, so at this price a bag of 1,000 grams costs 3 × 9,000 =
  // 27,000.
  washId = add('Cuci setrika', 9_000, { price_basis: 'per_kg', min_charge_grams: 3_000 });
  coverId = add('Bed cover', 35_000, {});
});

/**
 * Here unit_price_minor is the price of the whole weight and not of a kilogram: 4.2 × 9,000 =
 * 37,800. With the cover of 35,000 an order comes to 72,800.
 */
const weighed = () =>
  aLine({ is_open_item: false, item_id: washId, unit_price_minor: 37_800, measured_grams: 4_200 });
const cover = () => aLine({ is_open_item: false, item_id: coverId, unit_price_minor: 35_000 });
const takenIn = () => laundry.takeIn({}, { lines: [weighed(), cover()] });

test('a bag that weighs more costs more, at the price of the day on which it came; the first weight stays on record', async () => {
  const { row, db, agreed, till } = laundry;
  const taken = await takenIn();
  const [first, second] = taken.lines;
  // made_on says which version of the order the till has seen, by default the one from intake. A
  // later change is accepted only with a newer value.
  const edit = async (body: object, made_on = taken.updated_at) =>
    till.post(`/v1/titipan/${taken.order_id}/edit`, { ...event(), made_on, ...body }, await agreed());
  // The bags are added up: 5,000 grams, 800 more than at intake.
  const reweighed = [{ line_id: first!.id, bag_grams: [3_000, 2_000] }];
  // This body has no made_on, which is allowed, and goes out without an approval. So the refusal
  // is about the missing approval alone.
  const noWord = { ...event(), reason: 'Timbang ulang', reweighed };
  expect((await till.post(`/v1/titipan/${taken.order_id}/edit`, noWord)).body.error).toBe(
    'manager_override_required',
  );

  // The catalog gets dearer between intake and reweighing. The five kilograms still cost 9,000
  // each, so 45,000 + 35,000 = 80,000; at the new price it would be 95,000.
  db.update(itemVariants, db.first(itemVariants, { item_id: washId })!.id, { unit_price_minor: 12_000 });
  expect((await edit({ reason: 'Timbang ulang', reweighed })).body).toEqual({ grand_total_minor: 80_000 });
  // The weighed line isn't overwritten. It is cancelled and a new line takes its place, which is
  // how the first weight survives.
  expect(db.get(orderItems, first!.id)).toMatchObject({
    kitchen_state: 'cancelled',
    cancel_approval: 'titipan_reweighed',
    cancel_reason: 'Timbang ulang',
  });
  // Another till still shows the old row.
  expect(await edit({ reason: 'Salah catat', removed_line_ids: [second!.id] })).toMatchObject({
    status: 409,
    body: { error: 'titipan_changed', titipan: { grand_total_minor: 80_000 } },
  });
  // The reweighing moved updated_at. Without the new value the edit below would get the same 409.
  const { updated_at } = await row(taken.order_id);
  const more = [
    { item_id: coverId, quantity: 2 },
    { item_id: washId, bag_grams: [1_000] },
  ];
  // The cover that was there goes and two come for 70,000. The bag of 1 kg is charged as 3 kg at
  // 12,000, which makes 36,000, while the reweighed wash keeps its 45,000.
  const changed = await edit(
    { reason: 'Barang tambahan', removed_line_ids: [second!.id], added: more },
    updated_at,
  );
  // A new wash costs what it costs today, and at least three kilograms.
  expect(changed.body).toEqual({ grand_total_minor: 45_000 + 70_000 + 36_000 });
});

test('a wash that was sold for less stays so however much it weighs', async () => {
  const { till, agreed } = laundry;
  // 40,000 less 4,000 for 4 kg is 36,000, or 9,000 a kilogram. At 5 kg that makes 45,000. A
  // discount that stayed at 4,000 would give 46,000, so it has to grow with the weight.
  const line = { ...weighed(), unit_price_minor: 40_000, measured_grams: 4_000 };
  const { lines, order_id, grand_total_minor } = await laundry.takeIn(
    {},
    { lines: [{ ...line, engine_line_discount_gross: 4_000 }] },
  );
  const reweighed = [{ line_id: lines[0]!.id, bag_grams: [5_000] }];
  const body = { ...event(), reason: 'Timbang ulang', reweighed };
  const edited = await till.post(`/v1/titipan/${order_id}/edit`, body, await agreed());
  expect([grand_total_minor, edited.body.grand_total_minor]).toEqual([36_000, 45_000]);
});

// A weight off the steps gets 400; changes that don't fit the item or the calendar get 422. The
// changes are functions because washId and coverId are set in beforeEach, after this table has
// been built.
test.each([
  [
    'a weight between two steps of the scale',
    () => ({ added: [{ item_id: washId, bag_grams: [2_350] }] }),
    400,
  ],
  ['a wash without a weight', () => ({ added: [{ item_id: washId, quantity: 1 }] }), 422],
  ['a bed cover by weight', () => ({ added: [{ item_id: coverId, bag_grams: [1_000] }] }), 422],
  ['a date in two years', () => ({ ready_at: '2099-01-01T00:00:00.000Z' }), 422],
])('refuses %s', async (_, change, status) => {
  const { order_id } = await takenIn();
  const body = { ...event(), reason: 'Salah catat', ...change() };
  const answer = await laundry.till.post(`/v1/titipan/${order_id}/edit`, body, await laundry.agreed());
  expect(answer.status).toBe(status);
  // The status alone wouldn't show a change that was half made, so the total from intake is looked
  // at, too.
  expect(await laundry.row(order_id)).toMatchObject({ grand_total_minor: 72_800 });
});

test('once it is a sale, it still has the number of its nota, its weight, and what became of the first one', async () => {
  const { till, agreed, act, outlet } = laundry;
  const { order_id, lines } = await takenIn();
  const reweighed = [{ line_id: lines[0]!.id, bag_grams: [5_000] }];
  await till.post(`/v1/titipan/${order_id}/edit`, { ...event(), reason: 'Berat', reweighed }, await agreed());
  // The cash is the total after reweighing: 5 × 9,000 + 35,000 = 80,000.
  await act(order_id, 'collect', cash(80_000));
  const { body } = await till.get(`/v1/orders/recent?outlet_id=${outlet.id}`);
  // The list of recent orders keeps the replaced line: first the cancelled weight, then the cover,
  // then the new weight. The receipt further down leaves the cancelled one out, so the wash is at
  // index 1 there, and it shows the price of a kilogram instead of 45,000.
  expect(body.orders[0]).toMatchObject({
    dropoff: { nota_number: 'LDY-A-0142' },
    lines: [{ replaced: 'reweigh' }, {}, { measured_grams: 5_000, cancelled: false }],
  });
  const receipt = (await till.get(`/v1/orders/${order_id}/receipt`)).body;
  expect(receipt.lines[1]).toMatchObject({ quantity: '5', weight_unit_label: 'kg', unit_price: 9_000 });
});

test('what went wrong is taken off, and a later change keeps it', async () => {
  const { row, till, agreed, act } = laundry;
  const { order_id: id } = await takenIn();
  // The blanks around the note are there to be trimmed; the row further down has to say it without
  // them.
  const issue = { kind: 'luntur', note: ' Kemeja ', compensation_minor: 20_000 };
  // A problem without money needs no approval. The same call, which brings none along, therefore
  // passes with 0 and is refused with 20,000.
  expect((await act(id, 'issues', { ...issue, compensation_minor: 0 })).status).toBe(200);
  expect((await act(id, 'issues', issue)).status).toBe(403);
  await till.post(`/v1/titipan/${id}/issues`, { ...event(), ...issue }, await agreed());
  expect(await row(id)).toMatchObject({ grand_total_minor: 52_800, bill: { compensation_total: 20_000 } });
  const added = [{ item_id: coverId }];
  // The cut is kept as a sum on the order and comes off again after the new cover is counted:
  // 72,800 + 35,000 - 20,000 = 87,800.
  await till.post(`/v1/titipan/${id}/edit`, { ...event(), reason: 'Tambahan', added }, await agreed());
  expect(await row(id)).toMatchObject({ grand_total_minor: 87_800, issues: [{}, { note: 'Kemeja' }] });
  expect((await act(id, 'collect', cash(87_800))).status).toBe(200);
});

test('what is free stays free, and what comes along later has its own price', async () => {
  const { owner, row } = laundry;
  // The whole cover is taken off, by a rule in percent. Applied again to the grown order, that
  // rule would make the second cover free as well; it has to count with its full 35,000.
  const discount = { amount: 35_000, reason: 'Garansi', rule: { kind: 'percent' as const, value: '100' } };
  const reductions = { discount, promotions: [] };
  const { order_id: id, grand_total_minor } = await laundry.takeIn({}, { lines: [cover()], reductions });
  expect(grand_total_minor).toBe(0);
  const added = [{ item_id: coverId }];
  await owner.post(`/v1/titipan/${id}/edit`, { ...event(), reason: 'Tambahan', added });
  expect(await row(id)).toMatchObject({ grand_total_minor: 35_000 });
});

test.each([
  ['nota', 27_000],
  ['bag', 54_000],
] as const)('two bags of a kilogram cost at least three, counted by %s: %i', async (scope, price) => {
  const { owner, row, db } = laundry;
  // By nota the two bags are added up first, and 2 kg are raised to 3: 3 × 9,000 = 27,000. By bag
  // each is raised to 3 kg, so 6 kg are charged: 54,000.
  db.update(items, washId, { min_charge_scope: scope });
  const { order_id: id } = await laundry.takeIn({}, { lines: [cover()] });
  const added = [{ item_id: washId, bag_grams: [1_000, 1_000] }];
  await owner.post(`/v1/titipan/${id}/edit`, { ...event(), reason: 'Tambahan', added });
  expect(await row(id)).toMatchObject({ grand_total_minor: 35_000 + price });
});

test('money off that was mistyped can be taken back, and the problem stays on record', async () => {
  const { row, owner } = laundry;
  const { order_id: id } = await takenIn();
  const issue = { ...event(), kind: 'luntur', note: 'Kemeja', compensation_minor: 60_000 };
  await owner.post(`/v1/titipan/${id}/issues`, issue);
  const [known] = (await row(id)).issues!;
  const back = () => owner.post(`/v1/titipan/${id}/issues/${known!.id}/take-back`, event());
  expect((await back()).body).toEqual({ grand_total_minor: 72_800 });
  // The second press finds a cut that is already 0 and answers the total as it stands. Giving the
  // 60,000 back twice must not lift the price above 72,800.
  expect((await back()).body).toEqual({ grand_total_minor: 72_800 });
  expect(await row(id)).toMatchObject({ grand_total_minor: 72_800, issues: [{ note: 'Kemeja' }] });
});

test('a piece that is missed at home is written down, too, and its money goes back as a refund', async () => {
  const { act, row } = laundry;
  const { order_id: id } = await takenIn();
  await act(id, 'collect', cash(72_800));
  const issue = { kind: 'hilang', note: 'Kaus kaki', compensation_minor: 0 };
  // A collected order takes a problem only without money, and its total stays as it was paid.
  expect((await act(id, 'issues', issue)).body).toEqual({ grand_total_minor: 72_800 });
  expect(await row(id)).toMatchObject({ status: 'collected', issues: [{ note: 'Kaus kaki' }] });
  // With money in it the same report has to pass the check for open goods, and a collected order
  // fails that.
  const cut = { ...issue, compensation_minor: 5_000 };
  expect((await act(id, 'issues', cut)).body.error).toBe('titipan_not_open');
});

test('sums that no till could show are refused, and the order stays as it was', async () => {
  const { row, till, agreed } = laundry;
  const { order_id: id } = await takenIn();
  const send = async (path: string, body: object) =>
    (await till.post(`/v1/titipan/${id}/${path}`, { ...event(), ...body }, await agreed())).body.error;
  // 6e11 passes on its own, but cuts add up. The second one makes 1.2e12, and it is this sum that
  // is refused.
  const issue = { kind: 'rusak', note: '', compensation_minor: 6e11 };
  expect(await send('issues', issue)).toBeUndefined();
  expect(await send('issues', issue)).toBe('amount_too_large');
  // The same 1.2e12 is reached in two ways: by one line of two pieces, and then by two lines of
  // one piece each. A check of single lines would miss the second, and a check of the price of a
  // piece would miss both.
  const lines = [{ item_id: coverId, price_minor: 6e11, quantity: 2 }];
  expect(await send('estimates', { lines, how: 'shop' })).toBe('amount_too_large');
  const added = [lines[0], lines[0]].map((line) => ({ ...line, quantity: 1 }));
  expect(await send('estimates', { lines: added, how: 'shop' })).toBe('amount_too_large');
  // The one cut that passed is far above 72,800, and the order costs 0 instead of less than
  // nothing. The single issue shows that the refused one left no row.
  expect(await row(id)).toMatchObject({ grand_total_minor: 0, issues: [{}] });
});

test('a customer agrees to a price behind a link; looking at it agrees to nothing', async () => {
  const { row, till, agreed, db } = laundry;
  const { order_id: id } = await takenIn();
  // This cover takes the place of the one that is already there: 72,800 - 35,000 + 60,000 =
  // 97,800.
  const lines = [{ item_id: coverId, price_minor: 60_000 }];
  const ask = async (how = 'send') =>
    (await till.post(`/v1/titipan/${id}/estimates`, { ...event(), lines, how }, await agreed())).body;
  const { estimate, created, whatsapp } = await ask();
  expect({ created, whatsapp, total: estimate.total_minor }).toEqual({
    created: true,
    whatsapp: 'queued',
    total: 97_800,
  });
  // Opening the page is a GET and may happen often. Only the POST of the form decides, so after
  // ten views the order still costs 72,800 and the estimate is still open.
  for (let i = 0; i < 10; i++) expect(await (await fetch(estimate.url)).text()).toContain('97.800');
  expect(await (await fetch(estimate.url)).text()).not.toContain('Rina');
  expect(await row(id)).toMatchObject({ grand_total_minor: 72_800, estimate: { state: 'sent' } });
  // Asking the same while the first question is open makes no second estimate.
  expect((await ask()).created).toBe(false);

  const answer = (decision: string) => {
    const form = new FormData();
    form.set('decision', decision);
    return fetch(estimate.url, { method: 'POST', body: form });
  };
  await answer('no');
  expect(await row(id)).toMatchObject({ grand_total_minor: 72_800, estimate: { state: 'rejected' } });
  // The first answer counts: a yes that comes after a no changes nothing.
  await answer('yes');
  expect(await row(id)).toMatchObject({ estimate: { state: 'rejected' } });
  // Refused once, they may be asked for another price.
  const second = await ask('shop');
  // Asked as shop, the estimate is approved at once, with no link to press. The old cover is
  // cancelled by it, and its row names the estimate as the ground.
  expect(second).toMatchObject({ created: true, estimate: { state: 'approved' } });
  expect(await row(id)).toMatchObject({ grand_total_minor: 97_800 });
  const gone = db.list(orderItems, { order_id: id, kitchen_state: 'cancelled' });
  expect(gone.map(({ cancel_approval }) => cancel_approval)).toEqual(['estimate_approved']);
});

test('an estimate counts as sent once somebody has written: the server, or the shop itself', async () => {
  const { row, till, agreed } = laundry;
  const made = async () => {
    const { order_id: id } = await takenIn();
    const asked = { ...event(), lines: [{ item_id: coverId, price_minor: 60_000 }], how: 'send' };
    const { estimate } = (await till.post(`/v1/titipan/${id}/estimates`, asked, await agreed())).body;
    return { id, estimate };
  };
  const first = await made();
  expect(first.estimate.sent_count).toBe(1);
  // Only Date is faked, so that timers which the requests may wait on keep running.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 60_000 });
  // One send fails, and those after it reach the inbox as before. The failure may come later than
  // the answer to the press, so the row is polled until count and time are those of the first
  // message again.
  vi.spyOn(server.inbox, 'send').mockRejectedValueOnce(new Error('not on WhatsApp'));
  await till.post(`/v1/titipan/${first.id}/estimates/${first.estimate.id}/resend`, event());
  const { sent_count, last_sent_at } = first.estimate;
  await expect.poll(() => row(first.id)).toMatchObject({ estimate: { sent_count, last_sent_at } });
  // An hour later the number is tried again. The first press is given up only after the second has arrived.
  vi.setSystemTime(Date.now() + 3_700_000);
  let giveUp = (_: Error) => {};
  // This send stays pending until giveUp is called. That lets the failure of the first press come
  // in after the success of the second.
  vi.spyOn(server.inbox, 'send').mockReturnValueOnce(new Promise((_, no) => (giveUp = no)));
  const again = `/v1/titipan/${first.id}/estimates/${first.estimate.id}/resend`;
  await till.post(again, event());
  vi.setSystemTime(Date.now() + 20_000);
  const { estimate: arrived } = (await till.post(again, event())).body;
  giveUp(new Error('silent'));
  // A late failure may undo only its own press. The count is 2, for the message at the start and
  // the second press, and the time is that of the second press.
  await expect
    .poll(() => row(first.id))
    .toMatchObject({
      estimate: { sent_count: 2, last_sent_at: arrived.last_sent_at },
    });
  server.inbox.whatsApp = 'down';
  // The inbox belongs to the server that the tests share. It is put back even when an expectation
  // below fails.
  onTestFinished(() => {
    server.inbox.whatsApp = 'send';
  });
  const { id, estimate } = await made();
  // With WhatsApp down the question is open, but nobody has written yet, so the count is 0. The
  // press on resend then counts as the shop's own message.
  expect(estimate.sent_count).toBe(0);
  expect(await row(id)).toMatchObject({ estimate: { state: 'sent', sent_count: 0 } });
  await till.post(`/v1/titipan/${id}/estimates/${estimate.id}/resend`, event());
  expect(await row(id)).toMatchObject({ estimate: { sent_count: 1 } });
});

test('a mistyped price takes nobody’s word: another one ends its link, and the same one is sent once', async () => {
  const { row, owner } = laundry;
  const { order_id: id, lines } = await takenIn();
  const ask = async (price_minor: number) => {
    const repriced = [{ line_id: lines[1]!.id, price_minor }];
    // Nothing is added or replaced here; the question is only about another price for the cover
    // that stands.
    const body = { ...event(), lines: [], replaces: [], repriced, how: 'send' };
    return (await owner.post(`/v1/titipan/${id}/estimates`, body)).body;
  };
  const wrong = await ask(350_000);
  // The same price again answers with the estimate that is there. Another price makes a new one:
  // 72,800 - 35,000 + 36,000 = 73,800.
  expect(await ask(350_000)).toMatchObject({ created: false, estimate: { id: wrong.estimate.id } });
  const right = await ask(36_000);
  expect(right).toMatchObject({ created: true, estimate: { state: 'sent', total_minor: 73_800 } });
  const answerYes = (url: string) => {
    const form = new FormData();
    form.set('decision', 'yes');
    return fetch(url, { method: 'POST', body: form });
  };
  // A yes behind the old link changes neither the total nor the new estimate, which still waits
  // for its own answer.
  await answerYes(wrong.estimate.url);
  expect(await row(id)).toMatchObject({ grand_total_minor: 72_800, estimate: { state: 'sent' } });
  await answerYes(right.estimate.url);
  expect(await row(id)).toMatchObject({ grand_total_minor: 73_800, estimate: { is_by_customer: true } });
});

// The wash stays at 37,800 throughout. 60,000 typed over 35,000 asked ends the question: 97,800.
// 20,000 typed under 50,000 asked holds even after a yes: 57,800. Where no price is typed, the
// 50,000 that was agreed to counts: 87,800.
test.each([
  [
    'dearer than what they are asked for ends the question',
    { asked: 35_000, typed: 60_000 },
    'expired',
    97_800,
  ],
  ['cheaper stays so, whatever they answer', { asked: 50_000, typed: 20_000 }, 'approved', 57_800],
  ['of something else leaves it open', { asked: 50_000, typed: null }, 'approved', 87_800],
])(
  'a price that is typed while its customer is asked, and is %s',
  async (_, { asked, typed }, state, total) => {
    const { row, owner } = laundry;
    const { order_id: id, lines } = await takenIn();
    const line_id = lines[1]!.id;
    const repriced = [{ line_id, price_minor: asked }];
    const ask = { ...event(), lines: [], replaces: [], repriced, how: 'send' };
    const { estimate } = (await owner.post(`/v1/titipan/${id}/estimates`, ask)).body;
    const change = typed ? { repriced: [{ line_id, price_minor: typed }] } : { customer_name: 'Bu Lia' };
    await owner.post(`/v1/titipan/${id}/edit`, { ...event(), reason: 'Harga', ...change });
    // The approval is pressed in each case and its answer isn't looked at. For the estimate that
    // has expired it must change nothing.
    await owner.post(`/v1/titipan/${id}/estimates/${estimate.id}/approve`, {});
    expect(await row(id)).toMatchObject({ grand_total_minor: total, estimate: { state } });
  },
);

test('a set that was left here is one thing with its parts below it, and goes and comes back as a whole', async () => {
  const { row, owner, takeIn } = laundry;
  // The parts point to the set by its local_id and cost nothing, so the money is in the line of
  // the set alone. The row shows them as options of one line of 70,000 and not as three lines.
  const part = (open_name: string) => aLine({ open_name, unit_price_minor: 0, parent_local_id: 'set' });
  const set = aLine({ open_name: 'Paket Pesta', unit_price_minor: 70_000, local_id: 'set' });
  const parts = [part('Jas'), part('Sepatu')];
  const shown = { price_minor: 70_000, options: [{ 'id-ID': 'Jas' }, { 'id-ID': 'Sepatu' }] };
  const edit = async (id: string, removed: string) =>
    owner.post(`/v1/titipan/${id}/edit`, { ...event(), reason: 'Salah', removed_line_ids: [removed] });

  const alone = await takeIn({}, { lines: [set, ...parts] });
  expect(alone.lines).toMatchObject([shown]);
  // The parts go with their set, which would leave the order without a line, and that is refused.
  // Beside another thing, further down, the same removal leaves one line and passes.
  expect((await edit(alone.order_id, alone.lines[0]!.id)).status).toBe(422);
  const cancelled = { ...event(), reason: 'Batal', fee_minor: 0 };
  expect((await owner.post(`/v1/titipan/${alone.order_id}/cancel`, cancelled)).status).toBe(200);
  // The cancelled order comes back under another order_id. The set has to arrive with its parts
  // still below it.
  const { body } = await owner.post(`/v1/titipan/${alone.order_id}/here-again`, event());
  expect((await row(body.order_id)).lines).toMatchObject([shown]);

  const beside = await takeIn({}, { lines: [set, ...parts, aLine({ open_name: 'Selimut' })] });
  expect((await edit(beside.order_id, beside.lines[0]!.id)).status).toBe(200);
  expect((await row(beside.order_id)).lines).toMatchObject([{ name: 'Selimut' }]);
});

test('whoever works on an order also earns by what is added to it later', async () => {
  const { order_id: id } = await takenIn();
  const people = [{ staff_id: crypto.randomUUID(), kind: 'utama', name: 'Anto' }];
  // The people are named before the cover is added. The new line has nobody of its own and gets
  // them, so all three lines have the same ones.
  await laundry.act(id, 'status', { to: 'started', people });
  const add = { ...event(), reason: 'Tambahan', added: [{ item_id: coverId }] };
  await laundry.till.post(`/v1/titipan/${id}/edit`, add, await laundry.agreed());
  const lines = laundry.db.list(orderItems, { order_id: id });
  expect(lines.map(({ staff }) => staff)).toEqual([people, people, people]);
});

test('an estimate leaves work and goods to those who had them, and what comes along to whoever does all', async () => {
  const { till, agreed, db } = laundry;
  const person = (name: string) => [{ staff_id: crypto.randomUUID(), kind: 'utama' as const, name }];
  const [udin, dimas] = [person('Udin'), person('Dimas')];
  const sold = (name: string, kind: string) =>
    addItem(db, { name_localized: { 'id-ID': name }, kind, is_sellable: true, unit_price_minor: 15_000 }).id;
  const [oil, change, lamp] = [sold('Oli', 'good'), sold('Ganti oli', 'service'), sold('Lampu', 'good')];
  // Takes in one line for each person given, in the order cover, cover, oil. Then an estimate is
  // agreed to with these three things, an oil change and a lamp. Answers who stands on each line
  // that is left.
  const staffAfter = async (...people: (typeof udin)[]) => {
    const lines = [coverId, coverId, oil].flatMap((item_id, at) =>
      people[at] ? [{ ...cover(), item_id, staff: people[at] }] : [],
    );
    const { order_id } = await laundry.takeIn({}, { lines });
    const work = [coverId, coverId, oil, change, lamp].map((item_id) => ({ item_id, price_minor: 10_000 }));
    const body = { ...event(), lines: work, how: 'shop' };
    await till.post(`/v1/titipan/${order_id}/estimates`, body, await agreed());
    // Lines that the estimate replaced stay in the table as cancelled. Left in, they would shift
    // the names.
    return db
      .list(orderItems, { order_id })
      .filter(({ kitchen_state }) => kitchen_state !== 'cancelled')
      .map(({ staff }) => staff?.[0]?.name);
  };
  // Udin has all the work there is, so the second cover and the oil change go to him, too. Oil and
  // lamp are goods and stay without a name.
  expect(await staffAfter(udin)).toEqual(['Udin', 'Udin', undefined, 'Udin', undefined]);
  // Each of the three lines keeps its own person, even the oil, which is a good. With two people
  // on the order nobody does all of it, so the oil change goes to no one.
  expect(await staffAfter(dimas, udin, udin)).toEqual(['Dimas', 'Udin', 'Udin', undefined, undefined]);
});

// At 11 percent 45,000 + 4,950 = 49,950, and rounding adds 50. With 5,000 off, the tax is on what
// remains: 40,000 + 4,400 = 44,400. With the tax inside nothing is added: 45,000 - 5,000 = 40,000.
test.each([
  ['tax on top', false, 0, 50_000, /Bed cover +Rp 45\.000 +Pajak +Rp 4\.950 +Pembulatan +Rp 50 /],
  ['and money off', false, 5_000, 44_400, /Bed cover +Rp 45\.000 +Potongan +-Rp 5\.000 +Pajak +Rp 4\.400/],
  ['tax inside', true, 5_000, 40_000, /Bed cover +Rp 45\.000 +Potongan +-Rp 5\.000/],
])('whoever is asked to agree to a price can add it up, and pays just that: %s', async (...of) => {
  const [, tax_inclusive_override, manual_discount_gross, total, read] = of;
  const { db, outlet, till, agreed, row } = laundry;
  db.update(outlets, outlet.id, { ppn_rate: '11' });
  db.update(items, coverId, { tax_inclusive_override });
  const { order_id } = await laundry.takeIn({}, { lines: [cover()] });
  const { declared } = db.get(orders, order_id);
  // The discount is written into what the order declared, beside the rest of that record. The
  // request below doesn't mention it, so the estimate has to find it there.
  db.update(orders, order_id, { declared: { ...declared, manual_discount_gross } as typeof declared });
  const body = { ...event(), lines: [{ item_id: coverId, price_minor: 45_000 }], how: 'send' };
  const { estimate } = (await till.post(`/v1/titipan/${order_id}/estimates`, body, await agreed())).body;
  expect(estimate.total_minor).toBe(total);
  // Tags and white space become blanks, so the pattern can follow the sum from line to line
  // whatever markup stands between.
  const page = (await (await fetch(estimate.url)).text()).replace(/<[^>]*>|\s+/g, ' ');
  expect(page).toMatch(read);
  await till.post(`/v1/titipan/${order_id}/estimates/${estimate.id}/approve`, {});
  expect(await row(order_id)).toMatchObject({ grand_total_minor: total });
});

test('what a customer agrees to costs what they have read, and a second press agrees to nothing new', async () => {
  const { row, till, agreed, db } = laundry;
  const { order_id: id } = await takenIn();
  const body = { ...event(), lines: [{ item_id: coverId, quantity: 2 }], how: 'send' };
  const { estimate } = (await till.post(`/v1/titipan/${id}/estimates`, body, await agreed())).body;
  // The catalog goes from 35,000 to 50,000 between question and answer. Pricing the two covers
  // again at the answer would make them 30,000 dearer than what was read.
  db.update(itemVariants, db.first(itemVariants, { item_id: coverId })!.id, { unit_price_minor: 50_000 });
  const agree = () => till.post(`/v1/titipan/${id}/estimates/${estimate.id}/approve`, {});
  // The second press is no error and gets 204, too. The total is compared after both.
  expect([(await agree()).status, (await agree()).status]).toEqual([204, 204]);
  expect(await row(id)).toMatchObject({ grand_total_minor: estimate.total_minor });
});

test('a mistyped number is put right with the order or with its member, but never one that somebody else gave', async () => {
  const { till, row, act, takeIn } = await openLaundry(server);
  const member = (await till.post('/v1/customers', { name: 'Gatot', phone: '081299990001' })).body;
  const more = { customer_id: member.id };
  // Both orders belong to one member, but only this one has the member's own number. It is typed
  // with blanks here and without them at the member, and still has to be known as the same.
  const own = await takeIn({ customer_phone: '0812 9999 0001' }, more);
  const wifes = await takeIn({ customer_phone: '0812 5555 0005' }, more);
  await till.patch(`/v1/customers/${member.id}`, { phone: '081299990002' });
  const numbers = async () => [
    (await row(own.order_id)).customer_phone_e164,
    (await row(wifes.order_id)).customer_phone_e164,
  ];
  // The correction at the member reaches the order that had the old number. The other one keeps
  // what was given for it, although it has the same customer_id.
  expect(await numbers()).toEqual(['+6281299990002', '+6281255550005']);
  const who = { reason: 'Nama', customer_name: 'Bu Gatot', customer_phone: '0812 5555 0006' };
  // Name and number are no price, so this edit passes without an approval and leaves the total
  // alone.
  expect((await act(wifes.order_id, 'edit', who)).status).toBe(200);
  expect(await numbers()).toEqual(['+6281299990002', '+6281255550006']);
  expect(await row(wifes.order_id)).toMatchObject({ customer_name: 'Bu Gatot', grand_total_minor: 72_800 });
});

test.each([
  ['that nobody has begun is done behind it', null, 2, 3],
  ['that was ready needs only its own time', 'ready', 1, 2],
])('what is added to a car %s', async (_, to, promised, needed) => {
  const { db, outlet, till, takeIn, act, agreed, row } = laundry;
  const HOUR_MS = 3_600_000;
  // Rounded up, so that the faked clock, twelve minutes past this hour, is never behind the real
  // one. The sums then don't depend on the minute in which the test runs.
  const hour = Math.ceil(Date.now() / HOUR_MS);
  const at = (hours: number) => new Date((hour + hours) * HOUR_MS).toISOString();
  vi.useFakeTimers({ toFake: ['Date'], now: hour * HOUR_MS + 12 * 60_000 });
  const always = { opens_at: '00:00', closes_at: '00:00' };
  db.update(outlets, outlet.id, { business_type: 'cuci_kendaraan', ...always });
  changeItem(db, coverId, { duration_minutes: 50 });
  // This size takes 60 minutes, the first cover 50. If that one is still to be done, 12 + 50 + 60
  // = 122 minutes are too many for hour 2 and fit hour 3. If it is ready, 12 + 60 = 72 minutes fit
  // hour 2.
  const large = db.insert(itemVariants, { item_id: coverId, unit_price_minor: 60_000, duration_minutes: 60 });
  const { order_id: id } = await takeIn({ ready_at: at(promised) }, { lines: [cover()] });
  if (to) await act(id, 'status', { to });
  const lines = [{ item_id: coverId, variant_id: large.id, price_minor: 60_000 }];
  // With nothing replaced both covers stay: 35,000 + 60,000 = 95,000.
  await till.post(
    `/v1/titipan/${id}/estimates`,
    { ...event(), lines, replaces: [], repriced: [], how: 'shop' },
    await agreed(),
  );
  expect(await row(id)).toMatchObject({ grand_total_minor: 95_000, ready_at: at(needed) });
});
