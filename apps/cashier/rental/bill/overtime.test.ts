/*
 * Runs the till's rental and bill code against a real test server and checks what players owe who
 * stay past their ticket. A test starts one table, moves the clock with pass(), sells tickets or
 * calls billOvertime, and compares the till's totals with fixed amounts. Where the connection is
 * cut, the till has to reach the same figures alone; mend() and arrived() then bring both sides
 * together, and the server's audit events are checked. The amounts build on two prices, tax
 * included: 22,000 for a ticket of 60 minutes and 5,500 for a quarter of an hour past it.
 */
import { randomUUID } from 'node:crypto';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { orderItems, orders, payments } from '../../../server/src/bills/rows';
import { auditEvents } from '../../../server/src/core/audit';
import { rentalCategories } from '../../../server/src/rental/configRows';
import { rentOut } from '../../../server/src/rental/hall.fixture';
import { rentalPlayers } from '../../../server/src/rental/rows';
import { shifts } from '../../../server/src/shift/shiftRows';
import { floorTables } from '../../../server/src/tables/tables';
import { aLine, anOrder } from '../../../server/src/testing/bills';
import { payTab } from '../../api/bills/payTab.fixture';
import { openTab } from '../../api/bills/tabs';
import { fetchActiveTabs, findActiveTab } from '../../api/bills/tabsCache';
import { mergeTabInto } from '../../api/bills/tabsMerge';
import type { ActiveTab } from '../../api/bills/tabsView';
import { getPairedDeviceId } from '../../api/http/pairedDevice';
import { drain } from '../../api/outbox/drain';
import { getLists } from '../../api/outbox/queue/lists';
import { drainSettled } from '../../api/outbox/running';
import { reloadRentalConfig } from '../../api/rental/rentalConfig';
import { emptyCart } from '../../cart/cart';
import { getTotals } from '../../cart/useTotals';
import type { CartLine } from '../../order/cartLine';
import { cutConnection, openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { cartOfTab } from '../../submit/cartOfTab';
import { startTillServer } from '../../testing/startTillServer';
import { unitAlarms } from '../alarm/unitAlarms';
import { minutesSincePaid } from '../session/playedOn';
import { getRentalView, refreshRentalBoard, rentalNow } from '../session/rentalStore';
import { undoTickets } from '../session/rentalUndo';
import { sellRentalTicket, sendRentalEvent, startRental } from '../session/rentalWrites';
import { freeTableOf } from './freeTableOf';
import { billOvertime } from './overtime';
import { playingOnBill } from './playing';

const server = await startTillServer();
let opened: Awaited<ReturnType<typeof openShop>>;
let outletId: string;
let tableId: string;
let ticketId: string;
/**
 * Restores a connection that a test has cut. It does nothing until cutConnection replaces it, so
 * afterEach can call it whether or not a test went offline, and also when a test failed before its
 * own mend().
 */
let mend = () => {};
beforeEach(async () => {
  opened = await openShop(server);
  await signInWith(opened.person, '1234');
  const { db, outlet } = opened.shop;
  outletId = outlet.id;
  tableId = db.insert(floorTables, { outlet_id: outletId, code: 'M1', cleaning_status: 'clean' }).id;
  const { category, ticket } = rentOut(db, outletId, [tableId]);
  ticketId = ticket.id;
  // Grace shifts where the next quarter of an hour begins to cost: below, 6 minutes past a ticket
  // already come to 5,500, while 20 minutes past it still come to no more than that.
  db.update(rentalCategories, category.id, { ot_ticket_overtime: true, ot_ticket_grace_minutes: 5 });
  db.insert(shifts, {
    outlet_id: outletId,
    device_id: getPairedDeviceId()!,
    cashier_user_id: opened.person.id,
    opened_at: new Date().toISOString(),
    opening_float: 0,
    cash_count_skipped: false,
    is_end_of_day: false,
  });
  // The rows above went straight into the server's database, so the till has to load the rental
  // settings and then the board and tabs before a test can start a table.
  await reloadRentalConfig();
  await arrived();
});
afterEach(() => {
  // Without the real clock the next test would open its shop at the hour this one had moved to.
  vi.useRealTimers();
  mend();
  mend = () => {};
});

/**
 * Brings till and server to the same state. The outbox goes first, so that the board and the tabs
 * fetched after it already contain what the till has just sent.
 */
const arrived = async () => {
  await drain({ sendWhileOffline: true });
  await Promise.all([refreshRentalBoard(outletId), fetchActiveTabs(outletId)]);
};
const pass = async (minutes: number) => {
  // What is on its way would arrive so much later.
  await drainSettled();
  // Just Date is faked, so timers that requests and the outbox wait for go on running. The clock
  // stands still between two calls, and since Date.now() may be the faked one already, calls add
  // up: pass(68) and then pass(55) stand at minute 123.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + minutes * 60_000 });
};
/**
 * The table gets one player more than there are labels: whoever opened it comes first, without a
 * label here. That is why start('Dewi') is read below as [own, dewi].
 */
const start = (...labels: string[]) =>
  startRental({
    outletId,
    tableId,
    mode: 'open_table',
    packageId: ticketId,
    players: labels.map((label) => ({ label, memberCustomerId: null })),
    nowSec: rentalNow(outletId),
  });
/**
 * Read anew on each call, because a sale, a payment or a refresh can replace the session. It
 * throws when used after the table has left the board.
 */
const table = () => getRentalView(outletId).sessions[0]!;
/**
 * Adds up a bill from the till's cached tab. Lines passed as playing come on top, which gives what
 * guests would owe if their overtime were billed now; without them the total is what the bill
 * already holds.
 */
const totalsOf = (orderId: string, playing: readonly CartLine[] = []) => {
  const { order = [], ...bill } = cartOfTab(findActiveTab(orderId)!, 'id-ID');
  return getTotals({ ...emptyCart, ...bill, order: [...order, ...playing] });
};

/** As the guests see it on the bill. */
async function pay(orderId: string) {
  // No playing lines are passed here, so overtime is paid only if billOvertime has put it on the
  // bill before.
  const { subtotal, taxTotal, total } = totalsOf(orderId);
  await payTab(orderId, {
    subtotal,
    tax_total: taxTotal,
    discount_total: 0,
    service_charge_total: 0,
    tip_amount: 0,
    rounding_adjustment: 0,
    grand_total: total,
    payment: { method: 'cash', amount: total },
  });
  await freeTableOf(orderId);
  return total;
}

/** One of the guests pays some lines of the bill. */
async function payApart(parent_id: string, lines: readonly ActiveTab['lines'][number][]) {
  const subtotal = lines.reduce((sum, { line_total }) => sum + line_total, 0);
  const amount = subtotal + subtotal / 10;
  await payTab(randomUUID(), {
    subtotal,
    tax_total: subtotal / 10,
    discount_total: 0,
    service_charge_total: 0,
    tip_amount: 0,
    rounding_adjustment: 0,
    grand_total: amount,
    payment: { method: 'cash', amount },
    split: {
      parent_id,
      client_event_id: randomUUID(),
      lines: lines.map(({ id }) => ({ order_item_id: id, units: 0 })),
    },
  });
}

test.each(['before', 'after'])(
  'whoever plays longer than their ticket pays for it without a connection that went %s the start',
  async (when) => {
    const { db } = opened.shop;
    // Cut before the start, the server hears of the table itself only at the end. Cut after it,
    // the server knows the table but none of the later sales, merges and payments.
    if (when === 'before') mend = cutConnection(server);
    await start('Dewi');
    if (when === 'after') {
      await arrived();
      mend = cutConnection(server);
    }
    await sellRentalTicket({
      sessionId: table().id,
      player: { new: { label: 'Tono' } },
      packageId: ticketId,
    });
    await pass(70);
    const [own, dewi, tono] = table().players;
    // Before the button is pressed, after it, and after a second press.
    const due = () => totalsOf(own!.order_id, playingOnBill(own!.order_id).lines).total;
    // 70 minutes on a ticket of 60 leave 10 past it, charged as one quarter of an hour: 22,000 +
    // 5,500 = 27,500.
    expect(due()).toBe(27_500);
    for (const { order_id } of [own!, own!, dewi!]) await billOvertime(order_id);
    expect(due()).toBe(27_500);
    // Overtime has to stand on both bills before they become one, so that the merged bill holds 2
    // × 27,500 = 55,000.
    await mergeTabInto(own!.order_id, dewi!.order_id);
    // The two have one bill now, and nothing is added to it.
    await billOvertime(own!.order_id);
    expect(await pay(own!.order_id)).toBe(55_000);

    // Who has paid buys another ticket.
    await sellRentalTicket({ sessionId: table().id, player: { id: own!.id }, packageId: ticketId });
    // The new ticket opens a new bill for a player whose last one is paid, so the order id has to
    // be read again; own still holds the old one.
    const again = table().players[0]!.order_id;
    expect(totalsOf(again).total).toBe(22_000);
    await pass(66);
    await billOvertime(again);
    expect(await pay(again)).toBe(27_500);
    // Tono has been playing on the first ticket for 136 minutes and hasn't paid. The two others
    // have settled, so they must raise no alarm.
    expect(unitAlarms([table()], rentalNow(outletId), null)).toMatchObject([{ player: { label: 'Tono' } }]);
    await billOvertime(tono!.order_id);
    const ofTono = await pay(tono!.order_id);
    // The table stops with the last payment, still without a connection, so the till has to work
    // this out by itself.
    expect(table().status).toBe('stopped');

    mend();
    await arrived();
    expect(getLists()).toMatchObject({ queue: [], quarantine: [] });
    // Cancelled lines stay in the database but are owed by nobody, so they must not count towards
    // what a payment should cover.
    const standing = (order_id: string) =>
      db.list(orderItems, { order_id }).filter(({ kitchen_state }) => kitchen_state !== 'cancelled');
    const owed = (orderId: string) =>
      standing(orderId).reduce((sum, line) => sum + line.line_total + (line.tax_amount_fixed ?? 0), 0);
    const paid = db.list(payments).map(({ amount, order_id }) => [amount, owed(order_id)]);
    // Pairs each payment with the sum of the lines left on its order, net plus fixed tax. Equal
    // numbers show that the server's lines agree with what guests paid while the till was offline.
    expect(paid).toEqual([55_000, 27_500, ofTono].map((amount) => [amount, amount]));
    // Four bills were opened, but Dewi's was merged into another one, which leaves three to close.
    expect(db.list(orders, { status: 'closed' })).toHaveLength(3);
    expect(getRentalView(outletId).sessions).toEqual([]);
    expect(db.list(auditEvents, { event_type: 'rental_price_differs' })).toEqual([]);
    expect(db.list(auditEvents, { event_type: 'bill_figures_differ' })).toEqual([]);
  },
);

test.each(['with', 'without'])(
  'whoever paid ahead and played on owes what friends owe who pay at the end, %s a connection; not who had gone home',
  async (connection) => {
    const { db } = opened.shop;
    await start('Dewi', 'Tono');
    await arrived();
    if (connection === 'without') mend = cutConnection(server);
    // Player ids are kept rather than order ids, since a player who has paid gets another bill
    // with the next ticket or order. player() and due() look up the current one.
    const [own, dewi, tono] = table().players.map(({ id }) => id);
    const player = (id: string | undefined) => table().players.find((each) => each.id === id)!;
    const due = (id: string | undefined) => {
      const { order_id } = player(id);
      return totalsOf(order_id, playingOnBill(order_id).lines).total;
    };
    for (const id of [own, dewi]) await pay(player(id).order_id);
    await pass(68);
    if (connection === 'with') await arrived();
    // The alarm rang at 65: whoever buys at once isn't asked.
    expect(minutesSincePaid(table(), player(own))).toBeNull();
    await pass(55);
    // At minute 123 the paid tickets ran out 63 minutes ago. Tono gets null because nothing has
    // been paid yet: that time is still open on the first bill, so there is nothing to ask.
    expect([own, dewi, tono].map((id) => minutesSincePaid(table(), player(id)))).toEqual([63, 63, null]);
    if (connection === 'with') {
      // Sold with the wrong answer, and taken back.
      const sale = { sessionId: table().id, player: { id: dewi! }, packageId: ticketId };
      const { clientEventId } = await sellRentalTicket(sale);
      await arrived();
      await undoTickets(table().id, [clientEventId]);
      // Undoing the sale has to bring back the question with the same 63 minutes, as if no ticket
      // had been sold.
      expect(minutesSincePaid(table(), player(dewi))).toBe(63);
    }
    for (const [id, playedOn] of [
      [own, true],
      [dewi, false],
      [tono, false],
    ] as const) {
      await sellRentalTicket({ sessionId: table().id, player: { id: id! }, packageId: ticketId, playedOn });
    }
    if (connection === 'with') await arrived();
    // An hour past the ticket, with its grace. Tono still owes the first one, too.
    expect([own, dewi, tono].map(due)).toEqual([44_000, 22_000, 66_000]);
    await billOvertime(player(own).order_id);
    expect(await pay(player(own).order_id)).toBe(44_000);
    // What is paid isn't asked for again after the next ticket.
    await pass(80);
    // The second ticket began at minute 123 and the clock now stands at 203, so 20 of the 80
    // minutes lie past it. The hour paid before must not turn up again.
    expect(minutesSincePaid(table(), player(own))).toBe(20);
    await sellRentalTicket({
      sessionId: table().id,
      player: { id: own! },
      packageId: ticketId,
      playedOn: true,
    });
    // The third ticket for 22,000 and one quarter of an hour for 5,500, as the last 5 of the 20
    // minutes fall within the grace.
    expect(due(own)).toBe(27_500);

    mend();
    await arrived();
    expect(getLists()).toMatchObject({ queue: [], quarantine: [] });
    expect(due(own)).toBe(27_500);
    expect(db.list(auditEvents, { event_type: 'rental_price_differs' })).toEqual([]);
    expect(db.list(auditEvents, { event_type: 'bill_figures_differ' })).toEqual([]);
  },
);

test('a ticket sold by mistake to whoever has paid for all their time and left, and taken back, changes nothing for them', async () => {
  await start('Dewi', 'Tono');
  await arrived();
  const dewi = () => table().players[1]!;
  await pass(123);
  await billOvertime(dewi().order_id);
  await pay(dewi().order_id);
  await arrived();
  const { left_at } = dewi();
  expect(left_at).not.toBeNull();
  // A till that hadn't heard of the payment yet has asked whether they played on.
  const sale = { sessionId: table().id, player: { id: dewi().id }, packageId: ticketId, playedOn: true };
  const { clientEventId } = await sellRentalTicket(sale);
  const due = () => totalsOf(dewi().order_id, playingOnBill(dewi().order_id).lines).total;
  // The new ticket alone is owed. Though playedOn is true, the time up to the payment had been
  // billed and paid, so no overtime may be added.
  expect(due()).toBe(22_000);
  await arrived();
  expect(due()).toBe(22_000);
  await undoTickets(table().id, [clientEventId]);
  // After the undo the player must count as gone again, with the old left_at, and not as somebody
  // who may have played on since.
  expect(minutesSincePaid(table(), dewi())).toBeNull();
  expect(dewi()).toMatchObject({ left_at });
});

test.each(['with', 'without'])(
  'whoever has paid for their ticket pays for what they order alone, %s a connection, and is asked whether they have played on',
  async (connection) => {
    const { db } = opened.shop;
    await start('Dewi');
    await arrived();
    if (connection === 'without') mend = cutConnection(server);
    const [own, dewi] = table().players.map(({ id }) => id);
    const player = (id: string | undefined) => table().players.find((each) => each.id === id)!;
    const due = (...ids: (string | undefined)[]) =>
      ids.map((id) => {
        const { order_id } = player(id);
        return totalsOf(order_id, playingOnBill(order_id).lines).total;
      });
    for (const id of [own, dewi]) await pay(player(id).order_id);
    await pass(50);
    // One before the ticket runs out, and one after it.
    for (const id of [own, dewi]) {
      // The order opens a new bill for a player whose ticket is paid. Own orders at minute 50,
      // within the ticket, and Dewi at minute 75, after it has run out.
      await openTab(anOrder(outletId, { table_id: tableId, player: id! }));
      if (connection === 'with') await arrived();
      await pass(25);
    }
    // Just the order of 28,000 is due for either of them. Time past the paid ticket stays off the
    // bill until somebody has answered whether they played on; at minute 100 that would be 40
    // minutes.
    expect(due(own, dewi)).toEqual([28_000, 28_000]);
    expect([own, dewi].map((id) => minutesSincePaid(table(), player(id)))).toEqual([40, 40]);
    const sell = (id: string | undefined, playedOn: boolean) =>
      sellRentalTicket({ sessionId: table().id, player: { id: id! }, packageId: ticketId, playedOn });
    const { clientEventId } = await sell(dewi, false);
    if (connection === 'with') await arrived();
    await undoTickets(table().id, [clientEventId]);
    expect(due(own, dewi)).toEqual([28_000, 28_000]);
    expect(minutesSincePaid(table(), player(dewi))).toBe(40);
    await sell(own, true);
    await sell(dewi, false);
    // 40 minutes past the ticket are three quarters of an hour.
    expect(due(own, dewi)).toEqual([66_500, 50_000]);
    if (connection === 'with') await arrived();
    expect(due(own, dewi)).toEqual([66_500, 50_000]);
    await billOvertime(player(own).order_id);
    expect(await pay(player(own).order_id)).toBe(66_500);

    mend();
    await arrived();
    expect(getLists()).toMatchObject({ queue: [], quarantine: [] });
    expect(due(dewi)).toEqual([50_000]);
    expect(db.list(auditEvents, { event_type: 'rental_price_differs' })).toEqual([]);
    expect(db.list(auditEvents, { event_type: 'bill_figures_differ' })).toEqual([]);
  },
);

// The numbers are places in inOrder: 0 and 1 are the tickets, 2 and 3 the time past them. The
// merged bill comes to 55,000, so paying both tickets, 44,000, leaves 11,000, and paying one
// overtime line, 5,500, leaves 49,500.
test.each([
  ['their own ticket and time', [0, 2], 27_500],
  ['their own ticket, and the time of the other', [0, 3], 27_500],
  ['both tickets', [0, 1], 11_000],
  ['the time of one alone', [2], 49_500],
])('what one of two players has paid apart isn’t asked for again: %s', async (_what, taken, left) => {
  const { db } = opened.shop;
  await start('Dewi');
  await arrived();
  await pass(70);
  const [own, dewi] = table().players.map(({ order_id }) => order_id) as [string, string];
  for (const id of [own, dewi]) await billOvertime(id);
  await mergeTabInto(own, dewi);
  await arrived();
  const { lines } = findActiveTab(own)!;
  const standing = lines.filter(({ kitchen_state }) => kitchen_state !== 'cancelled');
  // A ticket is told from overtime by having no overtimeMinutes. Sorting the lines this way makes
  // the places in the table above independent of how the merged bill happens to mix them.
  const tickets = standing.filter(({ rental_detail }) => !rental_detail?.['overtimeMinutes']);
  const inOrder = [...tickets, ...standing.filter((line) => !tickets.includes(line))];
  await payApart(
    own,
    taken.map((at) => inOrder[at]!),
  );
  const due = () => totalsOf(own, playingOnBill(own).lines).total;
  expect(due()).toBe(left);
  await arrived();
  expect(due()).toBe(left);
  // A line paid apart must still count as billed, or this press would charge the same time a
  // second time and the payment below would exceed what was left.
  await billOvertime(own);
  await arrived();
  expect(await pay(own)).toBe(left);
  await arrived();
  expect(db.list(auditEvents, { event_type: 'bill_figures_differ' })).toEqual([]);
});

test('a friend’s payment for one ticket and the time past it takes nothing off the time past the next one', async () => {
  await start();
  await arrived();
  const { id, order_id } = table().players[0]!;
  await opened.shop.owner.post(`/v1/orders/${order_id}/lines`, {
    client_event_id: randomUUID(),
    lines: [aLine()],
  });
  await pass(70);
  await billOvertime(order_id);
  await arrived();
  // Takes the ticket and its overtime but leaves the ordered item, so 28,000 remains on the bill.
  const lines = findActiveTab(order_id)!.lines.filter(({ line_kind }) => line_kind === 'time');
  await payApart(order_id, lines);
  const due = () => totalsOf(order_id, playingOnBill(order_id).lines).total;
  expect(due()).toBe(28_000);
  await sellRentalTicket({ sessionId: table().id, player: { id }, packageId: ticketId });
  await pass(70);
  // 28,000 + 22,000 for the next ticket + 5,500 for 10 minutes past it = 55,500. If the friend's
  // payment were set against all overtime of this player, those 5,500 would be missing.
  expect(due()).toBe(55_500);
  await billOvertime(order_id);
  await arrived();
  expect(await pay(order_id)).toBe(55_500);
});

test.each(['with', 'without'])(
  'whoever’s bill others had paid by mistake owes nothing for the hours since their table was closed, %s a connection',
  async (connection) => {
    const { db, staff } = opened.shop;
    await start();
    await arrived();
    const { order_id: first } = table().players[0]!;
    await pass(70);
    await billOvertime(first);
    await arrived();
    const paid = await pay(first);
    await arrived();
    const wrong = { client_event_id: randomUUID(), reason: 'Salah meja', opens_again: true };
    // Voiding with opens_again makes the same bill payable again, while the table stays closed.
    // The 300 minutes that follow must add nothing, because overtime is counted up to stopped_at
    // at the latest.
    await (await staff('manager')).post(`/v1/orders/${first}/void`, wrong);
    await pass(300);
    await arrived();
    if (connection === 'without') mend = cutConnection(server);
    const { order_id } = table().players[0]!;
    const due = () => totalsOf(order_id, playingOnBill(order_id).lines).total;
    expect(due()).toBe(paid);
    await billOvertime(order_id);
    expect(await pay(order_id)).toBe(paid);
    mend();
    await arrived();
    expect(db.list(auditEvents, { event_type: 'rental_price_differs' })).toEqual([]);
  },
);

test('players who wait for their table pay for no pause, also for one that ended by itself', async () => {
  await start();
  await arrived();
  mend = cutConnection(server);
  const [own] = table().players;
  await pass(30);
  await sendRentalEvent(table().id, { type: 'pause', auto_resume_min: 20, device_time: rentalNow(outletId) });
  await pass(45);
  // 75 minutes have gone by, 20 of them paused, so 55 were played and the ticket hasn't run out.
  // The till ends the pause after its 20 minutes without hearing from the server.
  expect(playingOnBill(own!.order_id).lines).toEqual([]);
  await pass(15);
  // 90 minutes less the pause of 20 make 70 played, so 10 past the ticket cost 5,000 and 500 tax.
  expect(playingOnBill(own!.order_id).lines).toMatchObject([{ price: 5_000, taxAmountFixed: 500 }]);
});

test('without a connection, a table is free once all have paid, also whoever has only ordered by phone', async () => {
  const { shop } = opened;
  await start('Dewi');
  const { body } = await shop.owner.post('/v1/orders', anOrder(outletId, { table_id: tableId }));
  await arrived();
  // This player has a bill but no ticket, and is written into the database directly. The table may
  // be freed only when this bill is paid as well.
  shop.db.insert(rentalPlayers, {
    session_id: table().id,
    label: 'Pemain 3',
    order_id: body.order_id,
    status: 'playing',
    tickets: [],
    left_at: null,
    member_customer_id: null,
  });
  await arrived();
  mend = cutConnection(server);
  await pass(61);
  const [own, dewi, phone] = table().players.map(({ order_id }) => order_id);
  const states = [];
  for (const bill of [own!, phone!, dewi!]) {
    await pay(bill);
    states.push(table().status);
  }
  // The third payment frees the table, whichever kind of bill it is for; after two, one player
  // still owes something.
  expect(states).toEqual(['running', 'running', 'stopped']);
});
