import fc from 'fast-check';
import { afterAll, expect, test } from 'vitest';
import { orders, payments } from '../bills/rows.ts';
import { accounts, tenants } from '../core/identity.ts';
import { outlets } from '../outlet/outlets.ts';
import { shifts } from '../shift/shiftRows.ts';
import { aLine, aSale, openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { sendSalesSummaries } from './sendSalesSummaries.ts';

const server = await startTestServer({ jobs: [sendSalesSummaries] });
afterAll(() => server.close());

const HOUR_MS = 3_600_000;
const FIRST = Date.parse('2026-03-02T00:00:00+07:00');
const timeOf = (hour: number) => new Date(FIRST + hour * HOUR_MS).toISOString();
const BEFORE = '2020-01-01T00:00:00.000Z';

/** In hours since the first midnight. Without a connection the server hears of it later. */
const happening = fc.record({
  at: fc.integer({ min: 1, max: 90 }),
  late: fc.constantFrom(0, 0, 1, 9, 30, 100),
});
const money = fc.record({ when: happening, isRefund: fc.boolean() });
const close = fc.record({ when: happening, lasted: fc.constantFrom(4, 12, 40), isEndOfDay: fc.boolean() });
const dayEnd = fc.record({
  at: fc.integer({ min: 1, max: 90 }),
  to: fc.constantFrom('00:00', '02:00', '04:00'),
});

/** Each amount is another power of three, so that any sum tells of which it is made. */
const amountOf = (index: number) => 3 ** index * 1000;
function partsOf(sum: number): number[] {
  const parts: number[] = [];
  for (let left = sum / 1000, index = 0; left !== 0; index++) {
    const digit = ((((left + 1) % 3) + 3) % 3) - 1;
    if (digit !== 0) parts.push(index);
    left = (left - digit) / 3;
  }
  return parts;
}
const rupiah = (text = '') => Number(text.replace(/\D/g, '')) * (/[-−]/.test(text) ? -1 : 1);

test('an owner hears of each sum and each shortage once, whenever it becomes known and the day ends', async () => {
  await fc.assert(
    fc.asyncProperty(
      fc.array(money, { minLength: 1, maxLength: 8 }),
      fc.array(close, { maxLength: 4 }),
      fc.array(dayEnd, { maxLength: 2 }),
      async (moves, closes, dayEnds) => {
        const shop = await server.business();
        const { db, outlet } = shop;
        const to = `${shop.tenantId}@kedai.test`;
        server.store.server.update(accounts, shop.owner.user.account_id!, {
          email: to,
          email_verified_at: 'then',
        });
        const till = await openTill(shop);
        const due: { at: number; come: () => void }[] = [];
        for (const [index, { when, isRefund }] of moves.entries()) {
          const amount = amountOf(index);
          const sale = aSale(outlet.id, {
            lines: [aLine({ unit_price_minor: amount })],
            payment: { method: 'edc_card', amount },
          });
          const { order_id } = (await till.post('/v1/sales', sale)).body;
          const [paid] = db.list(payments, { order_id });
          db.update(orders, order_id, { closed_at: BEFORE });
          db.update(payments, paid!.id, { processed_at: BEFORE });
          const processed_at = timeOf(when.at);
          due.push({
            at: when.at + when.late,
            come() {
              if (isRefund)
                db.insert(payments, { ...paid!, id: crypto.randomUUID(), amount: -amount, processed_at });
              else db.update(payments, paid!.id, { processed_at });
            },
          });
        }
        const { id: _id, ...shift } = db.update(shifts, till.shiftId, {
          opened_at: BEFORE,
          closed_at: BEFORE,
        });
        for (const [index, { when, lasted, isEndOfDay }] of closes.entries()) {
          const counted = {
            expected_cash: 90_000,
            counted_cash: 90_000 - 1000 * (index + 1),
            is_end_of_day: isEndOfDay,
            closed_at: timeOf(when.at),
            opened_at: timeOf(when.at - lasted),
          };
          due.push({ at: when.at + when.late, come: () => db.insert(shifts, { ...shift, ...counted }) });
        }
        for (const { at, to: day_end_cutoff_time } of dayEnds)
          due.push({ at, come: () => db.update(outlets, outlet.id, { day_end_cutoff_time }) });

        const heard = new Set<number>();
        const short: string[] = [];
        let read = 0;
        for (let hour = 0; hour < 240; hour++) {
          for (const { come } of due.filter(({ at }) => at === hour)) come();
          server.timer.run(timeOf(hour + 0.5));
          for (const { text } of server.inbox.list(to).toReversed().slice(read)) {
            read++;
            const lines = text.split('\n');
            const ofDay = partsOf(rupiah(/^Uang diterima: (.*)$/m.exec(text)?.[1]));
            const corrected = [
              ...text.matchAll(/^Uang diterima \d.*?: (.*?)(?: \(tadinya (.*)\))?$/gm),
            ].flatMap(([, now, before]) => partsOf(rupiah(now) - rupiah(before)));
            const found = lines.filter((line) => line.startsWith('Kas kurang'));
            const isNew = [...ofDay, ...corrected].filter((part) => !heard.has(part));
            expect(corrected.filter((part) => heard.has(part))).toEqual([]);
            expect(isNew.length + found.length, text).toBeGreaterThan(0);
            for (const part of isNew) heard.add(part);
            short.push(...found.map((line) => /Rp\s[\d.]+/.exec(line)![0]));
          }
        }
        expect([...heard].sort()).toEqual(moves.map((_, index) => index));
        expect(short.map(rupiah).sort()).toEqual(closes.map((_, index) => 1000 * (index + 1)));
        db.update(tenants, shop.tenantId, { suspended_at: BEFORE });
      },
    ),
    { numRuns: 25 },
  );
}, 120_000);
