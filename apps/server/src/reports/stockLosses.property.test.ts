import { randomUUID } from 'node:crypto';
import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import type { StockLoss, StockMovementRow } from '@meradin/wire/reports/stockMovement';
import fc from 'fast-check';
import { afterAll, expect, test } from 'vitest';
import { someGoods } from '../stock/goods.fixture.ts';
import { startTestServer } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

const quantity = fc.integer({ min: 1, max: 4 });
const note = fc.option(fc.constantFrom('Digigit tikus', 'Jatuh'), { nil: undefined });
const step = fc.oneof(
  fc.record({ does: fc.constant('throws away' as const), quantity, note }),
  fc.record({ does: fc.constant('throws a batch away' as const), quantity, note }),
  fc.record({ does: fc.constant('undoes' as const) }),
  fc.record({ does: fc.constant('counts' as const), counted: fc.integer({ min: 60, max: 90 }) }),
  fc.record({ does: fc.constant('counts all' as const), counted: fc.integer({ min: 60, max: 90 }) }),
  fc.record({ does: fc.constant('sells' as const), quantity }),
);

test('whatever a cashier takes off the shelf with a manager’s PIN tells the owner who, who agreed and what was noted', async () => {
  const shop = await server.business({ outlet: { vertical: 'retail' } });
  const eko = await shop.staff('cashier', { display_name: 'Eko' });
  const maya = await shop.staff('manager', { display_name: 'Maya' });
  const { id: outlet_id } = shop.outlet;
  const ask = { capability: 'inventory.adjust', outlet_id, pin: '1234', user_id: maya.user.id };
  const { token } = (await eko.post('/v1/auth/manager-override', ask)).body;
  const send = async (path: string, body: object) => {
    const headers = { 'X-Manager-Override': `Bearer ${token}` };
    const answer = await eko.post(path, { client_event_id: randomUUID(), ...body }, headers);
    expect(answer.status, JSON.stringify(answer.body)).toBeLessThan(300);
    return answer.body;
  };
  const today = businessToday(Date.now(), outletClock(shop.outlet));
  const days = `from=${today}&to=${today}`;

  await fc.assert(
    fc.asyncProperty(fc.array(step, { minLength: 1, maxLength: 6 }), async (steps) => {
      const goods = someGoods(shop, 100);
      const about = { outlet_id, item_variant_id: goods.id };
      const thrown: { id: string; note: string | undefined }[] = [];
      for (const each of steps) {
        if (each.does === 'throws away') {
          const waste = { ...about, movement_type: 'waste', reason: 'rusak', note: each.note };
          const { waste_id: id } = await send('/v1/inventory/movements', {
            ...waste,
            quantity: String(-each.quantity),
          });
          thrown.push({ id, note: each.note });
        } else if (each.does === 'throws a batch away') {
          const body = { ...about, quantity: String(each.quantity), note: each.note };
          const { waste_id: id } = await send('/v1/inventory/batches/write-off', body);
          thrown.push({ id, note: each.note });
        } else if (each.does === 'undoes') {
          const last = thrown.pop();
          if (last) await send(`/v1/inventory/waste/${last.id}/undo`, {});
        } else if (each.does === 'counts') {
          const count = { ...about, movement_type: 'count_correction', count_to: String(each.counted) };
          await send('/v1/inventory/movements', count);
        } else if (each.does === 'counts all') {
          const { id } = await send('/v1/stock-counts', { outlet_id, scope: 'all' });
          const entry = { id: randomUUID(), item_variant_id: goods.id, kind: 'set', ago_ms: 0 };
          const entries = [{ ...entry, quantity: String(each.counted) }];
          await send(`/v1/stock-counts/${id}/entries`, { client_id: 'till', entries });
          await send(`/v1/stock-counts/${id}/finish`, { entries: 1 });
        } else goods.sell(each.quantity);
      }

      const report = (await shop.owner.get(`/v1/reports/stock-movement?${days}`)).body;
      const { moves } = report.rows.find(
        ({ item_variant_id }: StockMovementRow) => item_variant_id === goods.id,
      );
      const path = `/v1/reports/stock-losses?${days}&item_variant_id=${goods.id}`;
      const losses: StockLoss[] = (await shop.owner.get(path)).body.losses;
      for (const kind of ['waste', 'adjustment'] as const) {
        const own = losses.filter((loss) => loss.kind === kind);
        expect(own.reduce((sum, { qty }) => sum + Number(qty), 0)).toBe(Number(moves[kind]?.qty ?? 0));
      }
      for (const loss of losses) expect(loss).toMatchObject({ by: 'Eko', approved_by: 'Maya' });
      const notes = losses.filter(({ kind }) => kind === 'waste').map((loss) => loss.note);
      expect(notes.sort()).toEqual(thrown.map((each) => each.note).sort());
    }),
    { numRuns: 25 },
  );
});
