import { randomUUID } from 'node:crypto';
import { addAmounts } from '@meradin/domain/money/amounts';
import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import fc from 'fast-check';
import { afterAll, afterEach, expect, test, vi } from 'vitest';
import { devices } from '../core/identity.ts';
import { aCustomer } from '../membership/gym.fixture.ts';
import { outlets } from '../outlet/outlets.ts';
import { aLine, aSale } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());
afterEach(() => {
  vi.useRealTimers();
});

const noon = new Date(Date.now() - 9 * 86_400_000).setUTCHours(5, 0, 0, 0);
const today = businessToday(noon, outletClock({}));

const steps = fc.array(
  fc.record({
    does: fc.constantFrom(
      ...([
        'sells',
        'sells',
        'gives a part back',
        'takes back',
        'fills a card',
        'empties it',
        'counts',
      ] as const),
    ),
    /** Of two outlets. */
    at: fc.nat(1),
    which: fc.nat(9),
  }),
  { maxLength: 14 },
);

test('whichever outlet gives money back: each one’s shifts make its sales, and each drawer what moved in it', async () => {
  await fc.assert(
    fc.asyncProperty(steps, async (all) => {
      vi.useFakeTimers({ toFake: ['Date'], now: noon });
      const shop = await server.business();
      const { db, owner } = shop;
      const { id: _id, ...same } = shop.outlet;
      const places = [shop.outlet, db.insert(outlets, { ...same, name: 'Bekasi' })].map(
        ({ id: outlet_id }) => {
          const till = { outlet_id, device_kind: 'cashier', paired_at: new Date().toISOString() } as const;
          const { id: device_id } = db.insert(devices, { ...till, last_processed_seq: 0 });
          return { outlet_id, device_id, drawer: 500_000, shifts: [] as string[] };
        },
      );
      const event = () => ({ client_event_id: randomUUID() });
      const open = async ({
        outlet_id,
        device_id,
        drawer: opening_float,
        shifts,
      }: (typeof places)[number]) => {
        vi.setSystemTime(Date.now() + 60_000);
        const begun = { ...event(), outlet_id, device_id, cashier_user_id: owner.user.id, opening_float };
        shifts.push((await owner.post('/v1/shifts', begun)).body.id);
      };
      for (const place of places) await open(place);
      const sales: { id: string; left: number }[] = [];
      const card = `/v1/customers/${aCustomer(db)}/stored-value`;
      const filled: string[] = [];
      for (const { does, at, which } of all) {
        vi.setSystemTime(Date.now() + 60_000);
        const place = places[at]!;
        const { outlet_id, device_id, shifts } = place;
        const sale = sales[which % (sales.length || 1)];
        if (does === 'sells') {
          const sold = aSale(outlet_id, { lines: [aLine({ unit_price_minor: 28_000 })] });
          sales.push({
            id: (await owner.post('/v1/sales', { ...sold, device_id })).body.order_id,
            left: 28_000,
          });
          place.drawer += 28_000;
        } else if (does === 'fills a card') {
          const payment = { method: 'cash', amount: 50_000 };
          filled.push((await owner.post(`${card}/topup`, { ...event(), outlet_id, payment })).body.tx_id);
          place.drawer += 50_000;
        } else if (does === 'empties it') {
          // Only what was paid in last can be taken back.
          const tx_id = filled.splice(0).at(-1);
          if (!tx_id) continue;
          const back = { ...event(), outlet_id, tx_id, reason: 'Salah' };
          expect((await owner.post(`${card}/void`, back)).status).toBe(200);
          place.drawer -= 50_000;
        } else if (does === 'counts') {
          const count = { ...event(), counted_cash: place.drawer, closed_by_user_id: owner.user.id };
          expect((await owner.post(`/v1/shifts/${shifts.at(-1)}/close`, count)).body.variance).toBe(0);
          await open(place);
        } else if (sale && sale.left > 0) {
          const isPart = does === 'gives a part back';
          const amount = isPart ? Math.min(8_000, sale.left) : sale.left;
          const back = { ...event(), reason: '', device_id, ...(isPart && { amount }) };
          const answer = await owner.post(`/v1/orders/${sale.id}/${isPart ? 'refund' : 'void'}`, back);
          expect(answer.status).toBe(200);
          sale.left -= amount;
          place.drawer -= amount;
        }
      }
      for (const { outlet_id, shifts, drawer } of places) {
        const reports = await Promise.all(
          shifts.map(async (id, index) => {
            const kind = index < shifts.length - 1 ? 'z' : 'x';
            return (await owner.get(`/v1/shifts/${id}/${kind}-report`)).body;
          }),
        );
        const sold = (await owner.get(`/v1/reports/sales?from=${today}&to=${today}&outlet_id=${outlet_id}`))
          .body;
        expect(addAmounts(reports.map((report) => report.net_sales))).toBe(
          addAmounts(sold.by_day.map((day: { net: number }) => day.net)),
        );
        expect(addAmounts(reports.map((report) => report.net_sales_pretax))).toBe(
          sold.summary.net_sales_minor,
        );
        expect(reports.at(-1).expected_cash).toBe(drawer);
        for (const { net_sales, payment_breakdown, saldo, beside_sales = {} } of reports) {
          const { ahead = 0, used = 0, for_others = 0, by_others = 0 } = beside_sales;
          const onCards = (saldo?.topups_by_method.cash ?? 0) - (saldo?.voided ?? 0);
          const sold = net_sales + ahead - used - for_others + by_others;
          expect(sold + onCards).toBe(payment_breakdown.cash ?? 0);
        }
      }
    }),
    { numRuns: 12 },
  );
});
