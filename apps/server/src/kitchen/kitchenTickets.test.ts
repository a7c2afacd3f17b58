/*
 * Checks what the kitchen display is told about orders, sales, refunds and cancelled lines,
 * through the same routes that tills and displays call. One server serves all tests, while `shop`
 * is replaced before each, so tickets of one test don't turn up in another. Where a test needs
 * time to have passed, or a state that is tedious to reach, it writes the rows directly and then
 * reads the tickets through the route again.
 */
import { randomUUID } from 'node:crypto';
import { afterAll, beforeEach, expect, test } from 'vitest';
import { orderItems, orders } from '../bills/rows.ts';
import { addItem, modifierGroups, modifiers } from '../catalog/itemRows.ts';
import { outlets } from '../outlet/outlets.ts';
import { floorTables } from '../tables/tables.ts';
import { aLine, anOrder, aSale, openTill } from '../testing/bills.ts';
import { startTestServer, type TestBusiness } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

let shop: TestBusiness;
beforeEach(async () => {
  shop = await server.business();
  // Set on the outlet before any order is sent, for every test alike.
  shop.db.update(outlets, shop.outlet.id, { uses_kds: true });
});

/**
 * Spread into orders and sales, so that each test sends them to the kitchen in the same way.
 */
const toKitchen = { kitchen_print_client_mode: 'kitchen_device' } as const;
const lineNamed = (open_name: string) => aLine({ open_name });
/**
 * Gives "name status" in the order of the answer, so the comparisons below also check the sequence
 * of the tickets. The status is that of the order, not of the dish.
 */
const ticketsOf = async (states: string) => {
  const path = `/v1/kitchen/tickets?outlet_id=${shop.outlet.id}&states=${states}`;
  const { tickets } = (await shop.device('kds').get(path)).body;
  return tickets.map(({ name, order_status }: Record<string, string>) => `${name} ${order_status}`);
};

test('the kitchen goes on with what was paid, but not with what was taken back, forgotten or paid hours ago', async () => {
  const cashier = await openTill(shop);
  // Three orders that differ only in their dish; the name tells later which of them is still
  // shown.
  const [open, taken, forgotten] = ['Teh', 'Kopi', 'Roti'].map((name) =>
    anOrder(shop.outlet.id, { ...toKitchen, lines: [lineNamed(name)] }),
  );
  for (const order of [open, taken, forgotten]) await shop.owner.post('/v1/orders', order);
  await cashier.post('/v1/sales', aSale(shop.outlet.id, { ...toKitchen, lines: [lineNamed('Mie')] }));
  // The orders made above know only their `client_event_id`; the id of the row is looked up by it.
  // The default value is there for the type of the parameter, and every call passes an order.
  const idOf = ({ client_event_id } = taken!) => shop.db.first(orders, { client_event_id })!.id;
  shop.db.update(orders, idOf(taken), { status: 'voided' });
  // 90,000,000 ms are 25 hours, so this order was last touched more than a day ago.
  shop.db.update(orders, idOf(forgotten), { updated_at: new Date(Date.now() - 90_000_000).toISOString() });
  expect(await ticketsOf('pending,preparing,ready')).toEqual(['Teh open', 'Mie closed']);
  // Neither the voided order nor the old one has moved to the served ones; they are gone from both
  // lists.
  expect(await ticketsOf('served')).toEqual([]);
  const paidAt = new Date(Date.now() - 5 * 3_600_000).toISOString();
  // The sale is the closed order here. Paid just now it was still shown, paid five hours ago it no
  // longer is, although its dish was never made ready.
  shop.db.update(orders, shop.db.first(orders, { status: 'closed' })!.id, { closed_at: paidAt });
  expect(await ticketsOf('pending,preparing,ready')).toEqual(['Teh open']);
});

test('what a till brings late doesn’t undo what the kitchen has done since', async () => {
  const { body } = await shop.owner.post('/v1/orders', anOrder(shop.outlet.id, toKitchen));
  const path = `/v1/order-items/${body.line_ids[0]}/kitchen-state`;
  // Sent as the owner and with an event id, unlike the display's own calls, which give only the
  // state.
  const tillSays = (state: string) => shop.owner.patch(path, { client_event_id: randomUUID(), state });
  await shop.device('kds').patch(path, { state: 'ready' });
  // The dish is ready by now, so "preparing" would be a step back, and the till gets a 409.
  expect(await tillSays('preparing')).toMatchObject({
    status: 409,
    body: { error: 'invalid_kitchen_transition' },
  });
  // Forward from ready to served is accepted from the till, however late it comes.
  expect((await tillSays('served')).status).toBe(200);
  // A cook who recalls a dish means it.
  expect((await shop.device('kds').patch(path, { state: 'ready' })).status).toBe(200);
});

test('a late retry of the display takes nothing back that was served meanwhile', async () => {
  const { body } = await shop.owner.post('/v1/orders', anOrder(shop.outlet.id, toKitchen));
  const path = `/v1/order-items/${body.line_ids[0]}/kitchen-state`;
  const display = shop.device('kds');
  // `from` is the state that the display believed the dish to be in when somebody touched it.
  const says = async (from: string, state: string) => (await display.patch(path, { from, state })).status;
  expect(await says('pending', 'ready')).toBe(200);
  // The same call once more: `from` no longer fits, but the dish is already in the state asked
  // for, so it succeeds.
  expect(await says('pending', 'ready')).toBe(200);
  expect(await says('ready', 'served')).toBe(200);
  // Word for word the call that succeeded twice. Now the dish is served, and accepting it would
  // bring the dish back to the kitchen.
  expect(await says('pending', 'ready')).toBe(409);
  // Here `from` is right, but a served dish can't be held back any more.
  expect(await says('served', 'held')).toBe(409);
  // Another kind of device is refused for what it is (403), not for the step it asks for (409).
  expect((await shop.device('cfd').patch(path, { state: 'ready' })).status).toBe(403);
  // Read back to show that the refused calls have left the dish served. `item_id` in a ticket is
  // the id of the order line.
  const [served] = (await display.get(`/v1/kitchen/tickets?outlet_id=${shop.outlet.id}&states=served`)).body
    .tickets;
  expect(served).toMatchObject({ item_id: body.line_ids[0], state: 'served' });
});

test('the kitchen sees the parts of a package, and the package follows them', async () => {
  // The parts point to the package by `local_id`, since the lines have no ids of their own before
  // the order is stored.
  const lines = [
    aLine({ open_name: 'Paket', local_id: 'p' }),
    aLine({ open_name: 'Nasi', parent_local_id: 'p' }),
    aLine({ open_name: 'Teh', parent_local_id: 'p' }),
  ];
  const { body } = await shop.owner.post('/v1/orders', anOrder(shop.outlet.id, { ...toKitchen, lines }));
  const [paket, nasi, teh] = body.line_ids;
  // The package itself is no ticket, so its state has to be read from its row below.
  expect(await ticketsOf('pending')).toEqual(['Nasi open', 'Teh open']);
  const stateOfPackage = () => shop.db.get(orderItems, paket).kitchen_state;
  const display = shop.device('kds');
  await display.patch(`/v1/order-items/${nasi}/kitchen-state`, { state: 'ready' });
  // One of two parts is ready, which isn't enough for the package.
  expect(stateOfPackage()).toBe('pending');
  await display.patch(`/v1/order-items/${teh}/kitchen-state`, { state: 'ready' });
  expect(stateOfPackage()).toBe('ready');
});

test('the kitchen hears what was cancelled while it had it, also with the whole bill', async () => {
  // Two bills with two lines each: of the first a single line is cancelled, the second is voided
  // as a whole.
  const [one, all] = ['Soto', 'Sate'].map((name) =>
    anOrder(shop.outlet.id, { ...toKitchen, lines: [lineNamed(name), lineNamed(`${name} dua`)] }),
  );
  const { body: soto } = await shop.owner.post('/v1/orders', one);
  const { body: sate } = await shop.owner.post('/v1/orders', all);
  const cancel = { client_event_id: randomUUID(), state: 'cancelled', reason: 'Salah pesan' };
  await shop.owner.patch(`/v1/order-items/${soto.line_ids[0]}/kitchen-state`, cancel);
  const path = `/v1/kitchen/tickets?outlet_id=${shop.outlet.id}&states=pending&include_voided=1`;
  const voided = async () =>
    (await shop.device('kds').get(path)).body.voided.map(({ name, reason }: Record<string, string>) => [
      name,
      reason,
    ]);
  expect(await voided()).toEqual([['Soto', 'Salah pesan']]);
  // Only the order is marked, its lines are left alone. Both are reported nevertheless, and
  // without a reason, because none was given for a line.
  shop.db.update(orders, sate.order_id, { status: 'voided' });
  expect(await voided()).toEqual([
    ['Soto', 'Salah pesan'],
    ['Sate', undefined],
    ['Sate dua', undefined],
  ]);
});

test('what was cancelled before the rest was made ready has been seen, and what is cancelled later hasn’t', async () => {
  const lines = ['Donat', 'Croissant', 'Kopi'].map(lineNamed);
  const { body } = await shop.owner.post('/v1/orders', anOrder(shop.outlet.id, { ...toKitchen, lines }));
  const [donat, croissant, kopi] = body.line_ids;
  const display = shop.device('kds');
  // `order_stands` is read along with the name; it stays true here because only single lines are
  // cancelled and the order goes on.
  const voided = async () => {
    const path = `/v1/kitchen/tickets?outlet_id=${shop.outlet.id}&states=pending&include_voided=1`;
    return (await display.get(path)).body.voided.map((row: Record<string, unknown>) => [
      row.name,
      row.order_stands,
    ]);
  };
  // The reason is sent only when cancelling; for another state `false` is spread, which adds
  // nothing.
  const turn = (id: string, state: string) =>
    shop.owner.patch(`/v1/order-items/${id}/kitchen-state`, {
      client_event_id: randomUUID(),
      state,
      ...(state === 'cancelled' && { reason: 'Salah pesan' }),
    });
  await turn(donat, 'cancelled');
  // Moved back by a minute, so that it clearly lies before the moment when the other dishes are
  // made ready.
  shop.db.update(orderItems, donat, { cancelled_at: new Date(Date.now() - 60_000).toISOString() });
  await display.patch(`/v1/order-items/${croissant}/kitchen-state`, { state: 'ready' });
  // One dish is ready, but Kopi is still pending, so the cancelled Donat has to stay in sight.
  expect(await voided()).toEqual([['Donat', true]]);
  await display.patch(`/v1/order-items/${kopi}/kitchen-state`, { state: 'ready' });
  // With Kopi the last pending dish is done, and Donat, cancelled before that, drops out.
  expect(await voided()).toEqual([]);
  await turn(croissant, 'cancelled');
  // Croissant was cancelled after everything was ready, so nothing done since shows that the
  // kitchen has noticed.
  expect(await voided()).toEqual([['Croissant', true]]);

  const own = await shop.owner.post(
    '/v1/orders',
    anOrder(shop.outlet.id, { ...toKitchen, lines: [lineNamed('Sate')] }),
  );
  // This order is voided itself, but it was split from one that still stands, and that is what
  // `order_stands` goes by. Croissant is still listed too, hence the looser comparison.
  shop.db.update(orders, own.body.order_id, { split_from: body.order_id, status: 'voided' });
  expect(await voided()).toContainEqual(['Sate', true]);
});

test('a course that was held back is a round of its own from when it is called', async () => {
  const lines = [lineNamed('Soto'), aLine({ open_name: 'Es krim', hold_for_later: true, course_no: 2 })];
  const { body } = await shop.owner.post('/v1/orders', anOrder(shop.outlet.id, { ...toKitchen, lines }));
  // Both lines get the same moment, long past. If calling the course didn't give it a new one, the
  // two would look like one old round.
  shop.db.update(orderItems, body.line_ids[0], { batch_sent_at: '2026-01-01T00:00:00.000Z' });
  shop.db.update(orderItems, body.line_ids[1], { batch_sent_at: '2026-01-01T00:00:00.000Z' });
  await shop.owner.post(`/v1/orders/${body.order_id}/fire-course`, { course_no: 2 });
  const path = `/v1/kitchen/tickets?outlet_id=${shop.outlet.id}&states=pending`;
  const [soto, dessert] = (await shop.device('kds').get(path)).body.tickets;
  expect(dessert.batch_id).not.toBe(soto.batch_id);
  // Within the last minute, so the time counts from the call and not from when the order came in.
  expect(Date.now() - Date.parse(dessert.sent_at)).toBeLessThan(60_000);
});

test('only what comes after something else for the same guests is an addition, however long it was held back', async () => {
  // Both courses are held back, numbered 1 and 2, so nothing is with the kitchen until one is
  // called.
  const lines = ['Soto', 'Es krim'].map((open_name, at) =>
    aLine({ open_name, hold_for_later: true, course_no: at + 1 }),
  );
  const { body } = await shop.owner.post('/v1/orders', anOrder(shop.outlet.id, { ...toKitchen, lines }));
  const early = { opened_at: '2026-01-01T00:00:00.000Z' };
  // The bill is made old, to show that a first course isn't an addition merely because it's called
  // long after opening.
  shop.db.update(orders, body.order_id, early);
  const path = `/v1/kitchen/tickets?outlet_id=${shop.outlet.id}&states=pending`;
  // `is_add_on` may be absent from a ticket, which counts as false here.
  const additions = async () =>
    (await shop.device('kds').get(path)).body.tickets.map(
      ({ name, is_add_on = false }: Record<string, unknown>) => [name, is_add_on],
    );
  await shop.owner.post(`/v1/orders/${body.order_id}/fire-course`, { course_no: 1 });
  expect(await additions()).toEqual([['Soto', false]]);
  // Puts the first call well before the second, which would otherwise follow within moments.
  shop.db.update(orderItems, body.line_ids[0], { called_at: early.opened_at });
  await shop.owner.post(`/v1/orders/${body.order_id}/fire-course`, { course_no: 2 });
  expect(await additions()).toEqual([
    ['Soto', false],
    ['Es krim', true],
  ]);
});

test('what was paid back before it was made is cancelled, and what was ready waits for nobody', async () => {
  const cashier = await openTill(shop);
  // Three cases in one sale: two of a drink, one dish that stays pending, and one that is made
  // ready before the refund.
  const lines = [aLine({ open_name: 'Es Jeruk', quantity: 2 }), lineNamed('Soto'), lineNamed('Sate')];
  const { body } = await cashier.post('/v1/sales', aSale(shop.outlet.id, { ...toKitchen, lines }));
  const [jeruk, soto, sate] = shop.db.list(orderItems, { order_id: body.order_id });
  await shop.device('kds').patch(`/v1/order-items/${sate!.id}/kitchen-state`, { state: 'ready' });
  const refund = { client_event_id: randomUUID(), reason: 'Tidak jadi', reason_code: 'changed_mind' };
  // One piece of each line is paid back. For the drink that is half, for the two dishes
  // everything.
  const back = [jeruk, soto, sate].map((line) => ({ order_item_id: line!.id, quantity: '1' }));
  expect(
    (await shop.owner.post(`/v1/orders/${body.order_id}/refund`, { ...refund, lines: back })).status,
  ).toBe(200);
  const path = `/v1/kitchen/tickets?outlet_id=${shop.outlet.id}&states=pending,preparing,ready&include_voided=1`;
  const seen = (await shop.device('kds').get(path)).body;
  const said = (rows: Record<string, string>[]) => rows.map(({ name, quantity }) => `${quantity} ${name}`);
  // Of two Es Jeruk one is left to make. Soto was still pending and is reported as cancelled. Sate
  // was ready, so it appears in neither list: nobody is waiting for it and there is nothing left
  // to stop.
  expect([said(seen.tickets), said(seen.voided)]).toEqual([['1 Es Jeruk'], ['1 Soto']]);

  // The other one is refunded once it is ready.
  await shop.device('kds').patch(`/v1/order-items/${jeruk!.id}/kitchen-state`, { state: 'ready' });
  // A second refund of the drink alone, with an event id of its own so that it isn't the first one
  // over again.
  const rest = { ...refund, client_event_id: randomUUID(), lines: back.slice(0, 1) };
  expect((await shop.owner.post(`/v1/orders/${body.order_id}/refund`, rest)).status).toBe(200);
  // The drink was ready and its last piece is now paid back, so it leaves the display like Sate
  // did.
  expect((await shop.device('kds').get(path)).body.tickets).toEqual([]);
});

test('what a guest has paid apart follows the others to their table, also when their bill joins another', async () => {
  const [first, second, third] = ['A1', 'A2', 'A3'].map((code) =>
    shop.db.insert(floorTables, { outlet_id: shop.outlet.id, code, cleaning_status: 'clean' }),
  );
  const lines = [lineNamed('Soto'), lineNamed('Teh')];
  const at = (table_id: string, more = {}) => anOrder(shop.outlet.id, { ...toKitchen, table_id, ...more });
  const bill = (await shop.owner.post('/v1/orders', at(first!.id, { lines }))).body.order_id;
  // Stands for the part paid apart: a copy of the bill with its own ids, closed, and tied to the
  // bill by `split_from`. It keeps the table of the bill, A1.
  const paid = shop.db.insert(orders, {
    ...shop.db.get(orders, bill),
    id: randomUUID(),
    client_event_id: randomUUID(),
    status: 'closed',
    split_from: bill,
    closed_at: new Date().toISOString(),
  });
  const [soto] = shop.db.list(orderItems, { order_id: bill });
  // Soto moves over to the paid order, while Teh stays on the open bill.
  shop.db.update(orderItems, soto!.id, { order_id: paid.id });
  const tables = async () => {
    const path = `/v1/kitchen/tickets?outlet_id=${shop.outlet.id}&states=pending`;
    const { tickets } = (await shop.device('kds').get(path)).body;
    // Sorted, because only the tables matter here and not the sequence of the tickets.
    return tickets.map(({ name, table_code }: Record<string, string>) => `${table_code} ${name}`).sort();
  };
  const event = () => ({ client_event_id: randomUUID() });
  // Only the open bill is moved, yet Soto on the paid order has to follow it to A2.
  await shop.owner.patch(`/v1/orders/${bill}/table`, { ...event(), table_id: second!.id });
  expect(await tables()).toEqual(['A2 Soto', 'A2 Teh']);
  const other = (await shop.owner.post('/v1/orders', at(third!.id, { lines: [lineNamed('Sate')] }))).body;
  // The bill is absorbed by the order at A3. The paid order was split from the absorbed one, so
  // its dish must find the table by way of that.
  await shop.owner.post(`/v1/orders/${other.order_id}/absorb`, { ...event(), source_order_id: bill });
  expect(await tables()).toEqual(['A3 Sate', 'A3 Soto', 'A3 Teh']);
});

test('jars from the shelf of a restaurant are no work of its kitchen', async () => {
  const item = {
    name_localized: { 'id-ID': 'Madu' },
    kind: 'menu_item',
    is_sellable: true,
    unit_price_minor: 0,
  };
  // The station "-" is what keeps the jar away from the kitchen; Soto in the same order shows that
  // the order itself did arrive.
  const { id: item_id } = addItem(shop.db, { ...item, kitchen_station: '-' });
  // The line refers to the menu item, since an open line would carry no station from the catalog.
  const lines = [aLine({ item_id, is_open_item: false }), lineNamed('Soto')];
  await shop.owner.post('/v1/orders', anOrder(shop.outlet.id, { ...toKitchen, lines }));
  expect(await ticketsOf('pending')).toEqual(['Soto open']);
});

test('the kitchen can read an option and a package in its own language, whoever took the order', async () => {
  const question = { 'id-ID': 'Level', 'zh-CN': '辣度' };
  const option = { 'id-ID': 'Shot', 'zh-CN': '浓缩' };
  const terms = { is_required: false, selection_min: 0, selection_max: 2, display_order: 1 };
  const { id: group_id } = shop.db.insert(modifierGroups, { name_localized: question, ...terms });
  const about = { group_id, name_localized: option, price_delta_minor: 0, display_order: 1 };
  const { id } = shop.db.insert(modifiers, about);
  const set = { 'id-ID': 'Paket Pagi', 'zh-CN': '早餐套餐' };
  const packet = { name_localized: set, kind: 'bundle', is_sellable: true, unit_price_minor: 0 };
  const { id: item_id } = addItem(shop.db, packet);
  // The option arrives twice: as text in the language of whoever took the order, and as id with
  // quantity 2. The ticket keeps the text and takes both languages from the catalog by the id.
  const lines = [
    aLine({ item_id, is_open_item: false, local_id: 'p' }),
    aLine({
      modifiers: ['2× 浓缩'],
      modifier_ids: [id],
      modifier_quantities: [2],
      parent_local_id: 'p',
    }),
  ];
  await shop.owner.post('/v1/orders', anOrder(shop.outlet.id, { ...toKitchen, lines }));
  const path = `/v1/kitchen/tickets?outlet_id=${shop.outlet.id}&states=pending`;
  // Comparing with an array of one also checks the number: only the part is a ticket, and it names
  // its package in both languages.
  expect((await shop.device('kds').get(path)).body.tickets).toMatchObject([
    {
      modifier_lines: [{ name: '2× 浓缩', times: 2, group_localized: question, name_localized: option }],
      parent_bundle_localized: set,
    },
  ]);
});

test('whoever takes away what was ordered without a connection is called by the number that they have', async () => {
  const { id: table_id } = shop.db.insert(floorTables, {
    outlet_id: shop.outlet.id,
    code: 'A1',
    cleaning_status: 'clean',
  });
  // Both orders carry the same number; they differ only in being taken away or brought to a table.
  const late = { ...toKitchen, kitchen_number: 'C2', lines: [lineNamed('Soto')] };
  await shop.owner.post('/v1/orders', anOrder(shop.outlet.id, { ...late, fulfillment_type: 'takeaway' }));
  await shop.owner.post('/v1/orders', anOrder(shop.outlet.id, { ...late, table_id }));
  const path = `/v1/kitchen/tickets?outlet_id=${shop.outlet.id}&states=pending`;
  const { tickets } = (await shop.device('kds').get(path)).body;
  // The takeaway is called by C2, the number already given out. The order at a table gets another
  // one, which mustn't even contain C2.
  expect(tickets).toMatchObject([{ order_number: 'C2' }, { order_number: expect.not.stringMatching('C2') }]);
});

test('the kitchen reads that a till has printed a round before it could be sent, but not of what is called later', async () => {
  const { order_id } = (
    await shop.owner.post('/v1/orders', anOrder(shop.outlet.id, { ...toKitchen, lines: [lineNamed('Soto')] }))
  ).body;
  // One request with two lines, and `kitchen_till_prints` holds for the whole of it. Sate goes to
  // the kitchen at once, Es Krim waits for its course.
  const late = {
    client_event_id: randomUUID(),
    kitchen_print_client_mode: 'cashier',
    kitchen_till_prints: true,
    lines: [lineNamed('Sate'), { ...lineNamed('Es Krim'), course_no: 2, hold_for_later: true }],
  };
  await shop.owner.outbox.post(`/v1/orders/${order_id}/lines`, late);
  // Called only after the printed round has arrived, so Es Krim reaches the kitchen as a later
  // round.
  await shop.owner.post(`/v1/orders/${order_id}/fire-course`, {
    client_event_id: randomUUID(),
    course_no: 2,
  });
  const path = `/v1/kitchen/tickets?outlet_id=${shop.outlet.id}&states=pending`;
  const { tickets } = (await shop.device('kds').get(path)).body;
  const onPaper = tickets.filter((row: { on_paper?: boolean }) => row.on_paper);
  expect(tickets).toHaveLength(3);
  // Soto was sent without the till's print, and Es Krim was still held back when its request came,
  // so neither counts as being on paper.
  expect(onPaper).toMatchObject([{ name: 'Sate' }]);
});
