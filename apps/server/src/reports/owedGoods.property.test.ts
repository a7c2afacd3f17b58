/*
 * Plays random histories of one order against a test server and checks after each step that all
 * the reports asked agree on what is still owed for it. A run opens a shop with a second outlet,
 * may take money ahead, has the goods fetched, then goes through up to six payments, returns or
 * changes of day. The local function `agrees` reads the reports anew and compares them with the
 * balance on the board and the cash in the drawers. Each run ends by paying the rest or voiding
 * the sale, after which nothing may be owed or held ahead.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import { addDays, businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import type { TitipanRow } from '@meradin/wire/titipan/titipanRow';
import fc from 'fast-check';
import { afterAll, afterEach, expect, test, vi } from 'vitest';
import { devices } from '../core/identity.ts';
import { outlets } from '../outlet/outlets.ts';
import { cash, DAY_MS, event, openShop } from '../preorder/shop.fixture.ts';
import { aLine } from '../testing/bills.ts';
import type { Client } from '../testing/client.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { cover, openLaundry } from '../titipan/laundry.fixture.ts';

const server = await startTestServer();
afterAll(() => server.close());
afterEach(() => {
  vi.useRealTimers();
});

/** The last day of the year, at noon. */
const noon = Date.parse('2026-12-31T05:00:00.000Z');
/**
 * The business day of `noon`, and the start of each report over the whole run, so the two must
 * change together.
 */
const first = '2026-12-31';
/**
 * Both drawers have to begin with this float, as `agrees` takes it off twice to find the cash that
 * came in.
 */
const FLOAT = 300_000;

/**
 * Bringing one back is listed twice among the eight, so it is drawn about twice as often as any
 * other step.
 */
const DOES = [
  ...(['fetches', 'pays the rest', 'pays once more', 'brings one back'] as const),
  ...(['brings one back', 'gets an amount back', 'gets back what was too much', 'sleeps'] as const),
];
type Does = (typeof DOES)[number];
/**
 * For examples written by hand: `much` of 0 picks the first line when something is brought back.
 */
const step = (does: Does) => ({ does, much: 0, elsewhere: false });
const steps = fc.array(
  fc.record({
    does: fc.constantFrom(...DOES),
    /** In thousands. */
    much: fc.integer({ min: 0, max: 90 }),
    elsewhere: fc.boolean(),
  }),
  { maxLength: 6 },
);

test('whatever becomes of fetched goods and their money, all reports call the same sum owed, and nothing at the end', async () => {
  // The seed is fixed unless the environment sets another, so a failure can be repeated. The
  // history given under `examples` is played before the drawn ones.
  await fc.assert(
    fc.asyncProperty(
      fc.constantFrom('preorder' as const, 'dropoff' as const),
      fc.constantFrom(0, 20_000, 75_000),
      fc.constantFrom(0, 30_000, 75_000),
      steps,
      fc.constantFrom('pays', 'is taken back'),
      async (kind, ahead, brought, days, end) => {
        // Set anew in each run, before the shop opens, because the run before may have moved the
        // clock by days. The first night then crosses into a new year.
        vi.useFakeTimers({ toFake: ['Date'], now: noon });
        const shop = kind === 'dropoff' ? await openLaundry(server) : await openShop(server);
        const { db, outlet, till } = shop;
        const { id: _id, ...about } = outlet;
        const kemang = db.insert(outlets, { ...about, name: 'Kemang' } as never);
        const { deviceId } = shop.device();
        // The device moves to the second outlet, so a refund made with it is paid from a drawer
        // other than the one that took the money.
        db.update(devices, deviceId, { outlet_id: kemang.id });
        const signsIn = () => shop.staff('owner', { outlet_ids: [outlet.id, kemang.id] });
        // Replaced after each night. The helpers read the variable when they are called, and so
        // does the default of `by`, so they act as whoever is signed in now.
        let boss = await signsIn();
        // Uses the `id` of the order that is made further down, so neither this nor `pays` may be
        // called before then.
        const fetches = (body: object) => shop.act(id, 'collect', { ...body, queued: true }, boss.outbox);
        const pays = (amount: number, by: Client = boss) =>
          by.post(`/v1/orders/${id}/partial-pay`, { ...event(), method: 'cash', amount });
        // The shifts of the first outlet in order; only the last is open. The second outlet keeps
        // one shift for the whole run.
        const shifts = [till.shiftId];
        let paidAhead = 0;
        /** The drawer is counted, and the next day begins with what lay there. */
        const sleeps = async () => {
          // Counting just what is expected and opening the next shift with it carries all earlier
          // cash along, so the open drawer alone tells what came since the first day.
          const { expected_cash } = (await boss.get(`/v1/shifts/${shifts.at(-1)}/x-report`)).body;
          const counted = { ...event(), counted_cash: expected_cash, closed_by_user_id: boss.user.id };
          expect((await boss.post(`/v1/shifts/${shifts.at(-1)}/close`, counted)).status).toBe(200);
          vi.setSystemTime(Date.now() + DAY_MS);
          boss = await signsIn();
          const about = { outlet_id: outlet.id, device_id: till.deviceId, cashier_user_id: boss.user.id };
          const next = await boss.post('/v1/shifts', { ...event(), ...about, opening_float: expected_cash });
          shifts.push(next.body.id);
        };
        await boss.post('/v1/shifts', {
          ...event(),
          outlet_id: kemang.id,
          device_id: deviceId,
          cashier_user_id: boss.user.id,
          opening_float: FLOAT,
        });
        db.update(outlets, outlet.id, { rounding_strategy: 'nearest_500' });
        // A price that is no multiple of 500: 40.300 would be 40.500 in cash, so rounding takes
        // part in the returns.
        const lines = [aLine({ unit_price_minor: 40_300 }), cover];
        const { order_id: id } = 'takeIn' in shop ? await shop.takeIn() : await shop.order({}, { lines });
        // Tells whether a request was accepted. A refusal passes only if its error is among those
        // named, and comparing the body with itself puts it into the message when the check fails.
        const answered = (answer: { status: number; body: { error?: string } }, ...expected: string[]) => {
          const isFine = answer.status < 300 || expected.includes(answer.body.error ?? '');
          expect([isFine, answer.body]).toEqual([true, answer.body]);
          return answer.status < 300;
        };
        const board = async (): Promise<TitipanRow> =>
          (await boss.get(`/v1/titipan?outlet_id=${outlet.id}&board=${kind}`)).body.titipan.find(
            (row: TitipanRow) => row.order_id === id,
          );
        const sale = async () =>
          (await boss.get(`/v1/orders/recent?outlet_id=${outlet.id}`)).body.orders.find(
            (order: { id: string }) => order.id === id,
          );
        const isOpen = async () => ['open', 'partial_paid'].includes((await sale()).status);
        // Asked for without looking first whether too much was paid, so the refusal that names it
        // as already returned is fine.
        const getsSurplus = async () => {
          const manager = await shop.staff('manager');
          const asked = { user_id: manager.user.id, outlet_id: outlet.id, pin: '1234' };
          const { token } = (await boss.post('/v1/auth/manager-override', asked)).body;
          const given = await boss.post(
            `/v1/titipan/${id}/overpaid-return`,
            { ...event(), method: 'cash' },
            { 'X-Manager-Override': `Bearer ${token}` },
          );
          answered(given, 'overpaid_already_returned');
        };
        // A drawn amount or line may have nothing left to return, so these two refusals leave the
        // order as it was and the run goes on.
        const refund = async (body: object, elsewhere: boolean) =>
          answered(
            await boss.post(`/v1/orders/${id}/refund`, {
              ...event(),
              reason: 'Rusak',
              ...(elsewhere && { device_id: deviceId }),
              ...body,
            }),
            'refund_nothing_to_return',
            'refund_amount_changed',
          );

        const agrees = async () => {
          const today = businessToday(Date.now(), outletClock({}));
          const sums = async (from: string, to = from) =>
            (await boss.get(`/v1/reports/sales?from=${from}&to=${to}`)).body.summary;
          const whole = await sums(first, today);
          const sheet = (await boss.get(`/v1/accounting/balance-sheet?as_of=${today}`)).body;
          // An account without a line on the sheet counts as 0.
          const on = (code: string): number =>
            [...sheet.assets, ...sheet.liabilities].find((line) => line.code === code)?.amount ?? 0;
          const row = await board();
          const order = await sale();
          const aging = (await boss.get(`/v1/customers/debts/aging?as_of=${today}`)).body;
          const isSold = order.status === 'closed';
          // Before the goods are fetched, and after a void, an open balance is no debt, so 0 is
          // expected from all the reports.
          const owed = isSold ? row.balance_minor : 0;
          const drawers = (await boss.get('/v1/dashboard/attention')).body.open_drawers;
          const came =
            addAmounts(drawers.map(({ expected_minor }: { expected_minor: number }) => expected_minor)) -
            2 * FLOAT;
          // What each shift left unpaid, less the old debts paid in it, must add up to what is
          // owed now.
          let inShifts = 0;
          for (const shift of shifts) {
            const { body } = await boss.get(
              `/v1/shifts/${shift}/${shift === shifts.at(-1) ? 'x' : 'z'}-report`,
            );
            const { ahead = 0, used = 0, unpaid = 0, debts = 0, by_others = 0 } = body.beside_sales ?? {};
            inShifts += unpaid - debts;
            // A rest that was paid late is told as a debt, and must not be told a second time as a
            // deposit.
            if (debts > 0) expect(body.cash_not_sold ?? {}).not.toHaveProperty('rental_dp');
            // The money ahead was taken in the first shift, so no later one may show a deposit.
            if (kind === 'preorder')
              expect(body.preorder_deposits?.received_minor ?? 0).toBe(
                shift === till.shiftId ? paidAhead : 0,
              );
            // Sales and payments of a shift must meet. If goods for 50.000 were fetched with
            // 30.000, the 20.000 unpaid are taken off and 30.000 remain as payments.
            expect(body.net_sales + ahead - used + debts - unpaid + by_others).toBe(
              addAmounts(Object.values(body.payment_breakdown)),
            );
          }
          // Compared as one object, so a failure shows at once which reports differ. Laundry has
          // no `preorder` part on the board, and there `isCalledUnpaid` falls back to the expected
          // answer.
          expect({
            inShifts,
            isCalledUnpaid: row.preorder?.needs_action.includes('bill_unbalanced') ?? owed > 0,
            refundable: order.left_unpaid_minor ?? 0,
            aging: aging.total_outstanding_minor,
            sheet: on('12001'),
            report: whole.unpaid_minor - whole.debts_paid_minor,
            received: whole.received_minor,
            explained:
              whole.gross_sales_minor -
              whole.refund_amount_minor +
              whole.refund_rounding_minor +
              whole.paid_ahead_minor +
              whole.debts_paid_minor -
              whole.unpaid_minor,
            ahead: on('22001'),
          }).toEqual({
            inShifts: owed,
            isCalledUnpaid: owed > 0,
            refundable: owed,
            aging: owed,
            sheet: owed,
            report: owed,
            received: came,
            explained: came,
            ahead: whole.paid_ahead_minor,
          });
          let added = 0;
          // Asked one by one, the days must add up to the same sum: a rest is unpaid on the day of
          // the sale and a paid debt on its own. Dates written as year, month and day compare
          // correctly as text.
          for (let day = first; day <= today; day = addDays(day, 1)) {
            const { unpaid_minor, debts_paid_minor } = await sums(day);
            added += unpaid_minor - debts_paid_minor;
          }
          expect(added).toBe(owed);
          return { owed, ahead: on('22001'), sheet };
        };

        // 75.000 may be more than the bill and be refused, so `paidAhead` is set only when the
        // money was taken.
        if (ahead > 0 && answered(await pays(ahead), 'amount_over_balance')) paidAhead = ahead;
        await agrees();
        answered(await fetches(cash(brought)));
        await agrees();
        for (const { does, much, elsewhere } of days) {
          // Each step needs a later time than the last: what is owed depends on whether a payment
          // came after the sale was closed.
          vi.setSystemTime(Date.now() + 60_000);
          const amount = much * 1_000;
          // Read once before the step acts. A step that doesn't fit the state is passed over, and
          // the reports are still compared.
          const isHere = await isOpen();
          if (does === 'fetches' && isHere) {
            answered(await fetches(cash(amount)));
          } else if (does === 'pays the rest' && !isHere) {
            const { balance_minor } = await board();
            // Never more than the balance, and 1.000 when 0 was drawn: with 12.000 due, 90.000
            // becomes 12.000.
            if (balance_minor > 0) answered(await pays(Math.min(balance_minor, amount || 1_000)));
          } else if (does === 'pays once more' && !isHere && amount > 0) {
            // Not held to the balance, so this is how a bill comes to be paid twice.
            answered(await pays(amount, boss.outbox));
          } else if (does === 'brings one back' && !isHere) {
            const { lines } = await sale();
            // The remainder keeps the choice within the lines: with two of them, 7 picks the
            // second.
            const line = lines[much % lines.length];
            await refund({ lines: [{ order_item_id: line.id, quantity: '1' }] }, elsewhere);
          } else if (does === 'gets an amount back' && !isHere && amount > 0) {
            await refund({ amount }, elsewhere);
          } else if (does === 'gets back what was too much' && !isHere) {
            await getsSurplus();
          } else if (does === 'sleeps') {
            await sleeps();
          }
          await agrees();
        }

        // One more night, so that the end falls on a later day than the steps before it.
        await sleeps();
        if (await isOpen()) {
          const { balance_minor: due } = await board();
          // With 5.000 too much paid, `due` is -5.000: nothing is brought and 5.000 are handed
          // back. Otherwise `back` is false and adds nothing.
          const back = due < 0 && { hand_back: { method: 'cash' }, hand_back_minor: -due };
          const paid = { ...cash(Math.max(0, due)), ...back };
          answered(await fetches(paid));
        }
        // Read again, since fetching may just have changed the balance.
        const { balance_minor } = await board();
        if (end === 'pays' && balance_minor > 0) answered(await pays(balance_minor));
        if (end === 'pays') await getsSurplus();
        else answered(await boss.post(`/v1/orders/${id}/void`, { ...event(), reason: 'Batal' }));
        // Whichever way it ended, no debt and no money held ahead may remain on any day of the
        // run.
        expect(await agrees()).toMatchObject({ owed: 0, ahead: 0 });
      },
    ),
    {
      numRuns: Number(process.env.RUNS ?? 8),
      seed: Number(process.env.SEED ?? 7),
      endOnFailure: false,
      examples: [
        ['preorder', 0, 30_000, [step('sleeps'), step('brings one back'), step('sleeps')], 'is taken back'],
      ],
    },
  );
});
