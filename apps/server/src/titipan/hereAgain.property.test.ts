/*
 * Ends random slips, brings them back with here-again, and checks the answer, the drawer and the
 * board against sums worked out from the draw. The runs of a kind share one shop, one customer and
 * one line of shifts, so the drawer is compared with its own state just before, not with a fixed
 * sum. The expected values follow from three questions: was it fetched or called off, has the
 * money gone back already, and has the shift changed since.
 */
import fc from 'fast-check';
import { afterAll, expect, test } from 'vitest';
import { debts } from '../customers/debts.ts';
import { customers } from '../customers/rows.ts';
import { openShop } from '../preorder/shop.fixture.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { event, openLaundry } from './laundry.fixture.ts';

const server = await startTestServer();
afterAll(() => server.close());

/**
 * Not every mixture makes sense: a fee needs a deposit that is called off, a bag fetched before
 * needs a drop-off. The run sets what doesn't apply to zero instead of throwing the draw away.
 */
const slip = fc.record({
  ahead: fc.constantFrom(0, 20_000, 45_000),
  end: fc.constantFrom('fetched', 'called off'),
  /** By which the rest was paid, or the deposit went back. */
  by: fc.constantFrom('cash', 'manual_transfer', 'tab'),
  /** Of a deposit, so much was kept. */
  fee: fc.constantFrom(0, 5_000),
  /** Of three bags, so many had been fetched before. */
  gone: fc.constantFrom(0, 1),
  /** Its till had no connection, and didn't know of so much. */
  missing: fc.constantFrom(0, 5_000),
  /** Whoever paid for the wrong goods has their money already. */
  isRefunded: fc.boolean(),
  /** Somebody notices it in the next shift. */
  isLater: fc.boolean(),
});

test.each(['dropoff', 'preorder'] as const)(
  'a slip with a %s gives back what was paid with it, and leaves what was paid, fetched or counted before',
  async (kind) => {
    const laundry = await openLaundry(server);
    const shop = kind === 'dropoff' ? laundry : await openShop(server);
    const { db, outlet, till, act, board, owner } = shop;
    const terms = { cancel_fee_kind: 'fixed', cancel_fee_value: 5_000 };
    // The fixed fee equals the highest one a slip can draw.
    await owner.patch(`/v1/outlets/${outlet.id}/titipan-settings`, terms);
    const { id: customer_id } = db.insert(customers, {
      name: 'Pak Budi',
      tier: 'reguler',
      loyalty_points: 0,
      notes: '',
    });
    // Moves on when a run closes its shift, and drawer reads it at each call, so later runs go on
    // in the shift that is open.
    let shiftId = till.shiftId;
    const drawer = async () => (await till.get(`/v1/shifts/${shiftId}/x-report`)).body.expected_cash;

    await fc.assert(
      fc.asyncProperty(slip, async ({ ahead, end, by, gone, isLater, ...other }) => {
        const { order_id: id, grand_total_minor: total } =
          'takeIn' in shop
            ? await shop.takeIn({}, { customer_id })
            : await shop.order({ dp_agreed_minor: ahead }, { customer_id });
        if (ahead > 0) await shop.deposit(id, ahead);
        const isFetched = end === 'fetched';
        const fetched = kind === 'dropoff' && isFetched ? gone : 0;
        if (fetched > 0) await act(id, 'pickup', { bags: fetched });
        const fee = isFetched || ahead === 0 ? 0 : other.fee;
        // A deposit isn't handed back onto a tab here; such a draw gives cash instead.
        const way = by === 'tab' ? 'cash' : by;
        const missing = kind === 'preorder' && isFetched ? other.missing : 0;
        // With a total of 90,000, 20,000 ahead and 5,000 missing, 65,000 is paid at the end.
        const rest = total - ahead - missing;
        const paid = { payment: { method: by, amount: rest }, bon: { customer_id, notes: '' } };
        const ended = isFetched
          ? missing > 0
            ? await act(id, 'collect', { ...paid, queued: true }, till.outbox)
            : await act(id, 'collect', paid)
          : await act(
              id,
              'cancel',
              { reason: 'Salah nota', fee_minor: fee, ...(ahead > 0 && { hand_back: { method: way } }) },
              owner,
            );
        expect([ended.status, ended.body?.error]).toEqual([200, undefined]);
        // The refund is of the rest alone; the deposit stays with the slip.
        const isRefunded = isFetched && missing === 0 && other.isRefunded;
        if (isRefunded) {
          const refund = { ...event(), reason: 'Salah nota', amount: rest };
          expect((await owner.post(`/v1/orders/${id}/refund`, refund)).status).toBe(200);
        }
        // The next shift opens with exactly what was counted, so the change of shift itself moves
        // no money.
        if (isLater) {
          const counted_cash = await drawer();
          const close = { ...event(), counted_cash, closed_by_user_id: till.user.id };
          expect((await till.post(`/v1/shifts/${shiftId}/close`, close)).status).toBe(200);
          const next = { outlet_id: outlet.id, device_id: till.deviceId, cashier_user_id: till.user.id };
          const opened = await till.post('/v1/shifts', { ...event(), ...next, opening_float: counted_cash });
          shiftId = opened.body.id;
        }

        // Taken after the refund and the change of shift, so that the difference below is
        // here-again's alone.
        const before = await drawer();
        const { body: back } = await act(id, 'here-again', {}, owner);
        // What was paid at fetching goes back, unless a refund has done that already.
        const handed = isFetched && !isRefunded ? rest : 0;
        const cash = by === 'cash' ? handed : 0;
        const wentBack = isFetched ? 0 : ahead - fee;
        // In the same shift the handing back is undone and the customer is asked for it; in a
        // later one it stands. Of 45,000 with a fee of 5,000, 40,000 is either asked back or stays
        // returned.
        const returned = isLater ? wentBack : 0;
        expect(back).toMatchObject({
          hand_back_minor: handed,
          cash_hand_over_minor: cash,
          tenders:
            handed > 0 ? [{ kind: by === 'tab' ? 'bon' : 'rail', method: by, amount_minor: handed }] : [],
          ask_back_minor: wentBack - returned,
          returned_minor: returned,
        });
        // Transfers and tabs leave the drawer alone in both directions.
        expect(await drawer()).toBe(before - cash + (way === 'cash' ? wentBack - returned : 0));
        // No tab may stay open for goods that are here again, nor for those of earlier runs.
        expect(db.list(debts).every(({ amount_minor, paid_minor }) => amount_minor === paid_minor)).toBe(
          true,
        );
        // With 40,000 of 45,000 returned for good, a slip of 72,800 has 5,000 paid and 67,800 to
        // pay. What was missing at a late fetch plays no part, as the whole sale is undone.
        expect((await board()).find(({ order_id }) => order_id === back.order_id)).toMatchObject({
          status: 'received',
          bags_collected: fetched,
          paid_minor: ahead - returned,
          balance_minor: total - ahead + returned,
        });
      }),
      { numRuns: 25 },
    );
  },
);
