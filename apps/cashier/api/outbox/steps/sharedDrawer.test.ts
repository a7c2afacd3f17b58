import { randomUUID } from 'node:crypto';
import { addAmounts } from '@meradin/domain/money/amounts';
import { addDays, businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { type OrderRow, orders, refunds } from '../../../../server/src/bills/rows';
import { outlets } from '../../../../server/src/outlet/outlets';
import { closeDrawerWith } from '../../../../server/src/shift/cashDrawers';
import { shiftSums } from '../../../../server/src/shift/shiftFigures';
import { shiftDevices, shifts } from '../../../../server/src/shift/shiftRows';
import { aLine, aSale } from '../../../../server/src/testing/bills';
import { startTillServer } from '../../../testing/startTillServer';
import { anOpenShift } from '../bodies.fixture';
import { openShop } from '../shop.fixture';

const server = await startTillServer();

/** With it, each run plays other days. */
const RUNS = process.env.LATE_RUNS;

const aMoment = () => new Promise((done) => setTimeout(done, 2));

/** Of the till that has a connection, and of the one that has none. */
const DEEDS = [
  'sells',
  'gives money back',
  'buys sugar',
  'counts and closes',
  'hands over',
  'goes home',
  'opens',
  'opens away, unheard',
  'sells away',
  'buys ice away',
  'counts away',
  'comes back',
] as const;

test('one drawer, two tills, one of them away: it should hold what lies in it, and books and reports agree', async () => {
  await fc.assert(
    fc.asyncProperty(fc.array(fc.constantFrom(...DEEDS), { maxLength: 8 }), async (deeds) => {
      const shop = await openShop(server);
      const { db, outletId: outlet_id, deviceId, cashierId } = shop;
      for (const { id } of db.list(shifts)) db.remove(shifts, id);
      const owner = await shop.staff('owner');
      const here = shop.device().deviceId;
      const till = await shop.startTill();
      let lies = 100_000;
      let sold = 0;
      let wasCountedTwice = false;
      let wasLeftUncounted = false;

      const post = async (path: string, body: object) => {
        const answer = await owner.post(`/v1/${path}`, { client_event_id: randomUUID(), ...body });
        expect(answer.status, `${path} ${JSON.stringify(answer.body)}`).toBeLessThan(300);
      };
      const running = () => db.first(shifts, { closed_at: null });
      const open = () =>
        post('shifts', { outlet_id, device_id: here, cashier_user_id: owner.user.id, opening_float: lies });
      const later = (kind: string, fields: object) => {
        const at = new Date().toISOString();
        const entry = { clientEventId: randomUUID(), enqueuedAt: at, clientCreatedAt: at };
        return till.enqueue({ kind, ...entry, authoredOffline: true, ...fields } as never);
      };
      let away = 0;
      let joined: string | null = null;
      /** It has counted the drawer for itself, and can't know that others did. */
      let isAlone = false;
      const join = async (how: object = { shares_drawer: true }) => {
        if (joined) return joined;
        away += 1;
        joined = `shift-local-${away}`;
        isAlone = 'opening_float' in how;
        const of = { outlet_id, device_id: deviceId, cashier_user_id: cashierId };
        await later('openShift', { localShiftId: joined, body: anOpenShift({ ...of, ...how }) });
        await aMoment();
        return joined;
      };
      const sayItIsOneDrawer = async () => {
        const shift = running();
        if (shift) await post(`shifts/${shift.id}/same-drawer`, { device_id: deviceId });
      };

      await open();
      const act: Record<(typeof DEEDS)[number], () => Promise<unknown>> = {
        async sells() {
          if (!running()) return;
          lies += 7_000;
          sold += 7_000;
          const lines = [aLine({ unit_price_minor: 7_000 })];
          await post('sales', aSale(outlet_id, { lines, device_id: here }));
        },
        async 'gives money back'() {
          const isWhole = ({ id }: OrderRow) => !db.first(refunds, { order_id: id });
          const sale = db.list(orders, { status: 'closed' }).find(isWhole);
          if (!running() || !sale) return;
          lies -= 3_000;
          sold -= 3_000;
          await post(`orders/${sale.id}/refund`, { reason: '', amount: 3_000, device_id: here });
        },
        async 'buys sugar'() {
          if (!running()) return;
          lies -= 2_000;
          const sugar = { category: 'bahan', amount_minor: 2_000, note: 'Gula', payment_source: 'drawer' };
          await post('expenses', { outlet_id, actor_user_id: owner.user.id, ...sugar });
        },
        async 'counts and closes'() {
          const shift = running();
          if (!shift) return;
          await post(`shifts/${shift.id}/close`, { counted_cash: lies, closed_by_user_id: owner.user.id });
        },
        async 'hands over'() {
          const shift = running();
          if (!shift) return;
          await post(`shifts/${shift.id}/handover`, {
            counted_cash: lies,
            closed_by_user_id: owner.user.id,
            next_opening_float: lies,
            next_cashier_user_id: owner.user.id,
            next_device_id: here,
          });
        },
        // Nobody has counted, so the server ends the shift.
        async 'goes home'() {
          const shift = running();
          // With a shift of its own on the way, nobody could say any more that both are of one drawer.
          if (!shift || (joined && isAlone) || wasLeftUncounted) return;
          wasLeftUncounted = true;
          const closed_at = new Date().toISOString();
          const sums = shiftSums(db, shift, closed_at);
          db.update(shifts, shift.id, { ...sums, closed_at, cash_count_skipped: true });
          closeDrawerWith(db, outlet_id, null, closed_at);
        },
        opens: async () => running() ?? open(),
        'opens away, unheard': () => join({ opening_float: lies }),
        async 'sells away'() {
          await join();
          lies += 10_000;
          sold += 10_000;
          const { body } = shop.aSale({ client_created_at: new Date().toISOString() });
          await later('sale', { body });
        },
        async 'buys ice away'() {
          const shiftId = await join();
          lies -= 5_000;
          const ice = { movementType: 'pay_out', amountMinor: 5_000, reason: 'Es', actorUserId: cashierId };
          await later('tillMovement', { shiftId, ...ice, deviceId });
        },
        async 'counts away'() {
          const shiftId = await join();
          // Two counts of two shifts: whose is the money between them, nobody can say before the next one.
          wasCountedTwice ||= isAlone;
          await later('closeShift', { shiftId, countedCash: lies, closedByUserId: cashierId });
          joined = null;
        },
        async 'comes back'() {
          await till.drain({ sendWhileOffline: true });
          const at = db.first(shiftDevices, { device_id: deviceId });
          if (joined && at)
            joined = db.list(shiftDevices, { device_id: deviceId }, { order: '-joined_at' })[0]!.shift_id;
          if (joined && db.find(shifts, joined)?.closed_at) joined = null;
          await sayItIsOneDrawer();
        },
      };
      for (const deed of deeds) {
        await act[deed]();
        await aMoment();
      }
      await till.drain({ sendWhileOffline: true });
      if (!running()) await open();
      await till.drain({ sendWhileOffline: true });
      await sayItIsOneDrawer();
      expect(till.loadLists()).toEqual({ queue: [], quarantine: [] });
      if (wasCountedTwice) {
        await act['counts and closes']();
        await open();
      }
      // As the server does every minute.
      for (const shift of db.list(shifts, { has_grown: true }))
        db.update(shifts, shift.id, { ...shiftSums(db, shift), has_grown: false });
      const today = businessToday(Date.now(), outletClock(db.get(outlets, outlet_id)));
      const books = (await owner.get(`/v1/accounting/trial-balance?as_of=${today}`)).body;
      const drawer = books.accounts.find(({ code }: { code: string }) => code === '11001');
      // It may be midnight.
      const days = `from=${addDays(today, -1)}&to=${today}&outlet_id=${outlet_id}`;
      const report: { by_day: { net: number }[] } = (await owner.get(`/v1/reports/sales?${days}`)).body;
      expect({
        drawer: shiftSums(db, running()!).expected_cash,
        inBooks: drawer.debit - drawer.credit,
        soldInShifts: addAmounts(db.list(shifts).map((shift) => shiftSums(db, shift).figures.net_sales)),
        soldInDays: addAmounts(report.by_day.map(({ net }) => net)),
      }).toEqual({ drawer: lies, inBooks: lies, soldInShifts: sold, soldInDays: sold });
    }),
    {
      ...(RUNS ? { numRuns: Number(RUNS) } : { seed: 89, numRuns: 12 }),
      examples: [
        [['opens away, unheard', 'sells', 'sells away', 'counts and closes', 'comes back']],
        [['counts away', 'sells', 'sells away']],
        [['counts away', 'comes back', 'counts away', 'sells away', 'opens', 'counts and closes']],
        [['counts away', 'opens away, unheard', 'sells', 'counts and closes']],
        [['counts and closes', 'sells away', 'opens', 'sells away', 'counts away']],
        [['sells away', 'goes home', 'opens', 'buys ice away']],
        [['sells away', 'goes home', 'comes back', 'buys ice away']],
      ],
    },
  );
});

test.each(['before', 'after'])(
  'two tills that have counted one drawer, the late one %s, count it once',
  async (order) => {
    const shop = await openShop(server);
    const { db, outletId: outlet_id, deviceId: device_id, cashierId } = shop;
    for (const { id } of db.list(shifts)) db.remove(shifts, id);
    const owner = await shop.staff('owner');
    const till = await shop.startTill();
    const post = (path: string, body: object) =>
      owner.post(`/v1/${path}`, { client_event_id: randomUUID(), ...body });
    let lies = 100_000;
    const here = { outlet_id, device_id: shop.device().deviceId, cashier_user_id: owner.user.id };
    const open = async () => {
      await post('shifts', { ...here, opening_float: lies });
      await aMoment();
    };
    if (order === 'after') await open();
    const at = new Date().toISOString();
    const body = anOpenShift({ outlet_id, device_id, cashier_user_id: cashierId, opening_float: lies });
    const written = { clientEventId: randomUUID(), enqueuedAt: at, clientCreatedAt: at };
    await till.enqueue({ kind: 'openShift', ...written, localShiftId: 'shift-local-1', body });
    await aMoment();
    await till.enqueue(shop.aSale({ client_created_at: new Date().toISOString() }));
    lies += 10_000;
    await aMoment();
    if (order === 'before') await open();
    await till.drain();
    const shift = db.first(shifts, { closed_at: null })!;
    const expected = () => shiftSums(db, db.get(shifts, shift.id)).expected_cash;
    const twice = expected();
    expect(twice).toBeGreaterThan(lies);
    await post(`shifts/${shift.id}/same-drawer`, { device_id });
    expect(expected()).toBe(lies);
    await post(`shifts/${shift.id}/same-drawer`, { device_id, is_own: true });
    expect(expected()).toBe(twice);
  },
);
