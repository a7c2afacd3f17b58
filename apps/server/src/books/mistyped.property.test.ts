import { randomUUID } from 'node:crypto';
import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import fc from 'fast-check';
import { afterAll, afterEach, expect, test, vi } from 'vitest';
import { outlets } from '../outlet/outlets.ts';
import { serviceStaff } from '../service/serviceStaff.ts';
import { expenseCategories } from '../shift/expenseCategories.ts';
import { aLine, aSale } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());
afterEach(() => {
  vi.useRealTimers();
});

const RICH = 1_000_000_000;
const HOUR = 3_600_000;
const morning = new Date(Date.now() - 5 * 24 * HOUR).setUTCHours(3, 0, 0, 0);
const category_id = expenseCategories.find(({ key }) => key === 'listrik')!.id;

/** By the account on the other side of the drawer. */
const KINDS = {
  capital: { type: 'pay_in', purpose: { kind: 'owner_capital' } },
  safe: { type: 'pay_in' },
  toSafe: { type: 'drop' },
  spent: { type: 'pay_out', purpose: { kind: 'expense', category_id } },
  wages: { type: 'staff' },
} as const;

const moves = fc.array(
  fc.record({
    kind: fc.constantFrom(...(Object.keys(KINDS) as (keyof typeof KINDS)[])),
    typed: fc.integer({ min: 1, max: 20 }),
    /** None of it where it is 0. */
    real: fc.oneof(fc.constant(0), fc.integer({ min: 1, max: 20 })),
    mended: fc.constantFrom('at once' as const, 'after the close' as const, 'in the next shift' as const),
  }),
  { minLength: 1, maxLength: 5 },
);

test('cash that was mistyped is put right before and after the count, and leaves no difference behind', async () => {
  await fc.assert(
    fc.asyncProperty(moves, fc.boolean(), async (all, isCounted) => {
      vi.useFakeTimers({ toFake: ['Date'], now: morning });
      const shop = await server.business({ outlet: { vertical: 'service' } });
      const { db, outlet, owner } = shop;
      const hours = { opens_at: '08:00', closes_at: '22:00', utc_offset_min: 420 };
      db.update(outlets, outlet.id, hours);
      const staff = db.insert(serviceStaff, { outlet_id: outlet.id, name: 'Andi' } as never);
      const device_id = shop.device().deviceId;
      const send = async (path: string, body: object) => {
        vi.setSystemTime(Date.now() + 60_000);
        const answer = await owner.post(path, { client_event_id: randomUUID(), ...body });
        expect([path, answer.status, answer.body]).toEqual([path, 200, answer.body]);
        return answer.body;
      };
      const open = async (opening_float: number): Promise<string> =>
        (
          await send('/v1/shifts', {
            outlet_id: outlet.id,
            device_id,
            cashier_user_id: owner.user.id,
            opening_float,
          })
        ).id;
      const count = (id: string, counted_cash: number) =>
        send(`/v1/shifts/${id}/close`, { counted_cash, closed_by_user_id: owner.user.id });

      const is = { drawer: 5_000_000, capital: 5_000_000, safe: RICH, toSafe: 0, spent: 0, wages: 0 };
      const first = await open(is.drawer);
      const sale = { lines: [aLine({ unit_price_minor: RICH })], payment: { method: 'qris', amount: RICH } };
      await send('/v1/sales', aSale(outlet.id, sale));

      const toMend: { when: string; mend: () => Promise<unknown> }[] = [];
      for (const { kind, ...each } of all) {
        const typed = each.typed * 10_000;
        const { type, ...about } = KINDS[kind];
        // Whoever got another amount is paid anew, which only helps while the cash is still to be counted.
        const real = type === 'staff' ? 0 : each.real * 10_000;
        is.drawer += type === 'pay_in' ? real : -real;
        is[kind] += kind === 'safe' ? -real : real;
        if (type === 'staff') {
          const { payout } = await send('/v1/staff-payouts', {
            outlet_id: outlet.id,
            service_staff_id: staff.id,
            commission_minor: typed,
            tips_minor: 0,
            source: 'drawer',
            shift_id: first,
          });
          toMend.push({ when: each.mended, mend: () => send(`/v1/staff-payouts/${payout.id}/undo`, {}) });
        } else {
          const moved = { type, ...about, amount: typed, reason: `${toMend.length}`, actor_user_id: '' };
          const { id } = await send(`/v1/shifts/${first}/till-movements`, moved);
          const right = { amount_minor: real };
          toMend.push({ when: each.mended, mend: () => send(`/v1/till-movements/${id}/amount`, right) });
        }
      }
      const mend = async (now: string) => {
        for (const { when, mend } of toMend) if (when === now) await mend();
      };

      await mend('at once');
      if (isCounted) await count(first, is.drawer);
      vi.setSystemTime(morning + 20 * HOUR);
      server.timer.run(new Date().toISOString());
      await mend('after the close');
      vi.setSystemTime(morning + 24 * HOUR);
      server.timer.run(new Date().toISOString());
      const second = await open(is.drawer);
      await mend('in the next shift');
      server.timer.run(new Date().toISOString());
      await count(second, is.drawer);

      const today = businessToday(Date.now(), outletClock(hours));
      const { accounts } = (await owner.get(`/v1/accounting/trial-balance?as_of=${today}`)).body;
      const held = accounts.map(
        ({ code, debit, credit }: { code: string; debit: number; credit: number }) => [code, debit - credit],
      );
      expect(Object.fromEntries(held.filter(([, amount]: [string, number]) => amount !== 0))).toEqual({
        11001: is.drawer,
        11002: is.safe + is.toSafe,
        31001: -is.capital,
        41001: -RICH,
        ...(is.spent > 0 && { 63001: is.spent }),
      });
    }),
    { numRuns: Number(process.env.RUNS ?? 12) },
  );
});
