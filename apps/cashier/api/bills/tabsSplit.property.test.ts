/*
 * Checks with random bills that `withGuestPaid` foresees on the till what the server makes of a
 * bill when a guest pays for part of it. A bill is posted and may get a discount, then up to three
 * guests in turn take something of one line. For each, the till's figures give the amount due, the
 * server is paid that much, and the two resulting bills are compared without their ids.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import type { SplitWireLine } from '@meradin/wire/bills/billSplits';
import type { BillLine } from '@meradin/wire/bills/bills';
import type { ActiveOrder, OrderLine } from '@meradin/wire/bills/orders';
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { aClose, aLine, anOrder, openTill } from '../../../server/src/testing/bills';
import { startTillServer } from '../../testing/startTillServer';
import { withGuestPaid } from './tabsSplit';

const server = await startTillServer();

const line = fc.record({
  unit_price_minor: fc.integer({ min: 250, max: 22_500 }).map((price) => price * 4),
  quantity: fc.integer({ min: 1, max: 4 }),
  more: fc.constantFrom<Partial<BillLine>>(
    {},
    {
      note: 'Tanpa bawang',
      allergy: true,
      modifiers: ['Pedas'],
      modifier_ids: ['1'],
      modifier_quantities: [2],
    },
    { engine_line_discount_gross: 900, line_discount: 900, line_discount_reason: 'Gosong' },
    { quantity: 1.25, weight_unit_label: 'kg', line_add_on_minor: 2_500 },
  ),
  /** Of a package: how many of each thing it has. */
  parts: fc.array(fc.integer({ min: 1, max: 3 }), { maxLength: 2 }),
});
/**
 * The last one has a rule: `takeOff` turns such a percentage into a fixed amount once a guest has
 * taken a share of it.
 */
const discounts = fc.constantFrom(
  undefined,
  { amount: 700, reason: 'Teman' },
  { amount: 700, reason: 'Member', rule: { kind: 'percent' as const, value: '10' } },
);
/**
 * `at` is brought into range later by the number of lines on the bill. 0 stands twice among the
 * cuts, so about half of the guests cut nothing.
 */
const guests = fc.array(
  fc.record({ at: fc.nat(9), units: fc.integer({ min: 1, max: 3 }), cut: fc.constantFrom(0, 0, 2, 3) }),
  { minLength: 1, maxLength: 3 },
);

/**
 * The line itself, then its parts at no price, tied to it by its local id. Their quantity follows
 * that of the finished line, since `more` may replace the drawn one: 2 packages with 3 of a thing
 * make 6.
 */
const wireLines = (
  { unit_price_minor, quantity, more, parts }: typeof line extends fc.Arbitrary<infer L> ? L : never,
  at: number,
) => {
  const name = `Menu ${at}`;
  const own = aLine({ unit_price_minor, quantity, open_name: name, local_id: name, ...more });
  return [
    own,
    ...parts.map((count, slot) =>
      aLine({
        unit_price_minor: 0,
        quantity: own.quantity * count,
        open_name: `${name}, ${slot}`,
        parent_local_id: name,
      }),
    ),
  ];
};

/** Lines without the names that only one of both knows them by, and without what payment makes of their net amounts. */
const nameless = (lines: readonly OrderLine[]) =>
  lines
    .map(({ id: _, local_id: __, parent_order_item_id: of, dish_id, line_subtotal: ___, ...about }) => {
      // A part may name its parent by either id. The parent's quantity and name stand in for that,
      // as both sides know them.
      const parent = lines.find(({ id, local_id }) => of !== null && [id, local_id].includes(of));
      return { ...about, isShared: Boolean(dish_id), parent: parent && `${parent.quantity} ${parent.name}` };
    })
    .sort((a, b) => (keyOf(a) < keyOf(b) ? -1 : 1));
/** By all that is known of them: which of two equal parts comes first says nothing. */
const keyOf = (line: object): string =>
  JSON.stringify(
    Object.entries(line)
      .filter(([, value]) => value !== undefined)
      .sort(([a], [b]) => (a < b ? -1 : 1)),
  );

test('what a guest pays for leaves the bill on this till just as on the server, with all that belongs to it', async () => {
  const shop = await server.business();
  const till = await openTill(shop);
  const read = async (id: string): Promise<ActiveOrder> => (await till.get(`/v1/orders/${id}`)).body;
  const shown = ({ lines, paid_apart = [], updated_at: _, split_locked = false, ...about }: ActiveOrder) => ({
    ...about,
    split_locked,
    lines: nameless(lines),
    paid_apart: nameless(paid_apart),
  });
  await fc.assert(
    fc.asyncProperty(
      fc.array(line, { minLength: 2, maxLength: 4 }),
      guests,
      discounts,
      async (lines, payers, discount) => {
        const order = anOrder(shop.outlet.id, { lines: lines.flatMap(wireLines) });
        const { order_id } = (await till.outbox.post('/v1/orders', order)).body;
        const reductions = { client_event_id: crypto.randomUUID(), promotions: [], discount };
        await till.patch(`/v1/orders/${order_id}/reductions`, reductions);
        // Each guest starts from the bill as the server has it, so an earlier forecast is not
        // carried into the next.
        for (const { at, units, cut } of payers) {
          const bill = await read(order_id);
          const own = bill.lines.filter(({ parent_order_item_id }) => parent_order_item_id === null);
          // Whoever takes the last of it pays the bill.
          if (own.length < 2) break;
          const { id, quantity, cut_parts, weight_unit_label } = own[at % own.length]!;
          // Weighed lines and lines already cut go as a whole: they are sent with 0 units, which
          // `takeOfLine` reads as all of the line.
          const isByPiece = !cut_parts && !weight_unit_label;
          const wanted: SplitWireLine = {
            order_item_id: id,
            units: isByPiece && !cut ? Math.min(units, Number(quantity)) : 0,
            ...(isByPiece && cut && { cut_parts: cut, parts: Math.min(units, cut) }),
          };
          const split = { client_event_id: crypto.randomUUID(), parent_id: order_id, lines: [wanted] };
          const { paid_apart: before = [] } = bill;
          // A first pass with amount 0, just to learn which lines go. `withGuestPaid` appends them
          // to `paid_apart`, so those past the earlier length are this guest's.
          const { paid_apart = [] } = withGuestPaid(bill, split, 0);
          const taken = paid_apart.slice(before.length);
          const discount_total = addAmounts(
            taken.flatMap((each) => [each.line_discount_gross_minor ?? 0, each.split_discount_share ?? 0]),
          );
          // Line totals count before reductions here: 60,000 with a line discount of 900 and a
          // share of 350 in the bill's discount leaves 58,750 due.
          const gross = addAmounts(taken.map(({ line_total }) => line_total));
          const due = gross - discount_total;
          const paying = aClose([aLine({ unit_price_minor: gross })], { split, discount_total });
          const answer = await till.post(`/v1/orders/${crypto.randomUUID()}/close-and-pay`, paying);
          expect(answer.body).toMatchObject({ status: 'closed', grand_total: due });
          expect(shown(withGuestPaid(bill, split, due))).toEqual(shown(await read(order_id)));
        }
      },
    ),
    { numRuns: 40 },
  );
});
