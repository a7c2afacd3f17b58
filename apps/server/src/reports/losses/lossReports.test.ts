/*
 * Checks the loss reports and the audit log through the HTTP routes of a running test server,
 * mostly by acting as till, owner or manager and then reading back as the owner. The database is
 * touched directly for outlet settings and for records that a test needs in an exact shape. Every
 * test gets a business and a till of its own, held in shop and till, which is why exact counts can
 * be expected. Amounts rest on a test line costing 28,000 a piece.
 */
import { randomUUID } from 'node:crypto';
import { addDays, businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import type { AuditEvent, AuditPage } from '@meradin/wire/reports/auditLog';
import { afterAll, beforeEach, expect, test } from 'vitest';
import { orderItems } from '../../bills/rows.ts';
import { recordAudit } from '../../core/audit.ts';
import { outlets } from '../../outlet/outlets.ts';
import { promotionUses } from '../../promo/promotionRows.ts';
import { aLine, anOrder, aSale, openTill } from '../../testing/bills.ts';
import { startTestServer, type TestBusiness } from '../../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

let shop: TestBusiness;
let till: Awaited<ReturnType<typeof openTill>>;
// The server is shared, the business is not: what one test cancels or logs must not show up in the
// figures of the next.
beforeEach(async () => {
  shop = await server.business();
  // Without a display the report leaves from_state blank, so tests about what the kitchen had
  // begun need it on. Others switch it off again.
  shop.db.update(outlets, shop.outlet.id, { uses_kds: true });
  till = await openTill(shop);
});

const today = businessToday(Date.now(), outletClock({}));
/**
 * Has to be called anew for every request, so that no two of them carry the same id.
 */
const event = () => ({ client_event_id: randomUUID() });
/**
 * Reads one day, today, as the owner. The extra part is appended as it stands and so has to begin
 * with "&".
 */
const read = async (path: string, more = '') =>
  (await shop.owner.get(`${path}?from=${today}&to=${today}${more}`)).body;

test('what the kitchen had begun is lost, and says who agreed', async () => {
  const lines = [aLine(), aLine({ open_name: 'Teh' })];
  const body = anOrder(shop.outlet.id, { lines, kitchen_print_client_mode: 'cashier' });
  const rule = { role: 'cashier', capability: 'sales.line.cancel_prepared', mode: 'approval' };
  // From here on the cashier can't cancel a prepared line alone, which is what sends one of the
  // two lines through the override below.
  await shop.owner.patch('/v1/role-permissions', { changes: [rule] });
  const { line_ids } = (await till.post('/v1/orders', body)).body;
  // Only the first line is begun; the tea stays untouched, so its cancellation needs nobody's
  // consent.
  await shop.device('kds').patch(`/v1/order-items/${line_ids[0]}/kitchen-state`, { state: 'preparing' });
  const maya = await shop.staff('manager', { display_name: 'Maya' });
  const ask = { capability: rule.capability, outlet_id: shop.outlet.id, pin: '1234' };
  for (const id of line_ids) {
    const cancel = { ...event(), state: 'cancelled', reason: 'Tamu pulang' };
    const path = `/v1/order-items/${id}/kitchen-state`;
    // The tea is done at this point. The latte is refused and goes on to ask Maya for her PIN.
    if ((await till.patch(path, cancel)).status === 200) continue;
    // The override is asked for this one line, so it is fetched inside the loop.
    const asked = { ...ask, order_item_id: id, user_id: maya.user.id };
    const { token } = (await till.post('/v1/auth/manager-override', asked)).body;
    // The second event() replaces the id that the refused attempt has already used.
    await till.patch(path, { ...cancel, ...event() }, { 'X-Manager-Override': `Bearer ${token}` });
  }

  const report = await read('/v1/reports/cancelled-lines');
  // Two lines of 28,000 make 56,000, and only the one in preparation is wasted.
  expect(report).toMatchObject({
    total_count: 2,
    total_minor: 56_000,
    wasted_count: 1,
    wasted_minor: 28_000,
  });
  // The latest cancellation comes first, so the tea, cancelled second, leads the list.
  const [tea, latte] = report.lines;
  expect(latte).toMatchObject({ kitchen_started: true, approval: 'approved', approved_by: 'Maya' });
  expect(tea).toMatchObject({ name: 'Teh', kitchen_started: false, approval: 'none', reason: 'Tamu pulang' });
  // The kitchen gives up its display.
  shop.db.update(outlets, shop.outlet.id, { uses_kds: false });
  // The whole report has to stay equal: whether there was a display is read from the line first,
  // and from the outlet's present setting only where the line doesn't say.
  expect(await read('/v1/reports/cancelled-lines')).toEqual(report);
});

test('a first display says nothing of the dishes that were cancelled before it', async () => {
  shop.db.update(outlets, shop.outlet.id, { uses_kds: false });
  const { line_ids } = (await till.post('/v1/orders', anOrder(shop.outlet.id))).body;
  const cancel = { ...event(), state: 'cancelled', reason: 'Tamu pulang' };
  // The owner cancels while there is no display, so nothing tells how far the dish was.
  expect((await shop.owner.patch(`/v1/order-items/${line_ids[0]}/kitchen-state`, cancel)).status).toBe(200);
  shop.db.update(outlets, shop.outlet.id, { uses_kds: true });
  const report = await read('/v1/reports/cancelled-lines');
  // The line counts as unknown, and not as wasted.
  expect(report).toMatchObject({ total_count: 1, unknown_state_count: 1, wasted_count: 0 });
  // That it never reached the kitchen would be a guess.
  expect(report.lines[0]).toMatchObject({ approval: 'none', cancelled_by: shop.owner.user.display_name });
  // Absent, not false: false would claim that the kitchen hadn't begun.
  expect(report.lines[0]).not.toHaveProperty('kitchen_started');
});

test('the log names what goes off a bill that guests have read, and sums up one that was emptied', async () => {
  shop.db.update(outlets, shop.outlet.id, { uses_kds: false });
  const lines = [aLine({ open_name: 'Rendang', quantity: 3 }), aLine({ open_name: 'Nasi' })];
  const { order_id, line_ids } = (await till.post('/v1/orders', anOrder(shop.outlet.id, { lines }))).body;
  const add = async (name: string) => {
    const round = { ...event(), lines: [aLine({ open_name: name })] };
    return (await till.post(`/v1/orders/${order_id}/lines`, round)).body.line_ids[0];
  };
  const cancel = (id: string) =>
    till.patch(`/v1/order-items/${id}/kitchen-state`, { ...event(), state: 'cancelled', reason: 'Salah' });
  // Cuts each sensitive event down to kind, name and amount, the newest first.
  const log = async () =>
    (await read('/v1/audit-events', '&scope=sensitive')).events.map(
      ({ event_type, amount_minor, payload }: AuditEvent) => [event_type, payload.name, amount_minor],
    );

  await cancel(await add('Es teh'));
  // The bill hasn't been printed yet, so taking the iced tea off leaves no sensitive event.
  expect(await log()).toEqual([]);
  // Three Rendang and one Nasi are left: 4 × 28,000 = 112,000.
  await till.post(`/v1/orders/${order_id}/bill-check-printed`, { ...event(), total_minor: 112_000 });
  // What nobody has read yet is a slip.
  await cancel(await add('Kopi'));
  // Two of the three Rendang go, 2 × 28,000 = 56,000. They were on the printed bill, unlike the
  // Kopi, so theirs is the only entry.
  await till.post(`/v1/order-items/${line_ids[0]}/split-cancel`, { ...event(), cancel_qty: 2 });
  expect(await log()).toEqual([['line_cancelled', 'Rendang', 56_000]]);

  // Takes off what is still there, one Rendang and one Nasi, so that the void below meets an empty
  // order.
  for (const id of line_ids) await cancel(id);
  await till.post(`/v1/orders/${order_id}/void`, { ...event(), reason: 'Kosong' });
  // The void carries the sum of all that ever stood on the order: three Rendang, one Nasi, one Es
  // teh and one Kopi, six pieces. It has no name, as it concerns no single line.
  expect((await log())[0]).toEqual(['void', undefined, 6 * 28_000]);
});

test('a whole order that is cancelled before anybody paid stands there line by line, with its sum', async () => {
  const lines = [aLine({ open_name: 'Bakso' }), aLine({ open_name: 'Es jeruk', quantity: 2 })];
  // An order, not a sale, so nothing is paid. Its lines are never cancelled one by one; the report
  // has to find them by way of the void event.
  const { order_id } = (await till.post('/v1/orders', anOrder(shop.outlet.id, { lines }))).body;
  const manager = await shop.staff('manager', { display_name: 'Maya' });
  const voided = { ...event(), reason: 'Salah input', actor_user_id: manager.user.id };
  expect((await manager.post(`/v1/orders/${order_id}/void`, voided)).status).toBe(200);
  const report = await read('/v1/reports/cancelled-lines');
  // One Bakso and two Es jeruk: 28,000 + 56,000 = 84,000.
  expect(report).toMatchObject({ total_count: 2, total_minor: 84_000 });
  // Reason and person come from the void event here, since the line itself has neither. Nobody
  // approved it, hence 'none'.
  expect(report.lines).toContainEqual(
    expect.objectContaining({ name: 'Bakso', reason: 'Salah input', cancelled_by: 'Maya', approval: 'none' }),
  );
  // The same void also counts in the sales report, and the log notes it with the same sum.
  expect((await read('/v1/reports/sales')).summary.void_count).toBe(1);
  const [noted] = (await read('/v1/audit-events')).events;
  expect(noted).toMatchObject({ event_type: 'void', amount_minor: 84_000 });
});

test('whoever changes what people may do leaves a word of it', async () => {
  const mode = { role: 'cashier', capability: 'sale.refund', mode: 'allow' };
  await shop.owner.patch('/v1/role-permissions', { changes: [mode] });
  await shop.owner.patch(`/v1/users/${till.user.id}`, { role: 'manager' });
  await shop.owner.patch(`/v1/outlets/${shop.outlet.id}`, { day_end_cutoff_time: '00:01' });
  // At night, its day is another one now.
  const days = `from=${addDays(today, -1)}&to=${today}`;
  // The changes of role and of right are expected below although only one outlet is asked for.
  const ofOutlet = `outlet_id=${shop.outlet.id}`;
  const { events } = (await shop.owner.get(`/v1/audit-events?${days}&${ofOutlet}`)).body;
  // The newest comes first, so the three changes appear in the reverse of the order in which they
  // were made.
  expect(events.map(({ changes }: { changes: unknown[] }) => changes[0])).toEqual([
    expect.objectContaining({ field: 'day_end_cutoff_time', to: '00:01' }),
    { field: 'role', name: till.user.display_name, from: 'cashier', to: 'manager' },
    expect.objectContaining({ field: 'right', name: 'cashier:sale.refund', to: 'allow' }),
  ]);
});

test('offers and what was taken off by hand come to the discounts of the sales report', async () => {
  // Of these 8,000 an offer will account for 5,000, which leaves 3,000 as taken off by hand.
  const sale = aSale(shop.outlet.id, { queued: true, discount_total: 8_000 });
  const { order_id } = (await till.outbox.post('/v1/sales', sale)).body;
  const [line] = shop.db.list(orderItems, { order_id });
  const promotion_id = randomUUID();
  // Net and gross differ on purpose: the report has to count the 5,000, not the 5,500.
  const use = { units: 1, free: false, discount_net: 5_000, discount_gross: 5_500, customer_id: null };
  const { id: useId } = shop.db.insert(promotionUses, {
    ...use,
    promotion_id,
    order_id,
    order_item_id: line!.id,
  });
  const { summary } = await read('/v1/reports/sales');
  // The row without a promotion_id holds the remainder, and both rows together must come to the
  // discount of the sales report.
  expect(await read('/v1/reports/discounts')).toEqual({
    rows: [
      { promotion_id, count: 1, given_minor: 5_000 },
      { promotion_id: null, count: 1, given_minor: 3_000 },
    ],
    totals: { count: 1, given_minor: summary.discount_total_minor, goods_minor: 28_000, reversed_count: 0 },
  });
  // This was the order's only use, so giving it back makes the order count as reversed. The
  // discount given stays as it was.
  shop.db.update(promotionUses, useId, { given_back_at: new Date().toISOString() });
  const { totals } = await read('/v1/reports/discounts');
  expect(totals).toMatchObject({ given_minor: summary.discount_total_minor, reversed_count: 1 });
});

test('the log goes by when things came, page by page, and nobody sees other outlets’', async () => {
  const { order_id } = (await till.post('/v1/sales', aSale(shop.outlet.id))).body;
  await shop.owner.post(`/v1/orders/${order_id}/void`, { ...event(), reason: 'Salah meja' });
  // The till's clock had been set back.
  const occurred_at = '2020-01-01T00:00:00.000Z';
  // Although it says 2020, the event has to turn up among today's, because the log goes by when it
  // was received.
  recordAudit(shop.db, { event_type: 'no_sale', outlet_id: shop.outlet.id, occurred_at });
  // Has no outlet, which matters for the time zone and for the other outlet's manager further
  // down.
  recordAudit(shop.db, { event_type: 'pin_reset', details: { of: [1], name: 'Sari' } });

  const first = await read('/v1/audit-events', '&limit=2');
  expect(first.events).toHaveLength(2);
  // The cursor is encoded because it travels inside a query string.
  const rest = await read('/v1/audit-events', `&limit=2&cursor=${encodeURIComponent(first.next_cursor)}`);
  // Three events at two a page: the second page is the last and offers no cursor.
  expect(rest.next_cursor).toBeUndefined();
  const all = [...first.events, ...rest.events];
  const kindsOf = (events: { event_type: string }[]) => events.map(({ event_type }) => event_type).sort();
  expect(kindsOf(all)).toEqual(['no_sale', 'pin_reset', 'void']);
  expect(all.find(({ event_type }) => event_type === 'void')).toMatchObject({
    amount_minor: 28_000,
    order: { id: order_id },
    payload: { reason: 'Salah meja' },
  });
  expect(first.sensitive_count).toBe(2);
  // A no_sale is not among the sensitive events, so two of the three are left.
  expect(kindsOf((await read('/v1/audit-events', '&scope=sensitive')).events)).toEqual(['pin_reset', 'void']);

  const cleared = { ...event(), outlet_id: shop.outlet.id, amount_minor: 75_000, line_count: 2 };
  await till.post('/v1/till/cart-cleared', { ...cleared, client_created_at: new Date().toISOString() });
  expect((await read('/v1/audit-events', '&scope=sensitive')).events[0]).toMatchObject({
    event_type: 'cart_cleared',
    amount_minor: 75_000,
  });

  // What belongs to no outlet stands between its events, by the same clock.
  shop.db.update(outlets, shop.outlet.id, { timezone: 'Asia/Makassar' });
  // In the last hour of the evening, it is tomorrow there.
  const days = `from=${today}&to=${addDays(today, 1)}`;
  const { events } = (await shop.owner.get(`/v1/audit-events?${days}`)).body;
  // Makassar is eight hours ahead of UTC, 8 × 60 = 480. The PIN reset, which has no outlet, must
  // get the same offset as the other three.
  expect(events.map((event: AuditEvent) => event.utc_offset_min)).toEqual([480, 480, 480, 480]);

  const elsewhere = shop.db.insert(outlets, { ...shop.outlet, id: randomUUID(), name: 'Depok' });
  // This manager is tied to the new outlet alone, and so must see neither the first outlet's
  // events nor the PIN reset that belongs to none.
  const manager = await shop.staff('manager', { outlet_ids: [elsewhere.id] });
  const theirs = await manager.get(`/v1/audit-events?from=${today}&to=${today}`);
  expect(theirs.body.events).toEqual([]);
});

test('carts that one person emptied on one day are one line of what is important, and lead to each', async () => {
  const [ratna, sari] = [till.user.id, (await shop.staff('cashier')).user.id];
  // Ratna's three proven carts of day 2 belong together. Another day, another person or an
  // unproven one keeps a cart apart.
  const carts: [day: number, amount: number, by: string, is_unproven?: true][] = [
    [1, 9_000, ratna],
    [2, 5_000, ratna],
    [2, 6_000, ratna],
    [2, 7_000, sari],
    [2, 1_000, ratna, true],
    [2, 2_000, ratna, true],
    [2, 8_000, ratna],
  ];
  for (const [at, [day, amount, actor_user_id, is_unproven = false]] of carts.entries()) {
    // The place in the list becomes the minute, so later entries of a day are newer. It fits a
    // single digit, which holds for up to ten carts.
    const received_at = `2026-12-0${day}T05:0${at}:00.000Z`;
    const about = { outlet_id: shop.outlet.id, received_at, actor_user_id, is_unproven };
    recordAudit(shop.db, { event_type: 'cart_cleared', ...about, details: { amount } });
  }
  // Fixed days, since the carts are dated by hand; read() would only look at today.
  const days = 'from=2026-12-01&to=2026-12-02';
  const page = async (more: string): Promise<AuditPage> =>
    (await shop.owner.get(`/v1/audit-events?${days}${more}`)).body;
  // An event without times stands for a single cart.
  const told = ({ events }: Pick<AuditPage, 'events'>) =>
    events.map(({ times = 1, amount_minor }) => [times, amount_minor]);

  // The limit counts gathered lines, not carts: this page holds four carts in two lines.
  const first = await page('&together=true&scope=sensitive&limit=2');
  const cursor = encodeURIComponent(first.next_cursor!);
  const rest = await page(`&together=true&scope=sensitive&cursor=${cursor}`);
  const single = [2_000, 1_000, 7_000, 9_000].map((amount) => [1, amount]);
  // 5,000 + 6,000 + 8,000 = 19,000. The gathered line stands where its newest cart would, on top,
  // and the second page must not bring its older carts again.
  expect([...told(first), ...told(rest)]).toEqual([[3, 19_000], ...single]);
  // Counts lines over all pages, not just this one: one gathered and four single.
  expect(first.sensitive_count).toBe(5);
  // The id of the gathered line leads back to its three carts, the newest first.
  const each = await page(`&together=true&line_of=${first.events[0]!.id}`);
  expect(told(each)).toEqual([8_000, 6_000, 5_000].map((amount) => [1, amount]));
  // Without the sensitive scope nothing is gathered, and all seven carts are listed.
  expect((await page('&together=true')).events).toHaveLength(carts.length);
  // Earlier tills would take the line for a single cart.
  expect((await page('&scope=sensitive')).events).toHaveLength(carts.length);
});
