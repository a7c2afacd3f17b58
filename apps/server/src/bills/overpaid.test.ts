import { randomUUID } from 'node:crypto';
import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { afterAll, expect, test } from 'vitest';
import { tenants } from '../core/identity.ts';
import { aClose, aLine, anOrder, openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

const event = () => ({ client_event_id: randomUUID() });
const cake = aLine({ open_name: 'Kue', unit_price_minor: 20_000 });
const latte = aLine();
const gross = (lines_gross_minor: number) => ({ lines_gross_minor, queued: true });

/** What was sold, lies in the drawer and is owed, by reports that have to agree. */
async function standOf({ owner }: Awaited<ReturnType<typeof server.business>>, till: { shiftId: string }) {
  const today = businessToday(Date.now(), outletClock({}));
  const read = async (path: string) => (await owner.get(path)).body;
  const { summary, by_payment_method: ways } = await read(`/v1/reports/sales?from=${today}&to=${today}`);
  const sheet = await read(`/v1/accounting/balance-sheet?as_of=${today}`);
  const { expected_cash } = await read(`/v1/shifts/${till.shiftId}/x-report`);
  const owed = sheet.liabilities.reduce((sum: number, { amount }: { amount: number }) => sum + amount, 0);
  expect(sheet.assets_total).toBe(owed + sheet.equity_total);
  const left = ways.map((way: Record<string, number>) => way['gross_minor']! - way['refunded_minor']!);
  expect(left.reduce((sum: number, amount: number) => sum + amount, 0)).toBe(summary.gross_sales_minor);
  return { sold: summary.gross_sales_minor, drawer: expected_cash, owed };
}

/** What another till was paid, while one without a connection took all of the money. */
test.each([
  ['a bill that had been joined', 20_000, 48_000, [latte, cake]],
  ['a part of the same bill', 10_000, 28_000, [latte]],
] as const)(
  'guests get back what two tills were paid for %s, and no sale has it',
  async (what, twice, paid, lines) => {
    const shop = await server.business();
    const till = await openTill(shop);
    const open = async (line: typeof cake) =>
      (await till.post('/v1/orders', anOrder(shop.outlet.id, { lines: [line] }))).body.order_id as string;
    const [id, other] = [await open(latte), await open(cake)];
    const elsewhere =
      what === 'a part of the same bill'
        ? await till.post(`/v1/orders/${id}/partial-pay`, {
            ...event(),
            method: 'cash',
            amount: twice,
            bill_total_minor: 28_000,
          })
        : await till.post(`/v1/orders/${other}/close-and-pay`, aClose([cake]));
    expect(elsewhere.status).toBe(200);

    const body = aClose(lines, gross(paid));
    const closed = await till.outbox.post(`/v1/orders/${id}/close-and-pay`, body);
    expect(closed.body).toMatchObject({ status: 'closed', grand_total: 28_000, overpaid_minor: twice });

    const stand = () => standOf(shop, till);
    const sold = what === 'a part of the same bill' ? 28_000 : 48_000;
    expect(await stand()).toEqual({ sold, drawer: sold + twice, owed: twice });

    const giveBack = () => shop.owner.post(`/v1/orders/${id}/return-overpaid`, event());
    expect(await giveBack()).toMatchObject({ status: 200, body: { cash_hand_over_minor: twice } });
    expect((await giveBack()).body.error).toBe('overpaid_already_returned');
    expect(await stand()).toEqual({ sold, drawer: sold, owed: 0 });
  },
);

/** Another till was paid for all of a bill of 56.000, by card, when this money comes. */
test.each([
  ['all of it', 56_000],
  ["a guest's own part", 28_000],
  ['a part of the sum', 10_000],
] as const)(
  'cash for a bill that was paid elsewhere is booked once, and goes back: %s',
  async (what, amount) => {
    const shop = await server.business();
    const till = await openTill(shop);
    const two = aLine({ quantity: 2 });
    const { order_id: id } = (await till.post('/v1/orders', anOrder(shop.outlet.id, { lines: [two] }))).body;
    const [line] = (await till.get(`/v1/orders/${id}`)).body.lines;
    const byCard = { payment: { method: 'edc_card', amount: 56_000 } };
    expect((await till.post(`/v1/orders/${id}/close-and-pay`, aClose([two], byCard))).status).toBe(200);

    const part = { parent_id: id, ...event(), lines: [{ order_item_id: line.id, units: 1 }] };
    const [path, body] = {
      'all of it': [`${id}/close-and-pay`, aClose([two], gross(56_000))] as const,
      "a guest's own part": [
        `${randomUUID()}/close-and-pay`,
        aClose([latte], { ...gross(28_000), split: part }),
      ] as const,
      'a part of the sum': [`${id}/partial-pay`, { ...event(), method: 'cash', amount }] as const,
    }[what];
    expect((await till.post(`/v1/orders/${path}`, { ...body, ...event() })).status).toBe(409);
    const sent = await till.outbox.post(`/v1/orders/${path}`, body);
    expect(sent.status).toBe(200);
    expect((await till.outbox.post(`/v1/orders/${path}`, body)).body).toEqual(sent.body);
    expect(sent.body.overpaid_minor ?? sent.body.overpaid.amount_minor).toBe(amount);
    expect(await standOf(shop, till)).toEqual({ sold: 56_000, drawer: amount, owed: amount });

    const back = await shop.owner.post(`/v1/orders/${id}/return-overpaid`, event());
    expect(back.body).toEqual({ cash_hand_over_minor: amount });
    expect(await standOf(shop, till)).toEqual({ sold: 56_000, drawer: 0, owed: 0 });
    // Somebody else's money that is still on its way goes back as well.
    const later = { ...event(), method: 'cash', amount: 7_000 };
    await till.outbox.post(`/v1/orders/${id}/partial-pay`, later);
    expect(await standOf(shop, till)).toEqual({ sold: 56_000, drawer: 7_000, owed: 7_000 });
  },
);

test('what two tills were paid for goes back whole, though there were no coins for an earlier refund', async () => {
  const shop = await server.business();
  shop.db.update(tenants, shop.tenantId, { cash_rounding_step: 100, cash_rounding_direction: 'up' });
  const till = await openTill(shop);
  const { order_id: id } = (await till.post('/v1/orders', anOrder(shop.outlet.id, { lines: [latte] }))).body;
  await till.post(`/v1/orders/${id}/close-and-pay`, aClose([latte], gross(28_000)));
  await till.outbox.post(`/v1/orders/${id}/close-and-pay`, aClose([latte], gross(28_000)));
  const refund = { ...event(), amount: 9_990, reason: 'Dingin' };
  const { body } = await shop.owner.post(`/v1/orders/${id}/refund`, refund);
  expect(body.cash_hand_over_minor).toBe(10_000);

  const back = await shop.owner.post(`/v1/orders/${id}/return-overpaid`, event());
  expect(back.body).toEqual({ cash_hand_over_minor: 28_000 });
  const today = businessToday(Date.now(), outletClock({}));
  const sheet = (await shop.owner.get(`/v1/accounting/balance-sheet?as_of=${today}`)).body;
  expect(sheet).toMatchObject({ assets_total: 18_000, liabilities: [] });
});

test('who was refunded their meal still gets back what another till was paid for it', async () => {
  const shop = await server.business();
  const till = await openTill(shop);
  const { order_id: id } = (await till.post('/v1/orders', anOrder(shop.outlet.id, { lines: [latte] }))).body;
  const byCard = { payment: { method: 'edc_card', amount: 28_000 } };
  expect((await till.post(`/v1/orders/${id}/close-and-pay`, aClose([latte], byCard))).status).toBe(200);
  const refund = { ...event(), amount: 28_000, reason: 'Basi' };
  expect((await shop.owner.post(`/v1/orders/${id}/refund`, refund)).status).toBe(200);

  const late = await till.outbox.post(`/v1/orders/${id}/close-and-pay`, aClose([latte], gross(28_000)));
  expect(late.body.overpaid_minor).toBe(28_000);
  const back = await shop.owner.post(`/v1/orders/${id}/return-overpaid`, event());
  expect(back.body).toEqual({ cash_hand_over_minor: 28_000 });
});

test('what an app has paid for is booked once, though two tills have written it down', async () => {
  const shop = await server.business({ outlet: { sales_platforms: ['gofood'] } });
  const till = await openTill(shop);
  const ordered = anOrder(shop.outlet.id, { lines: [latte], sales_platform: 'gofood' });
  const { order_id: id } = (await till.post('/v1/orders', ordered)).body;
  const byApp = { payment: { method: 'gofood', amount: 28_000 } };
  expect((await till.post(`/v1/orders/${id}/close-and-pay`, aClose([latte], byApp))).status).toBe(200);
  const again = aClose([latte], { ...gross(28_000), ...byApp });
  const sent = await till.outbox.post(`/v1/orders/${id}/close-and-pay`, again);
  expect(sent).toMatchObject({ status: 409, body: { error: 'order_already_closed' } });
  expect(await standOf(shop, till)).toEqual({ sold: 28_000, drawer: 0, owed: 0 });
});
