import { randomUUID } from 'node:crypto';
import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { afterAll, expect, test } from 'vitest';
import { aClose, aLine, anOrder, openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

const event = () => ({ client_event_id: randomUUID() });
const cake = aLine({ open_name: 'Kue', unit_price_minor: 20_000 });
const latte = aLine();
const gross = (lines_gross_minor: number) => ({ lines_gross_minor, queued: true });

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

    const today = businessToday(Date.now(), outletClock({}));
    const read = async (path: string) => (await shop.owner.get(path)).body;
    const stand = async () => {
      const { summary } = await read(`/v1/reports/sales?from=${today}&to=${today}`);
      const sheet = await read(`/v1/accounting/balance-sheet?as_of=${today}`);
      const { expected_cash } = await read(`/v1/shifts/${till.shiftId}/x-report`);
      const owed = sheet.liabilities.reduce((sum: number, { amount }: { amount: number }) => sum + amount, 0);
      expect(sheet.assets_total).toBe(owed + sheet.equity_total);
      return { sold: summary.gross_sales_minor, drawer: expected_cash, owed };
    };
    const sold = what === 'a part of the same bill' ? 28_000 : 48_000;
    expect(await stand()).toEqual({ sold, drawer: sold + twice, owed: twice });

    const giveBack = () => shop.owner.post(`/v1/orders/${id}/return-overpaid`, event());
    expect(await giveBack()).toMatchObject({ status: 200, body: { cash_hand_over_minor: twice } });
    expect((await giveBack()).body.error).toBe('overpaid_already_returned');
    expect(await stand()).toEqual({ sold, drawer: sold, owed: 0 });
  },
);
