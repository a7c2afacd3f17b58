/*
 * Plays random days at a shop whose single cash drawer is used by one till with a connection and
 * two without, all against one test server. Each deed changes a small model, the cash that should
 * lie in the drawer and the net sales, and sends or queues the matching write. At the end the
 * queues are emptied, the late tills are declared to share the drawer, and the expected cash of
 * the shift, the ledger, the shift figures and the sales report must agree with the model. The
 * second test fixes one case by hand: two tills that each counted the same drawer at opening.
 */
import { randomUUID } from 'node:crypto';
import { addAmounts } from '@meradin/domain/money/amounts';
import { addDays, businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { orders } from '../../../../server/src/bills/rows';
import { customers } from '../../../../server/src/customers/rows';
import { outlets } from '../../../../server/src/outlet/outlets';
import { serviceStaff } from '../../../../server/src/service/serviceStaff';
import { closeDrawerWith } from '../../../../server/src/shift/cashDrawers';
import { addUpGrown } from '../../../../server/src/shift/grownShifts';
import { shiftSums } from '../../../../server/src/shift/shiftFigures';
import { shiftDevices, shifts } from '../../../../server/src/shift/shiftRows';
import { aLine, aSale } from '../../../../server/src/testing/bills';
import { startTillServer } from '../../../testing/startTillServer';
import { anOpenShift } from '../bodies.fixture';
import { openShop } from '../shop.fixture';

const server = await startTillServer();

/** With it, each run plays other days. */
const RUNS = process.env.LATE_RUNS;

/**
 * ISO timestamps resolve to a millisecond, so two of them between deeds keep neighbours from
 * sharing a moment, which would leave their order open.
 */
const aMoment = () => new Promise((done) => setTimeout(done, 2));

/** What moves cash beside the sales, and how much of it. */
const MOVES = {
  'buys ice': ['pay_out', -5_000],
  'brings coins': ['pay_in', 4_000],
  'fills the safe': ['drop', -6_000],
  'pays an advance': ['pay_out', -8_000, { kind: 'staff_advance', person_name: 'Budi' }],
} as const;
/**
 * Object.keys gives plain strings; the cast keeps the literal names, so that the deeds built from
 * them stay checked by type.
 */
const moves = Object.keys(MOVES) as (keyof typeof MOVES)[];

/** At the till that has a connection. */
const HERE = [
  'sells',
  'gives money back',
  'buys sugar',
  'fills a balance',
  'pays tips out',
  'mistypes its float',
  'corrects its float',
  'counts and closes',
  'hands over',
  'goes home',
  'opens',
  ...moves,
] as const;
/** At those that have none. */
const AWAY = [
  'opens unheard',
  'sells',
  'gives money back',
  'pays tips out',
  'counts',
  'comes back',
  ...moves,
] as const;
const TILLS = ['near', 'far'] as const;
type Deed = (typeof HERE)[number] | `${(typeof TILLS)[number]}: ${(typeof AWAY)[number]}`;
/**
 * The connected till's deeds keep their bare names, the others get a prefix, as in 'near: sells'.
 * The loop that plays them splits at the colon and space, so a bare name must not contain these.
 */
const DEEDS: Deed[] = [...HERE, ...TILLS.flatMap((till) => AWAY.map((deed) => `${till}: ${deed}` as const))];

/** Each of a few kinds of deeds, so that the same ones meet again and again. */
const someDays = fc
  .subarray(DEEDS, { minLength: 1, maxLength: 6 })
  .chain((few) => fc.array(fc.constantFrom(...few), { maxLength: 9 }));

test('one drawer, and tills that come and go: it should hold what lies in it, and books and reports agree', async () => {
  await fc.assert(
    fc.asyncProperty(someDays, async (deeds) => {
      // Each run opens a shop of its own on the shared server, so that no run sees the money of
      // another.
      const shop = await openShop(server);
      const { db, outletId: outlet_id } = shop;
      // Shifts that are there from the start would be counted in the sums over the shifts at the
      // end, so the day begins with none.
      for (const { id } of db.list(shifts)) db.remove(shifts, id);
      const owner = await shop.staff('owner');
      const here = shop.device().deviceId;
      const budi = db.insert(serviceStaff, { outlet_id, name: 'Budi' } as never);
      const member = db.insert(customers, { name: 'Ayu', tier: 'reguler', loyalty_points: 0, notes: '' });
      // A run has at most nine deeds and a top-up is 20,000, so even nine of them make 180,000 and
      // stay below the limit on a balance.
      await owner.put('/v1/stored-value/settings', {
        enabled: true,
        min_topup_minor: 1_000,
        max_balance_minor: 500_000,
      });
      // What the drawer should hold by the model. Every till changes this one number, and each
      // opening float and count is taken from it, so a count agrees with the cash that really lies
      // there.
      let lies = 100_000;
      // Net sales by the model: sales and refunds change it, while expenses, top-ups, payouts and
      // other cash movements leave it alone.
      let sold = 0;
      let wasCountedTwice = false;
      // The float before and after a typing error that is still to be corrected; undefined while
      // there is none.
      let slip: Record<'right' | 'wrong', number> | undefined;

      // A refusal fails the run at the deed that caused it, with the path and the answer in the
      // message, not later as a difference in the sums.
      const post = async (path: string, body: object) => {
        const answer = await owner.post(`/v1/${path}`, { client_event_id: randomUUID(), ...body });
        expect(answer.status, `${path} ${JSON.stringify(answer.body)}`).toBeLessThan(300);
      };
      const running = () => db.first(shifts, { closed_at: null });
      // Opens with exactly what lies in the drawer, so that opening a shift doesn't change the
      // model.
      const open = () =>
        post('shifts', { outlet_id, device_id: here, cashier_user_id: owner.user.id, opening_float: lies });
      // Sales that were picked for a refund, at whichever till. Each is picked at most once, so
      // refunds of 3,000 can't add up to more than a sale of 7,000 or 10,000.
      const touched = new Set<string>();
      // Looks at the server's orders, so a sale still waiting in a queue isn't found. The pick is
      // marked at once, before its refund has been sent.
      const aWholeSale = () => {
        const sale = db.list(orders, { status: 'closed', kind: null }).find(({ id }) => !touched.has(id));
        if (sale) touched.add(sale.id);
        return sale;
      };

      // Sets up a till with its own device, cashier and queue. Which shift it is in is its own
      // state; the cash, the sales and the picked sales are shared with the other tills.
      const away = async (at: string) => {
        const { deviceId: device_id } = shop.device();
        const cashier = await shop.staff('cashier');
        const till = await shop.startTill();
        till.setPairedDeviceId(device_id);
        till.setToken(cashier.token);
        // Queues a write as made without a connection, stamped with the present moment, so that
        // the server can later place it among the deeds of the others.
        const later = (kind: string, fields: object) => {
          const now = new Date().toISOString();
          const entry = { clientEventId: randomUUID(), enqueuedAt: now, clientCreatedAt: now };
          return till.enqueue({ kind, ...entry, authoredOffline: true, ...fields } as never);
        };
        let opened = 0;
        // The id of the shift this till writes to: a local one at first, the server's after it has
        // come back, null when the next deed must open one.
        let joined: string | null = null;
        /** It has counted the drawer for itself, and can't know that others did. */
        let isAlone = false;
        // Deeds call this before they write. A till already in a shift keeps it and `how` is
        // ignored; otherwise an opening is queued, which shares the drawer unless a float is
        // given. The number makes each local id new: after 'near: counts' the second opening is
        // shift-local-near-2.
        const join = async (how: object = { shares_drawer: true }) => {
          if (joined) return joined;
          opened += 1;
          joined = `shift-local-${at}-${opened}`;
          isAlone = 'opening_float' in how;
          const of = { outlet_id, device_id, cashier_user_id: cashier.user.id };
          await later('openShift', { localShiftId: joined, body: anOpenShift({ ...of, ...how }) });
          await aMoment();
          return joined;
        };
        // Tells the server that this device works from the drawer of the running shift. With no
        // shift running there is nothing to attach it to.
        const sayItIsOneDrawer = async () => {
          const shift = running();
          if (shift) await post(`shifts/${shift.id}/same-drawer`, { device_id });
        };
        const send = () => till.drain({ sendWhileOffline: true });
        const act: Record<(typeof AWAY)[number], () => Promise<unknown>> = {
          'opens unheard': () => join({ opening_float: lies }),
          // Unlike the connected till it doesn't ask whether a shift is running, for it can't
          // know: it opens a local one and sells.
          async sells() {
            await join();
            lies += 10_000;
            sold += 10_000;
            const { body } = shop.aSale({
              client_created_at: new Date().toISOString(),
              device_id,
              cashier_user_id: cashier.user.id,
            });
            await later('sale', { body });
          },
          async 'gives money back'() {
            const sale = aWholeSale();
            // Leaves before joining, so that a day without a sale to refund doesn't open a shift
            // for nothing.
            if (!sale) return;
            await join();
            lies -= 3_000;
            sold -= 3_000;
            const refund = { orderId: sale.id, amount: 3_000, reason: 'Basi', actorUserId: cashier.user.id };
            await later('refundOrder', refund);
          },
          async 'pays tips out'() {
            const shiftId = await join();
            lies -= 1_000;
            const tips = { staffId: budi.id, commissionMinor: 0, tipsMinor: 1_000, owedSeenMinor: 0 };
            const by = { outletId: outlet_id, deviceId: device_id, actorUserId: cashier.user.id };
            await later('staffPayout', { shiftId, ...tips, ...by });
          },
          async counts() {
            const shiftId = await join();
            // Two counts of two shifts: whose is the money between them, nobody can say before the next one.
            wasCountedTwice ||= isAlone;
            await later('closeShift', { shiftId, countedCash: lies, closedByUserId: cashier.user.id });
            // The counted shift is over for this till, so its next deed opens another under a new
            // local id.
            joined = null;
          },
          async 'comes back'() {
            // The queue goes first: only then can the server have a shift for this device, whose
            // id is looked up next.
            await send();
            const at = db.first(shiftDevices, { device_id });
            // From here on the till writes to the server's shift, the one it joined last, in place
            // of its local id.
            if (joined && at)
              joined = db.list(shiftDevices, { device_id }, { order: '-joined_at' })[0]!.shift_id;
            // Somebody may have closed that shift meanwhile. Forgetting it makes the next deed
            // join anew instead of writing to a closed one.
            if (joined && db.find(shifts, joined)?.closed_at) joined = null;
            await sayItIsOneDrawer();
          },
          ...(Object.fromEntries(
            moves.map((name) => [
              name,
              async () => {
                const shiftId = await join();
                const [movementType, amount, purpose] = MOVES[name];
                // The table's amounts are signed for the model, while the write carries a type and
                // a positive amount: 'buys ice' takes 5,000 from the model and goes out as a
                // pay_out of 5,000.
                lies += amount;
                const what = { movementType, amountMinor: Math.abs(amount), reason: name, purpose };
                await later('tillMovement', {
                  shiftId,
                  ...what,
                  actorUserId: cashier.user.id,
                  deviceId: device_id,
                });
              },
            ]),
          ) as Record<keyof typeof MOVES, () => Promise<unknown>>),
        };
        return {
          act,
          send,
          sayItIsOneDrawer,
          lists: () => till.loadLists(),
        };
      };
      // Both stand ready before the drawer is opened, so that the deeds can begin with either of
      // them.
      const tills = { near: await away('near'), far: await away('far') };
      const all = Object.values(tills);

      await open();
      const act: Record<(typeof HERE)[number], () => Promise<unknown>> = {
        async sells() {
          // Without a running shift the deed is skipped before the model changes; the other deeds
          // here keep the same order.
          if (!running()) return;
          lies += 7_000;
          sold += 7_000;
          // A line of 6,000 and a tip of 1,000 make the 7,000 above: the tip counts as cash and as
          // sales.
          const lines = [aLine({ unit_price_minor: 6_000 })];
          await post('sales', aSale(outlet_id, { lines, tip_amount: 1_000, device_id: here }));
        },
        async 'gives money back'() {
          // The shift is checked first, since picking a sale marks it as used even if no refund
          // follows.
          const sale = running() && aWholeSale();
          if (!sale) return;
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
        async 'fills a balance'() {
          if (!running()) return;
          // Cash comes in, but a top-up isn't a sale, so the net sales stay as they are.
          lies += 20_000;
          const payment = { method: 'cash', amount: 20_000 };
          await post(`customers/${member.id}/stored-value/topup`, { outlet_id, payment });
        },
        async 'pays tips out'() {
          const shift = running();
          if (!shift) return;
          lies -= 1_000;
          const tips = {
            service_staff_id: budi.id,
            commission_minor: 0,
            tips_minor: 1_000,
            source: 'drawer',
          };
          await post('staff-payouts', { outlet_id, shift_id: shift.id, device_id: here, ...tips });
        },
        async 'mistypes its float'() {
          const shift = running();
          if (!shift || slip) return;
          // Only the record is wrong, say 150,000 for 100,000, so the model's cash doesn't change.
          // While one error is open a second is ignored, or the right float would be lost.
          slip = { right: shift.opening_float, wrong: shift.opening_float + 50_000 };
          await post(`shifts/${shift.id}/float`, { opening_float: slip.wrong });
        },
        async 'corrects its float'() {
          const shift = running();
          // The shift with the error may have been closed since. Then the running one has another
          // float and is left alone, and the error is simply forgotten.
          if (slip && shift?.opening_float === slip.wrong)
            await post(`shifts/${shift.id}/float`, { opening_float: slip.right });
          slip = undefined;
        },
        async 'counts and closes'() {
          const shift = running();
          if (!shift) return;
          await post(`shifts/${shift.id}/close`, { counted_cash: lies, closed_by_user_id: owner.user.id });
        },
        async 'hands over'() {
          const shift = running();
          if (!shift) return;
          // Closes on a count and opens the next shift with the same sum, so the cash passes over
          // unchanged.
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
          // No count follows that could show a mistyped float, so it is put right first; otherwise
          // the shift would end with 50,000 too much expected.
          await act['corrects its float']();
          const shift = running();
          if (!shift) return;
          const closed_at = new Date().toISOString();
          // Written straight to the database, with the figures as of the closing time. The model
          // stays: the money is still in the drawer for whoever opens next.
          const sums = shiftSums(db, shift, closed_at);
          db.update(shifts, shift.id, { ...sums, closed_at, cash_count_skipped: true });
          closeDrawerWith(db, outlet_id, null, closed_at);
        },
        opens: async () => running() ?? open(),
        ...(Object.fromEntries(
          moves.map((name) => [
            name,
            async () => {
              const shift = running();
              if (!shift) return;
              const [type, amount, purpose] = MOVES[name];
              lies += amount;
              const what = { type, amount: Math.abs(amount), reason: name, purpose };
              await post(`shifts/${shift.id}/till-movements`, { ...what, actor_user_id: owner.user.id });
            },
          ]),
        ) as Record<keyof typeof MOVES, () => Promise<unknown>>),
      };
      for (const deed of deeds) {
        // 'near: sells' gives the till and its deed. A bare 'sells' has no second part, so the
        // whole name is looked up among the connected till's deeds.
        const [till, what] = deed.split(': ') as [keyof typeof tills, (typeof AWAY)[number] | undefined];
        await (what ? tills[till].act[what]() : act[deed as (typeof HERE)[number]]());
        await aMoment();
      }
      // The mistyped float would otherwise stand in the final sums, which compare with the cash
      // that really lies there.
      await act['corrects its float']();
      for (const till of all) await till.send();
      if (!running()) await open();
      // Another pass for whatever stayed queued in the first one, now that a shift is certainly
      // running.
      for (const till of all) await till.send();
      for (const till of all) await till.sayItIsOneDrawer();
      // A write that is stuck or refused has changed the model but not the server. It is caught
      // here, before it looks like an error in the books.
      for (const till of all) expect(till.lists()).toEqual({ queue: [], quarantine: [] });
      if (wasCountedTwice) {
        // One more count of the whole drawer and a fresh opening settle the money that lay between
        // two separate counts.
        await act['counts and closes']();
        await open();
      }
      // As the server does every minute.
      addUpGrown(db);
      const today = businessToday(Date.now(), outletClock(db.get(outlets, outlet_id)));
      const books = (await owner.get(`/v1/accounting/trial-balance?as_of=${today}`)).body;
      // The drawer's account in the ledger; its debits less its credits are the cash the books
      // expect.
      const drawer = books.accounts.find(({ code }: { code: string }) => code === '11001');
      // It may be midnight.
      const days = `from=${addDays(today, -1)}&to=${today}&outlet_id=${outlet_id}`;
      const report: { by_day: { net: number }[] } = (await owner.get(`/v1/reports/sales?${days}`)).body;
      // Expected cash is read from the running shift alone, while the sales are added up over
      // every shift, closed ones too.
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
        [['near: opens unheard', 'sells', 'near: sells', 'counts and closes', 'near: comes back']],
        [['near: counts', 'sells', 'near: sells']],
        [['near: counts', 'near: comes back', 'near: counts', 'near: sells', 'opens', 'counts and closes']],
        [['near: counts', 'near: opens unheard', 'sells', 'counts and closes']],
        [['counts and closes', 'near: sells', 'opens', 'near: sells', 'near: counts']],
        [['near: sells', 'goes home', 'opens', 'near: buys ice']],
        [['near: sells', 'goes home', 'near: comes back', 'near: buys ice']],
        [['far: counts', 'near: opens unheard']],
        [['far: opens unheard', 'near: counts', 'near: counts', 'near: counts', 'far: comes back']],
        [['far: counts', 'sells', 'goes home', 'opens', 'goes home']],
        [['near: opens unheard', 'sells', 'near: sells', 'goes home', 'near: comes back', 'sells']],
        [['near: opens unheard', 'near: sells', 'goes home', 'opens', 'goes home', 'near: sells']],
        [['near: pays tips out', 'goes home', 'far: brings coins', 'far: comes back']],
      ],
    },
  );
});

// The order says whether the late till opened before or after the connected one; in both cases its
// writes arrive last.
test.each(['before', 'after'])(
  'two tills that have counted one drawer, the late one %s, count it once',
  async (order) => {
    const shop = await openShop(server);
    const { db, outletId: outlet_id, deviceId: device_id, cashierId } = shop;
    for (const { id } of db.list(shifts)) db.remove(shifts, id);
    const owner = await shop.staff('owner');
    const till = await shop.startTill();
    // Answers aren't checked here: a refused request shows in the expected cash below.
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
    // Reads the shift anew each time, since the requests below change what it expects.
    const expected = () => shiftSums(db, db.get(shifts, shift.id)).expected_cash;
    const twice = expected();
    // Both openings brought a float of 100,000 for the same money, so more is expected than the
    // 110,000 that lie there after the sale.
    expect(twice).toBeGreaterThan(lies);
    await post(`shifts/${shift.id}/same-drawer`, { device_id });
    expect(expected()).toBe(lies);
    // Saying that the device has a drawer of its own takes the answer back, and the earlier sum
    // returns in full.
    await post(`shifts/${shift.id}/same-drawer`, { device_id, is_own: true });
    expect(expected()).toBe(twice);
  },
);
