/*
 * Plays random stories of up to twelve steps on goods kept in batches, then compares the batches
 * with what came and what lies on the shelves. Deliveries, corrections, sales and transfers go
 * through the server's routes; returns call returnToStock on the database itself. `came` and
 * `sales` keep the story's own books, so that later steps can point at earlier ones. All runs
 * share one shop, each with goods of its own.
 */
import { randomUUID } from 'node:crypto';
import fc from 'fast-check';
import { afterAll, expect, test } from 'vitest';
import { orderItems, orders } from '../bills/rows.ts';
import { returnToStock } from '../bills/stock.ts';
import { outlets } from '../outlet/outlets.ts';
import { aLine, aSale, openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { stockBatches } from './batches.ts';
import { someGoods } from './goods.fixture.ts';
import { levelOf } from './ledger.ts';

const server = await startTestServer();
afterAll(() => server.close());

const code = fc.constantFrom('A', 'B', 'C');
const quantity = fc.integer({ min: 1, max: 9 });
/**
 * `which` is drawn blind: where it points at a delivery or sale that isn't there, the step does
 * nothing. `to` is an index into `places`, where 0 is the outlet that receives and sells.
 */
const step = fc.oneof(
  fc.record({ does: fc.constant('receives' as const), code, quantity }),
  fc.record({ does: fc.constant('corrects' as const), which: fc.nat({ max: 5 }), quantity }),
  fc.record({ does: fc.constant('sells' as const), quantity }),
  fc.record({ does: fc.constant('sends' as const), to: fc.constantFrom(1, 2), quantity }),
  fc.record({ does: fc.constant('takes back' as const), to: fc.nat({ max: 2 }), which: fc.nat({ max: 3 }) }),
);

test('each batch has as many left and sold as have come of it, at all outlets together, and each shelf holds its batches', async () => {
  const shop = await server.business({ outlet: { vertical: 'retail' } });
  const { db, owner } = shop;
  const till = await openTill(shop);
  const others = ['Kemang', 'Bekasi'].map((name) =>
    db.insert(outlets, { ...shop.outlet, id: randomUUID(), name }),
  );
  const places = [shop.outlet, ...others].map(({ id }) => id);

  await fc.assert(
    fc.asyncProperty(fc.array(step, { minLength: 2, maxLength: 12 }), async (steps) => {
      const goods = someGoods(shop, 0, { tracks_batches: true });
      const { id: item_variant_id, item } = goods;
      const came: { code: string; quantity: number; id: string; delivery: string }[] = [];
      const sales: { id: string; isBack: boolean }[] = [];
      const receive = async (batch_code: string, quantity: number) => {
        // One date for each code, as addToBatch only joins goods where both are the same. A
        // expires first, so sales empty it before B.
        const expiry_date = { A: '2099-01-01', B: '2099-02-01', C: '2099-03-01' }[batch_code];
        expect((await goods.receive({ quantity, batch_code, expiry_date })).status).toBeLessThan(300);
        const { body } = await owner.get(`/v1/inventory/deliveries?outlet_id=${shop.outlet.id}`);
        // `came` knows just the deliveries of this run, while the outlet is shared with earlier
        // ones: the first unknown has to be the newest.
        const [delivery] = body.deliveries.filter(
          ({ id }: { id: string }) => !came.some((each) => each.delivery === id),
        );
        came.push({ code: batch_code, quantity, id: delivery.lines[0].id, delivery: delivery.id });
      };
      // Twelve steps of 9 take at most 108 of these 270, so the first outlet can't run dry.
      for (const each of ['A', 'B', 'C']) await receive(each, 90);
      for (const each of steps) {
        if (each.does === 'receives') await receive(each.code, each.quantity);
        else if (each.does === 'corrects') {
          const delivery = came[each.which];
          if (!delivery) continue;
          // The first three are corrected to 91 up to 99, never below the 90 they came with.
          // Otherwise a batch could be cut by more than it has left, where changeBatch stops at
          // zero and the sums no longer agree.
          delivery.quantity = each.quantity + (each.which < 3 ? 90 : 0);
          const lines = [{ id: delivery.id, quantity: String(delivery.quantity) }];
          const body = { client_event_id: randomUUID(), lines };
          const path = `/v1/inventory/deliveries/${delivery.delivery}/correct`;
          expect((await owner.post(path, body)).status).toBe(200);
        } else if (each.does === 'sells') {
          const line = aLine({
            item_id: item.id,
            item_variant_id,
            is_open_item: false,
            quantity: each.quantity,
            unit_price_minor: 1000,
          });
          const { status, body } = await till.post(
            '/v1/sales',
            aSale(shop.outlet.id, { vertical: 'retail', lines: [line] }),
          );
          expect(status).toBe(200);
          sales.push({ id: body.order_id, isBack: false });
        } else if (each.does === 'sends') {
          const lines = [{ item_variant_id, quantity: String(each.quantity) }];
          const about = { source_outlet_id: shop.outlet.id, destination_outlet_id: places[each.to] };
          const body = { client_event_id: randomUUID(), ...about, lines };
          expect((await owner.post('/v1/stock-transfers', body)).status).toBe(204);
        } else {
          const sale = sales[each.which];
          if (!sale || sale.isBack) continue;
          sale.isBack = true;
          const order = db.get(orders, sale.id);
          const lines = db
            .list(orderItems, { order_id: sale.id })
            .map(({ id, quantity }) => ({ order_item_id: id, quantity: String(quantity) }));
          returnToStock(
            { db, publish: () => {} } as never,
            order,
            lines,
            new Date().toISOString(),
            places[each.to],
          );
        }
      }
      const batches = db.list(stockBatches, { item_variant_id });
      const sum = (of: typeof batches) =>
        of.reduce((sum, { quantity_remaining }) => sum + Number(quantity_remaining), 0);
      for (const outlet_id of places) {
        // An outlet that never got these goods may have no level, which counts as 0.
        const { quantity = 0 } = levelOf(db, { outlet_id, item_variant_id }) ?? {};
        expect(sum(batches.filter((batch) => batch.outlet_id === outlet_id))).toBe(Number(quantity));
      }
      for (const code of ['A', 'B', 'C']) {
        // With 90 of A, 4 more received, 9 sold and 5 sent away, 80 are left here, 5 there and 9
        // are sold: 94 again. No step counts or wastes, so quantity_missed and quantity_expired
        // stay out of it.
        const own = batches.filter(({ batch_code }) => batch_code === code);
        const sold = own.reduce((sum, { quantity_sold }) => sum + Number(quantity_sold), 0);
        const all = came
          .filter((each) => each.code === code)
          .reduce((sum, { quantity }) => sum + quantity, 0);
        expect([code, sum(own) + sold]).toEqual([code, all]);
      }
    }),
    { numRuns: Number(process.env.RUNS ?? 25), seed: Number(process.env.SEED ?? 7) },
  );
});
