/*
 * Changes preorders through the `edit` action and checks the price, the ready count and who has to
 * approve. A swap removes a line and adds another, so a line has a new id after it, and later
 * steps read the row again to find it. A plain `act` is the cashier, and passing `manager` gives
 * the approval that a changed total asks for. The server is shared, the shop is new for each test.
 */
import { afterAll, beforeEach, expect, test } from 'vitest';
import { orderItems } from '../bills/rows.ts';
import { addItem, itemVariants, qtyPriceTiers } from '../catalog/itemRows.ts';
import { aLine } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { cash, DAY_MS, openShop } from './shop.fixture.ts';

const server = await startTestServer();
afterAll(() => server.close());

let shop: Awaited<ReturnType<typeof openShop>>;
beforeEach(async () => {
  shop = await openShop(server);
});

test('a cashier puts the day off alone', async () => {
  const { order, act, row } = shop;
  const { order_id: id } = await order();
  const ready_at = new Date(Date.now() + 20 * DAY_MS).toISOString();
  // No manager is passed: a later day changes no money, so the cashier may do it.
  expect((await act(id, 'edit', { reason: 'Ganti tanggal siap', ready_at })).status).toBe(200);
  expect(await row(id)).toMatchObject({ ready_at, grand_total_minor: 135_000 });
});

test('another size for the same money asks nobody, and has yet to come', async () => {
  const { order, act, row, db, umbrellas, staff, till, outlet } = shop;
  const { order_id: id, lines } = await order();
  // All three have come in the old size, so that the swap below has a count to reset.
  await act(id, 'lines-ready', { goods_ready_qty: 3 });
  const [goods] = lines;
  const { item_id } = umbrellas(1);
  const sizeAt = (unit_price_minor: number) => db.insert(itemVariants, { item_id, unit_price_minor }).id;
  const swap = (variant_id: string, removed: string) => ({
    reason: 'Ganti ukuran',
    removed_line_ids: [removed],
    added: [{ item_id, variant_id, quantity: 3 }],
  });
  // 3 × 50_000 is 150_000 against the 135_000 agreed, so a cashier may not do it alone.
  const dearer = swap(sizeAt(50_000), goods!.id);
  expect((await act(id, 'edit', dearer)).body.error).toBe('manager_override_required');
  const jacket = addItem(db, {
    name_localized: { 'id-ID': 'Jaket' },
    kind: 'good',
    is_sellable: true,
    unit_price_minor: 500_000,
  });
  // The total stays at 135_000, but only because a price was typed in for a jacket that costs
  // 500_000. An equal total reached that way still needs a manager.
  const atOwnPrice = { ...dearer, added: [{ item_id: jacket.id, price_minor: 135_000 }] };
  expect((await act(id, 'edit', atOwnPrice)).body.error).toBe('manager_override_required');
  // 3 × 45_000 is the old total, with no price typed in.
  const same = sizeAt(45_000);
  expect((await act(id, 'edit', swap(same, goods!.id))).status).toBe(200);
  const swapped = await row(id);
  // The three that had come were of the other size, so the count is back at 0 and the order waits
  // again.
  expect(swapped).toMatchObject({
    goods_variant_id: same,
    goods_ready_qty: '0',
    status: 'received',
    balance_minor: 135_000,
  });
  const manager = await staff('manager');
  // Two of the same, which have come: they are still there.
  await act(id, 'lines-ready', { goods_ready_qty: 3 });
  // The size stays and the number falls from 3 to 2. The total falls with it, and a lower one
  // needs a manager just as a higher one does.
  const fewer = { ...swap(same, swapped.lines[0]!.id), added: [{ item_id, variant_id: same, quantity: 2 }] };
  expect((await act(id, 'edit', fewer)).body.error).toBe('manager_override_required');
  await act(id, 'edit', fewer, manager);
  const two = await row(id);
  // Three had come and two are wanted, so two count as ready and the order stays ready, at 2 ×
  // 45_000.
  expect(two).toMatchObject({ goods_ready_qty: '2', status: 'ready', balance_minor: 90_000 });
  await act(id, 'edit', swap(dearer.added[0]!.variant_id, two.lines[0]!.id), manager);
  expect(await row(id)).toMatchObject({ balance_minor: 150_000 });

  // Nobody has cancelled anything.
  await act(id, 'lines-ready', { goods_ready_qty: 3 });
  await act(id, 'collect', cash(150_000));
  const { body: sold } = await till.get(`/v1/orders/recent?outlet_id=${outlet.id}`);
  // Three swaps leave three struck lines before the one that stands. `replaced` tells them from
  // lines that a customer cancelled.
  const gone = { cancelled: true, replaced: 'resize' };
  expect(sold.orders[0].lines).toMatchObject([gone, gone, gone, { cancelled: false }]);
});

test('a piece that was measured anew costs what it measures, and biscuits can become half a kilo more', async () => {
  const { order, act, row, db, staff } = shop;
  const manager = await staff('manager');
  // The price is the measure times the rate: 3,47 × 1.855.000 = 6.436.850.
  const piece = aLine({
    open_name: 'Lemari dapur',
    unit_price_minor: 6_436_850,
    note: '3,47 m · Rp 1.855.000/m',
  });
  const { order_id: id, lines } = await order({}, { lines: [piece] });
  // 3,6 × 1.855.000 = 6.678.000. `repriced` changes the line itself, so it keeps its id, unlike a
  // swap.
  const repriced = [{ line_id: lines[0]!.id, price_minor: 6_678_000, note: '3,6 m · Rp 1.855.000/m' }];
  expect((await act(id, 'edit', { reason: 'Ganti ukuran', repriced })).body.error).toBe(
    'manager_override_required',
  );
  await act(id, 'edit', { reason: 'Ganti ukuran', repriced }, manager);
  expect(await row(id)).toMatchObject({
    grand_total_minor: 6_678_000,
    lines: [{ id: lines[0]!.id, note: '3,6 m · Rp 1.855.000/m' }],
  });

  const biscuits = { kind: 'weight', weight_unit_label: 'kg', is_sellable: true, unit_price_minor: 120_000 };
  const { id: item_id } = addItem(db, { name_localized: { 'id-ID': 'Kue kering' }, ...biscuits });
  const { id: item_variant_id } = db.insert(itemVariants, { item_id, unit_price_minor: 120_000 });
  // 1.5 kg at 120_000 is 180_000 at first.
  const ordered = { is_open_item: false, item_id, item_variant_id, unit_price_minor: 120_000, quantity: 1.5 };
  const taken = await order({}, { lines: [aLine(ordered)] });
  const removed_line_ids = [taken.lines[0]!.id];
  const added = [{ item_id, variant_id: item_variant_id, quantity: 2.25 }];
  await act(taken.order_id, 'edit', { reason: 'Ganti ukuran', removed_line_ids, added }, manager);
  // 2.25 × 120_000 = 270_000, and the quantity keeps its fraction.
  expect(await row(taken.order_id)).toMatchObject({ grand_total_minor: 270_000, goods_qty: '2.25' });
});

test('another size keeps what was chosen with the goods, and the price of the day but for what the sizes differ by', async () => {
  const { order, act, row, db, umbrellas } = shop;
  // Two at 45_000 make 90_000, with a note that the change below does not repeat.
  const { order_id: id, lines } = await order({}, { lines: [{ ...umbrellas(2), note: 'Print: Sari' }] });
  const { item_id, item_variant_id: before } = db.get(orderItems, lines[0]!.id);
  // Both cost more by now.
  db.update(itemVariants, before!, { unit_price_minor: 48_000 });
  // Both sizes cost 48_000 today, so they differ by nothing and the customer keeps 45_000 each. At
  // today's price it would be 96_000.
  const variant_id = db.insert(itemVariants, { item_id: item_id!, unit_price_minor: 48_000 }).id;
  const change = {
    reason: 'Ganti ukuran',
    removed_line_ids: [lines[0]!.id],
    added: [{ item_id, variant_id, quantity: 2 }],
  };
  // The total is unchanged, so this passes without a manager.
  expect((await act(id, 'edit', change)).status).toBe(200);
  // The note was carried over from the removed line.
  expect(await row(id)).toMatchObject({
    grand_total_minor: 90_000,
    lines: [{ variant_id, note: 'Print: Sari' }],
  });
});

test('eighty boxes that become more cost what so many do, and a few guests fewer change nothing of that', async () => {
  const { order, act, row, db, umbrellas, staff } = shop;
  const manager = await staff('manager');
  const { item_id, item_variant_id } = umbrellas(1);
  const variant_id = item_variant_id!;
  // From 100 pieces on each costs 40_000; the 80 ordered first cost 45_000 each.
  const many = { min_qty: 100, unit_price_minor: 40_000, is_active: true };
  db.insert(qtyPriceTiers, { item_id: item_id!, item_variant_id: variant_id, ...many });
  const { order_id: id } = await order({}, { lines: [umbrellas(80)] });
  // The line id is read anew on each call, because the edit before has replaced the line.
  const become = async (quantity: number) => {
    const added = [{ item_id: item_id!, variant_id, quantity }];
    const removed_line_ids = [(await row(id)).lines[0]!.id];
    await act(id, 'edit', { reason: 'Ganti jumlah', removed_line_ids, added }, manager);
    return (await row(id)).grand_total_minor;
  };
  // 120 × 40_000 = 4_800_000. Then 98 is below the tier of 100 but keeps its price: 98 × 40_000 =
  // 3_920_000.
  expect([await become(120), await become(98)]).toEqual([4_800_000, 3_920_000]);
  // It was somebody else who wanted more.
  expect((await row(id)).lines[0]!.once).toContainEqual({ quantity: 80, price_minor: 3_600_000 });
  // Back at 80 the order costs what 80 had cost at first, 3_600_000, and not 80 × 40_000 =
  // 3_200_000.
  expect([await become(120), await become(80)]).toEqual([4_800_000, 3_600_000]);
});

test('fewer boxes don’t cost what as many with an egg had cost', async () => {
  const { order, act, row, umbrellas, staff } = shop;
  // The fifty with an egg cost 2_500_000, the sum that must not turn up for fifty without one.
  const withEgg = { ...umbrellas(50), modifiers: ['Telur'], unit_price_minor: 50_000 };
  const gross = { line_subtotal: 2_500_000, line_total: 2_500_000 };
  const { order_id: id, lines } = await order({}, { lines: [umbrellas(80), { ...withEgg, ...gross }] });
  const { item_id, item_variant_id: variant_id } = umbrellas(1);
  const manager = await staff('manager');
  // The added line names no modifiers. The egg stays because the new line takes over the options
  // of the removed one.
  const become = (line: string, quantity: number) => {
    const added = [{ item_id: item_id!, variant_id: variant_id!, quantity }];
    return act(id, 'edit', { reason: 'Ganti jumlah', removed_line_ids: [line], added }, manager);
  };
  // This strikes the line of 50 with an egg, which puts it among the numbers ordered before.
  await become(lines[1]!.id, 60);
  // Now 50 plain ones are wanted. Matching by number alone would find the struck line and ask
  // 2_500_000 instead of 50 × 45_000 = 2_250_000.
  await become(lines[0]!.id, 50);
  expect((await row(id)).grand_total_minor).toBe(60 * 50_000 + 50 * 45_000);
});
