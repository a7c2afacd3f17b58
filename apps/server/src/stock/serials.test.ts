import { randomUUID } from 'node:crypto';
import { afterAll, expect, test } from 'vitest';
import { orderItems } from '../bills/rows.ts';
import { addItem, itemVariants } from '../catalog/itemRows.ts';
import { outlets } from '../outlet/outlets.ts';
import { aLine, aSale, openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { cash, event, openLaundry } from '../titipan/laundry.fixture.ts';
import { someGoods } from './goods.fixture.ts';
import { serials } from './serials.ts';

const server = await startTestServer();
afterAll(() => server.close());

test('a piece is sold once: live the second customer hears it, out of a queue it is booked', async () => {
  const shop = await server.business({ outlet: { vertical: 'retail' } });
  const till = await openTill(shop);
  const outlet_id = shop.outlet.id;
  const item = addItem(shop.db, {
    name_localized: { 'id-ID': 'Power Bank' },
    kind: 'good',
    unit_price_minor: 189_000,
    is_sellable: true,
    tracks_serials: true,
  });
  const size = shop.db.insert(itemVariants, { item_id: item.id, unit_price_minor: 189_000 });
  const piece = { outlet_id, item_variant_id: size.id };
  const register = { client_event_id: randomUUID(), ...piece, serial_nos: ['A1', ' A2 ', 'A1'] };
  expect((await till.post('/v1/inventory/serials', register)).status).toBe(403);
  await shop.owner.post('/v1/inventory/serials', register);
  const left = async () =>
    (await till.get(`/v1/inventory/serials?outlet_id=${outlet_id}&variant_id=${size.id}`)).body.serials.map(
      ({ serial_no }: { serial_no: string }) => serial_no,
    );
  expect(await left()).toEqual(['A1', 'A2']);

  const line = { item_id: item.id, item_variant_id: size.id, unit_price_minor: 189_000, serial_nos: ['A1'] };
  const sale = () => aSale(outlet_id, { lines: [aLine(line)] });
  const sold = await till.post('/v1/sales', sale());
  expect([sold.status < 300, await left()]).toEqual([true, ['A2']]);
  expect(await till.post('/v1/sales', sale())).toMatchObject({
    status: 409,
    body: { error: 'serial_not_in_stock', details: { serial: 'A1' } },
  });

  // Whoever types it in small letters means the same piece.
  await shop.owner.post('/v1/inventory/serials', {
    ...register,
    client_event_id: randomUUID(),
    serial_nos: ['a2'],
  });
  const looked = await till.get('/v1/inventory/serials/lookup?serial_no=a1');
  expect([looked.body, await left()]).toMatchObject([{ serial_no: 'A1', status: 'sold' }, ['A2']]);

  // It came back, and is sold to somebody else.
  shop.db.update(serials, shop.db.first(serials, { serial_no: 'A1' })!.id, { status: 'returned' });
  expect(await left()).toEqual(['A1', 'A2']);
  expect([(await till.post('/v1/sales', sale())).status < 300, await left()]).toEqual([true, ['A2']]);

  await shop.owner.post('/v1/inventory/serials/transition', {
    client_event_id: randomUUID(),
    status: 'written_off',
    serial_no: 'A2',
  });
  expect(shop.db.list(serials, {}, { order: 'serial_no' }).map(({ status }) => status)).toEqual([
    'sold',
    'written_off',
  ]);
  expect(await till.get('/v1/inventory/serials/lookup?serial_no=B9')).toMatchObject({
    status: 404,
    body: { error: 'serial_not_found' },
  });
});

test('a mistyped number is put right while its piece is here, and never becomes that of another', async () => {
  const shop = await server.business({ outlet: { vertical: 'retail' } });
  const till = await openTill(shop, 'owner');
  const goods = someGoods(shop, null, { tracks_serials: true });
  await goods.receive({ quantity: 2, unit_cost_minor: 5_000, serials: ['A1', 'A8'] });
  const correct = async (from: string, serial_no: string) => {
    const { id } = shop.db.first(serials, { serial_no: from })!;
    return (await till.patch(`/v1/inventory/serials/${id}`, { serial_no })).body;
  };
  expect(await correct('A8', 'a1')).toMatchObject({ error: 'serial_taken' });
  expect(await correct('A8', ' A2 ')).toMatchObject({ serial_no: 'A2', status: 'in_stock' });
  const line = aLine({ item_id: goods.item.id, item_variant_id: goods.id, serial_nos: ['A2'] });
  expect((await till.post('/v1/sales', aSale(shop.outlet.id, { lines: [line] }))).status).toBeLessThan(300);
  expect(await correct('A2', 'A3')).toMatchObject({ error: 'serial_settled' });
  expect(Number(goods.left())).toBe(1);
});

test('what becomes of a piece changes how many there are, and a refund that follows adds none', async () => {
  const shop = await server.business({ outlet: { vertical: 'retail' } });
  const till = await openTill(shop, 'owner');
  const goods = someGoods(shop, null, { tracks_serials: true });
  await goods.receive({ quantity: 3, unit_cost_minor: 5_000, serials: ['A1', 'A2', 'A3'] });
  const move = (serial_no: string, status: string) =>
    till.post('/v1/inventory/serials/transition', { client_event_id: randomUUID(), serial_no, status });
  const left = () => Number(goods.left());

  await move('A1', 'written_off');
  expect(left()).toBe(2);
  await move('A1', 'in_stock');
  expect(left()).toBe(3);

  const line = aLine({ item_id: goods.item.id, item_variant_id: goods.id, serial_nos: ['A2'] });
  const { order_id } = (await till.post('/v1/sales', aSale(shop.outlet.id, { lines: [line] }))).body;
  expect(left()).toBe(2);
  // Whoever brings it back has no receipt any more.
  const found = (await till.get('/v1/inventory/serials/lookup?serial_no=a2')).body;
  expect(found.sale).toMatchObject({ order_number: '0001', outlet_id: shop.outlet.id, customer_name: null });
  await move('A2', 'returned');
  expect(left()).toBe(3);
  const [sold] = shop.db.list(orderItems, { order_id });
  const refund = { client_event_id: randomUUID(), reason: 'x', reason_code: 'wrong_item' };
  const lines = [{ order_item_id: sold!.id, quantity: '1' }];
  expect((await till.post(`/v1/orders/${order_id}/refund`, { ...refund, lines })).status).toBe(200);
  expect(left()).toBe(3);

  // One was sold without its number, which is taken out when somebody misses it.
  goods.sell(1);
  await move('A3', 'written_off');
  expect(left()).toBe(2);
  await move('A1', 'written_off');
  expect(left()).toBe(1);
});

test.each(['refunded', 'voided'])(
  'of two packages that come back apart, the last one %s, all numbers are here again',
  async (how) => {
    const shop = await server.business({ outlet: { vertical: 'retail' } });
    const till = await openTill(shop, 'owner');
    const goods = someGoods(shop, null, { tracks_serials: true });
    await goods.receive({ quantity: 2, unit_cost_minor: 5_000, serials: ['A1', 'A2'] });
    const names = { name_localized: { 'id-ID': 'HP dan pulsa' }, unit_price_minor: 50_000 };
    const { id: item_id } = addItem(shop.db, { ...names, kind: 'bundle', is_sellable: true });
    const part = {
      item_id: goods.item.id,
      item_variant_id: goods.id,
      is_open_item: false,
      unit_price_minor: 0,
    };
    const lines = [
      aLine({ item_id, is_open_item: false, local_id: 'box', quantity: 2, unit_price_minor: 50_000 }),
      aLine({ ...part, parent_local_id: 'box', quantity: 2, serial_nos: ['A1', 'A2'] }),
    ];
    const { order_id } = (await till.post('/v1/sales', aSale(shop.outlet.id, { lines }))).body;
    const box = shop.db.list(orderItems, { order_id }).find((line) => line.item_id === item_id)!;
    const refund = () =>
      till.post(`/v1/orders/${order_id}/refund`, {
        client_event_id: randomUUID(),
        reason: 'x',
        reason_code: 'wrong_item',
        lines: [{ order_item_id: box.id, quantity: '1' }],
      });
    const there = () => [goods.left(), shop.db.list(serials, { status: ['in_stock', 'returned'] }).length];
    expect([(await refund()).status, there()]).toEqual([200, ['1', 0]]);
    if (how === 'refunded') await refund();
    else await till.post(`/v1/orders/${order_id}/void`, { client_event_id: randomUUID(), reason: 'x' });
    expect(there()).toEqual(['2', 2]);
  },
);

test('a piece that was sold at another outlet than the one that had it is in stock nowhere, and comes back there', async () => {
  const shop = await server.business({ outlet: { vertical: 'retail' } });
  const till = await openTill(shop, 'owner');
  const { id: there } = shop.db.insert(outlets, { ...shop.outlet, id: randomUUID(), name: 'Depok' });
  const goods = someGoods(shop, null, { tracks_serials: true });
  await goods.receive({ quantity: 2, unit_cost_minor: 5_000, serials: ['A1', 'A2'] });
  const send = {
    client_event_id: randomUUID(),
    source_outlet_id: shop.outlet.id,
    destination_outlet_id: there,
  };
  const lines = [{ item_variant_id: goods.id, quantity: '2', serials: ['A1', 'A2'] }];
  expect((await till.post('/v1/stock-transfers', { ...send, lines })).status).toBe(204);

  const line = aLine({ item_id: goods.item.id, item_variant_id: goods.id, serial_nos: ['A1'] });
  const sale = aSale(shop.outlet.id, { lines: [line], queued: true });
  const { order_id } = (await till.outbox.post('/v1/sales', sale)).body;
  expect([goods.left(), goods.left(there)]).toEqual(['0', '1']);

  const [sold] = shop.db.list(orderItems, { order_id });
  const refund = { client_event_id: randomUUID(), reason: 'x', reason_code: 'wrong_item' };
  const back = [{ order_item_id: sold!.id, quantity: '1' }];
  expect((await till.post(`/v1/orders/${order_id}/refund`, { ...refund, lines: back })).status).toBe(200);
  const { body } = await till.get(`/v1/inventory/serials?outlet_id=${shop.outlet.id}&variant_id=${goods.id}`);
  expect([goods.left(), body.serials]).toMatchObject(['1', [{ serial_no: 'A1' }]]);
});

test('goods with numbers come in with one for each piece, and no number stands on two', async () => {
  const shop = await server.business({ outlet: { vertical: 'retail' } });
  const about = { kind: 'good', unit_price_minor: 189_000, is_sellable: true, is_inventory_tracked: true };
  const item = addItem(shop.db, {
    ...about,
    name_localized: { 'id-ID': 'Power Bank' },
    tracks_serials: true,
  });
  const { id: item_variant_id } = shop.db.insert(itemVariants, {
    item_id: item.id,
    unit_price_minor: 189_000,
  });
  const receive = async (quantity: number, numbers?: string[]) => {
    const line = { item_variant_id, quantity, ...(numbers && { serials: numbers }) };
    const { status, body } = await shop.owner.post('/v1/inventory/receive', {
      client_event_id: randomUUID(),
      outlet_id: shop.outlet.id,
      lines: [line],
    });
    return status < 300 ? 'ok' : body.error;
  };
  expect(await receive(2)).toBe('serials_count_mismatch');
  expect(await receive(2, ['A1', ' A1 '])).toBe('serials_count_mismatch');
  expect(await receive(2, ['A1', 'A2'])).toBe('ok');
  expect(await receive(2, ['A3', 'A2'])).toBe('serial_in_stock');
  expect(shop.db.list(serials, { status: 'in_stock' }).map(({ serial_no }) => serial_no)).toEqual([
    'A1',
    'A2',
  ]);

  const { id: other } = shop.db.insert(outlets, { ...shop.outlet, id: randomUUID(), name: 'Depok' });
  const move = async (quantity: string, numbers: string[]) => {
    const { status, body } = await shop.owner.post('/v1/stock-transfers', {
      client_event_id: randomUUID(),
      source_outlet_id: shop.outlet.id,
      destination_outlet_id: other,
      lines: [{ item_variant_id, quantity, serials: numbers }],
    });
    return status < 300 ? 'ok' : body.error;
  };
  expect(await move('1', [])).toBe('serials_count_mismatch');
  expect(await move('1', ['B1'])).toBe('serial_not_in_stock');
  expect(await move('1', ['A2'])).toBe('ok');
  expect(shop.db.list(serials, { outlet_id: other }).map(({ serial_no }) => serial_no)).toEqual(['A2']);
});

/** Second-hand phones IMEI001 and IMEI002 lie on the shelf. */
async function repairShop() {
  const opened = await openLaundry(server);
  const { till, owner, db, ...shop } = opened;
  const goods = someGoods({ ...shop, owner, db }, null, { tracks_serials: true });
  await goods.receive({ quantity: 2, unit_cost_minor: 5_000, serials: ['IMEI001', 'IMEI002'] });
  const phone = (serial: string) =>
    aLine({ item_id: goods.item.id, item_variant_id: goods.id, is_open_item: false, serial_nos: [serial] });
  const offered = async () => {
    const query = `outlet_id=${shop.outlet.id}&variant_id=${goods.id}`;
    const { body } = await till.get(`/v1/inventory/serials?${query}`);
    return body.serials.map(({ serial_no }: { serial_no: string }) => serial_no);
  };
  const sell = (serial: string) => till.post('/v1/sales', aSale(shop.outlet.id, { lines: [phone(serial)] }));

  const repair = aLine({ open_name: 'Cek', unit_price_minor: 50_000 });
  return { ...opened, goods, phone, offered, sell, repair };
}

test('a phone that waits with a repair is nobody else’s, until its customer doesn’t want it any more', async () => {
  const { till, owner, takeIn, anIntake, act, db, goods, phone, offered, sell, repair, ...shop } =
    await repairShop();
  const { order_id } = await takeIn({}, { lines: [repair, phone('IMEI001')] });
  await act(order_id, 'status', { to: 'ready' });
  expect(await offered()).toEqual(['IMEI002']);
  expect(await sell('imei001')).toMatchObject({ status: 409, body: { error: 'serial_not_in_stock' } });

  const register = { client_event_id: randomUUID(), outlet_id: shop.outlet.id, item_variant_id: goods.id };
  const again = { ...register, serial_nos: ['IMEI001'] };
  expect((await owner.post('/v1/inventory/serials', again)).status).toBe(409);
  expect((await till.post('/v1/orders', anIntake({}, { lines: [phone('IMEI001')] }))).status).toBe(409);

  // Orders of before, and those of a till that was away, may both name it: neither blocks the other.
  const late = anIntake({}, { lines: [phone('IMEI001')] });
  const { order_id: other } = (await till.outbox.post('/v1/orders', late)).body;
  expect((await act(order_id, 'collect', cash(78_000))).status).toBe(200);
  expect(db.first(serials, { serial_no: 'IMEI001' })).toMatchObject({ status: 'sold' });
  await owner.post(`/v1/titipan/${other}/cancel`, { ...event(), reason: 'Batal', fee_minor: 0 });

  const { order_id: changed, lines } = await takeIn({}, { lines: [repair, phone('IMEI002')] });
  expect(await offered()).toEqual([]);
  const removed_line_ids = [lines[1]!.id];
  await owner.post(`/v1/titipan/${changed}/edit`, { ...event(), reason: 'Batal', removed_line_ids });
  expect(await offered()).toEqual(['IMEI002']);
  expect((await sell('IMEI002')).status).toBeLessThan(300);
});

test('a phone whose number was mistyped is fetched by the right one, and a receipt of before keeps its own', async () => {
  const { till, owner, takeIn, row, act, db, phone, repair, ...shop } = await repairShop();
  const sale = aSale(shop.outlet.id, { lines: [phone('IMEI001')] });
  const before = db.first(orderItems, { order_id: (await till.post('/v1/sales', sale)).body.order_id })!;
  const returned = [{ order_item_id: before.id, quantity: '1' }];
  const back = { ...event(), reason: 'x', reason_code: 'wrong_item', lines: returned };
  await owner.post(`/v1/orders/${before.order_id}/refund`, back);

  const { order_id, lines } = await takeIn({}, { lines: [repair, phone('imei001')] });
  expect(lines.map(({ serial_nos }) => serial_nos)).toEqual([undefined, ['imei001']]);
  const { id } = db.first(serials, { serial_no: 'IMEI001' })!;
  await owner.patch(`/v1/inventory/serials/${id}`, { serial_no: 'IMEI007' });
  expect((await row(order_id)).lines[1]!.serial_nos).toEqual(['IMEI007']);
  expect((await act(order_id, 'collect', cash(78_000))).status).toBe(200);
  expect(db.get(serials, id).status).toBe('sold');
  expect(db.get(orderItems, before.id).serial_nos).toEqual(['IMEI001']);
});

test.each([
  ['fetched', 'collect', cash(78_000)],
  ['called off', 'cancel', { reason: 'Salah catat', fee_minor: 0 }],
])(
  'a repair that was %s by a slip has its phone again, unless somebody else has it by now',
  async (_, end, body) => {
    const { owner, takeIn, act, db, phone, offered, sell, repair } = await repairShop();
    const { order_id } = await takeIn({}, { lines: [repair, phone('IMEI001')] });
    const slip = async (id: string) => {
      expect((await act(id, end, body, owner)).status).toBeLessThan(300);
    };
    const hereAgain = async (id: string): Promise<string> =>
      (await act(id, 'here-again', {}, owner)).body.order_id;
    await slip(order_id);
    const again = await hereAgain(order_id);
    expect(await offered()).toEqual(['IMEI002']);
    expect((await sell('IMEI001')).status).toBe(409);

    if (end === 'cancel') {
      await slip(again);
      expect((await sell('IMEI001')).status).toBeLessThan(300);
      const late = await hereAgain(again);
      const sold = db.first(serials, { serial_no: 'IMEI001' });
      expect((await act(late, 'collect', cash(78_000))).status).toBe(200);
      expect(db.first(serials, { serial_no: 'IMEI001' })).toEqual(sold);
    } else {
      await slip(again);
      expect(db.first(serials, { serial_no: 'IMEI001' })).toMatchObject({ status: 'sold' });
    }
  },
);
