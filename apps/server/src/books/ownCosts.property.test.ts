import { randomUUID } from 'node:crypto';
import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import fc from 'fast-check';
import { afterAll, afterEach, beforeEach, expect, test, vi } from 'vitest';
import { addItem, itemVariants } from '../catalog/itemRows.ts';
import { devices } from '../core/identity.ts';
import { outlets } from '../outlet/outlets.ts';
import { expenseCategories } from '../shift/expenseCategories.ts';
import { bookMove, levelOf } from '../stock/ledger.ts';
import { suppliers } from '../stock/suppliers.ts';
import { startTestServer } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());
const noon = new Date(Date.now() - 9 * 86_400_000).setUTCHours(5, 0, 0, 0);
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: noon }));
afterEach(() => vi.useRealTimers());

const bahan = expenseCategories.find(({ key }) => key === 'bahan')!.id;
/** Of one. What is shopped comes to whole thousands, so no two sums are the same by chance. */
const COST = 1_003;

async function aChain() {
  const shop = await server.business();
  const { outlet, db } = shop;
  const { id: _id, ...about } = outlet;
  const later = ['Bekasi', 'Denpasar'].map((name) => db.insert(outlets, { ...about, name } as never).id);
  const places = [outlet.id, ...later];
  const supplier_id = db.insert(suppliers, { name: 'Kopi Jaya' }).id;
  const names = { name_localized: { 'id-ID': 'Kopi' }, kind: 'good', unit_price_minor: 0 };
  const item_id = addItem(db, { ...names, is_inventory_tracked: true, is_sellable: true }).id;
  const item_variant_id = db.insert(itemVariants, { item_id, unit_price_minor: 0 } as never).id;
  let boss = await shop.staff('owner', { outlet_ids: places });
  const send = async (path: string, body: object) => {
    vi.setSystemTime(Date.now() + 60_000);
    const answer = await boss.post(path, { client_event_id: randomUUID(), ...body });
    expect([path, answer.status < 300, answer.body]).toEqual([path, true, answer.body]);
    return answer.body;
  };
  const shifts: string[] = [];
  for (const outlet_id of places) {
    const device_id = db.update(devices, shop.device().deviceId, { outlet_id }).id;
    const drawer = { outlet_id, device_id, cashier_user_id: boss.user.id, opening_float: 0 };
    shifts.push((await send('/v1/shifts', drawer)).id);
  }
  return {
    shops: (at: number, amount: number) =>
      send(`/v1/shifts/${shifts[at]}/till-movements`, {
        type: 'pay_out',
        amount,
        reason: 'Sayur',
        actor_user_id: boss.user.id,
        purpose: { kind: 'expense', category_id: bahan },
      }),
    receives: (
      at: number,
      quantity: number,
      unit_cost_minor: number,
      from?: 'drawer' | 'bank' | 'later' | 'other' | number,
    ) =>
      send('/v1/inventory/receive', {
        outlet_id: places[at],
        supplier_id,
        lines: [{ item_variant_id, quantity, unit_cost_minor }],
        ...(typeof from === 'number'
          ? { paid_by: places[from] }
          : from === 'other'
            ? { paid_by: from }
            : from && { payment: { from, total_minor: quantity * unit_cost_minor } }),
      }),
    owes: (at: number, total_minor: number) =>
      send('/v1/purchasing/invoices', {
        outlet_id: places[at],
        supplier_id,
        total_minor,
        due_date: '2027-01-31',
      }),
    has: (at: number) => Number(levelOf(db, { outlet_id: places[at]!, item_variant_id })?.quantity ?? 0),
    sends: (from: number, to: number, quantity: number) =>
      send('/v1/stock-transfers', {
        source_outlet_id: places[from],
        destination_outlet_id: places[to],
        lines: [{ item_variant_id, quantity: String(quantity) }],
      }),
    sells: (at: number, quantity: number) =>
      bookMove(db, {
        outlet_id: places[at]!,
        item_variant_id,
        quantity: -quantity,
        kind: 'sold',
        at: new Date().toISOString(),
      }),
    async sleeps() {
      vi.setSystemTime(Date.now() + 86_400_000);
      boss = await shop.staff('owner', { outlet_ids: places });
    },
    async profits(): Promise<number[]> {
      const today = businessToday(Date.now(), outletClock({}));
      const days = `from=${businessToday(noon, outletClock({}))}&to=${today}`;
      const answers = places.map((id) => boss.get(`/v1/accounting/pl?${days}&outlet_id=${id}`));
      const all = [...answers, boss.get(`/v1/accounting/pl?${days}`)];
      const [whole, ...each] = (await Promise.all(all)).map(({ body }) => body.net_income).reverse();
      expect(whole).toBe(each.reduce((sum, profit) => sum + profit, 0));
      return each.reverse();
    },
  };
}

const at = fc.nat({ max: 2 });
const step = fc.record({
  does: fc.constantFrom(
    ...(['shops', 'shops', 'owes', 'receives for cash', 'receives by transfer'] as const),
    'receives on credit',
    ...(['receives what another has paid', 'receives what the owner has paid'] as const),
    ...(['receives and says no more', 'sends', 'sends', 'sells', 'sleeps'] as const),
  ),
  at,
  to: at,
  much: fc.integer({ min: 1, max: 9 }),
});

test('what one outlet spends lowers the profit of that outlet, and of no other, whatever the others do', async () => {
  await fc.assert(
    fc.asyncProperty(fc.array(step, { minLength: 2, maxLength: 14 }), async (steps) => {
      vi.setSystemTime(noon);
      const chain = await aChain();
      const spent = [0, 0, 0];
      const unpaid = [0, 0, 0];
      const sold = [0, 0, 0];
      for (const { does, at, to, much } of steps) {
        if (does === 'shops') {
          await chain.shops(at, much * 1_000);
          spent[at]! += much * 1_000;
        } else if (does === 'owes') {
          await chain.owes(at, much * 1_000);
          spent[at]! += much * 1_000;
        } else if (does === 'receives for cash') {
          await chain.receives(at, much, COST, 'drawer');
        } else if (does === 'receives by transfer') {
          await chain.receives(at, much, COST, 'bank');
        } else if (does === 'receives on credit') {
          await chain.receives(at, much, COST, 'later');
        } else if (does === 'receives what the owner has paid') {
          await chain.receives(at, much, COST, 'other');
        } else if (does === 'receives what another has paid') {
          await chain.receives(at, much, COST, to);
          unpaid[to]! += much * COST;
        } else if (does === 'receives and says no more') {
          await chain.receives(at, much, COST);
          unpaid[at]! += much * COST;
        } else if (does === 'sends' && at !== to && chain.has(at) >= much) {
          await chain.sends(at, to, much);
        } else if (does === 'sells' && chain.has(at) >= much) {
          chain.sells(at, much);
          sold[at]! += much * COST;
        } else if (does === 'sleeps') await chain.sleeps();
      }
      // Its own goods may be what the money was for.
      const expected = spent.map((money, at) => 0 - Math.max(0, money - unpaid[at]!) - sold[at]!);
      expect(await chain.profits()).toEqual(expected);
    }),
    { numRuns: Number(process.env.RUNS ?? 15), seed: Number(process.env.SEED ?? 12) },
  );
});

test('what is paid at one outlet for goods that come to another is no cost of either, and stays so', async () => {
  const chain = await aChain();
  await chain.shops(0, 70_000);
  await chain.shops(0, 1_000_000);
  await chain.receives(1, 100, 10_000);
  expect(await chain.profits()).toEqual([-70_000, 0, 0]);
  await chain.sleeps();
  await chain.shops(2, 200_000);
  await chain.receives(1, 1, 300_000);
  expect(await chain.profits()).toEqual([-70_000, 0, -200_000]);
});

test('what an outlet has paid for itself is nobody else’s purchase, however alike the sums are', async () => {
  const chain = await aChain();
  await chain.receives(1, 100, 10_000, 1);
  await chain.shops(0, 1_000_000);
  expect(await chain.profits()).toEqual([-1_000_000, 0, 0]);
  await chain.sleeps();
  await chain.shops(1, 1_000_000);
  expect(await chain.profits()).toEqual([-1_000_000, 0, 0]);
});

test('whoever pays for all outlets at once, perhaps on another day, has bought their goods once', async () => {
  const chain = await aChain();
  await chain.receives(1, 100, 10_000, 0);
  await chain.sleeps();
  // With the parking, and with vegetables that are used up.
  await chain.shops(0, 1_005_000);
  await chain.shops(0, 100_000);
  await chain.receives(2, 10, 10_000, 'other');
  expect(await chain.profits()).toEqual([-105_000, 0, 0]);
  chain.sells(1, 100);
  expect(await chain.profits()).toEqual([-105_000, -1_000_000, 0]);
});
