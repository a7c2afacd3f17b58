/*
 * Checks the board's rules on plain data: which goods a search or filter finds, how long they
 * wait, how a row is worded, and how writes still queued on this till change what is shown.
 * aDropOff supplies a received order of three bags, 72,800 in total with 50,000 paid, and a case
 * overrides the fields it is about. The translator returns its key, so assertions name keys and
 * not sentences.
 */
import type { ItemVariant } from '@meradin/wire/catalog/items';
import { expect, test } from 'vitest';
import type { PendingTitipan } from '../../api/titipan/pendingWrites';
import type { Translate } from '../../i18n/translate';
import { canCloseUnclaimed, columnsOf, filterColumns, isFoundBy, lateFor } from './boardRules';
import { goodsOf, owedBack, rowFromOpen } from './goods';
import { aDropOff } from './goods.fixture';
import { estimateNote, lineSummary, shelfRow } from './goodsWords';
import { sumsBetween } from './sumsBetween';

/**
 * At offset 420 this is 12.00 on 10 January, so one hour ago is still today and 13 hours ago is
 * 23.00 yesterday; the cases that count days lean on that.
 */
const now = Date.parse('2026-01-10T05:00:00.000Z');
const time = { now, offsetMin: 420, reminderDays: 3 };
const daysAgo = (days: number) => new Date(now - days * 86_400_000).toISOString();
const written = { enqueuedAt: daysAgo(0) };

const words = { t: ((key: string) => key) as Translate, locale: 'id-ID', time };

test('a bag is found by its number, a name, four figures of a phone, a plate or an old nota', () => {
  const goods = aDropOff({ item_desc: 'iPhone 11', ref_label: 'B 1234 XY', legacy_number: 'A-012 / b' });
  const finds = (query: string) => isFoundBy(goods, query);
  // '0812-0000-142' loses its dashes and its leading 0, and the 8120000142 that is left ends the
  // stored phone number.
  expect(['0142', 'rina', '0142', '1234xy', 'a012b', '0812-0000-142', 'iphone', ''].every(finds)).toBe(true);
  // Five figures are neither the last four nor a number of at least eight, so '00142' fails though
  // the phone ends in it; '-' is found as plain text inside LDY-A-0142.
  expect(['0143', '00142', '-'].filter(finds)).toEqual(['-']);
});

test('what is ready waits since it could be fetched; a nota of before since its day', () => {
  const ready = { status: 'ready', ready_at: daysAgo(5) } as const;
  const late = (more: object) => lateFor(aDropOff({ ...ready, ...more }), time);
  expect(late({ status_changed_at: daysAgo(3) })).toBe(3);
  // Two days stay below the three of reminderDays and count as 0; with pindahan the same goods
  // count from ready_at, which gives 5.
  expect(late({ status_changed_at: daysAgo(2) })).toBe(0);
  expect(late({ status_changed_at: daysAgo(2), pindahan: true })).toBe(5);
  expect(lateFor(aDropOff({ ...ready, status_changed_at: daysAgo(9) }), { ...time, reminderDays: 0 })).toBe(
    0,
  );
});

test('a row says since when its goods lie there or are gone, whatever was promised', () => {
  // ready_at lies a day ahead here, so the row has to count from status_changed_at instead.
  const when = (hours: number, more: object = {}) =>
    shelfRow(
      aDropOff({ status: 'ready', ready_at: daysAgo(-1), status_changed_at: daysAgo(hours / 24), ...more }),
      words,
    ).when;
  expect(when(1)).toMatch(/^\d\d\.\d\d$/);
  const gone = { status: 'collected' };
  const settled = aDropOff({ status: 'ready', isShort: true, bags_collected: 3, balance_minor: 0 });
  expect(shelfRow(settled, words).detail).toBe('titipanBoard.gone');
  // Once the goods are collected, a ready_at of five days ago no longer counts, even with
  // pindahan.
  const ofBefore = { ...gone, pindahan: true, ready_at: daysAgo(5) };
  expect([when(13), when(13, gone), when(13, ofBefore)]).toEqual(Array(3).fill('titipanBoard.yesterday'));
});

test('no answer is awaited to an estimate whose message didn’t arrive', () => {
  const asked = (sent_count: number) => {
    const sent = { id: 'e1', state: 'sent', total_minor: 115_000, url: '', sent_count } as const;
    const estimate = { ...sent, expires_at: daysAgo(-3), last_sent_at: daysAgo(0) };
    const goods = aDropOff({ status: 'received', estimate });
    return [estimateNote(goods, words), shelfRow(goods, words).detailTone];
  };
  // A sent_count of 0 makes the estimate unheard, which puts this note into the row's detail in
  // rose. After one sending the row states the estimate without a tone.
  expect(asked(0)).toEqual(['titipanEstimate.unsent', 'rose']);
  expect(asked(1)).toEqual(['titipanEstimate.unagreed.sent', undefined]);
});

test('a manager may close what nobody has fetched for so many days, to the hour', () => {
  const settings = { unclaimed_action: 'manager_close', final_notice_days: 3 } as const;
  const at = (days: number, ready_at = daysAgo(9)) =>
    aDropOff({ status: 'ready', ready_at, status_changed_at: daysAgo(days) });
  const mayClose = (days: number) => canCloseUnclaimed(at(days), settings, now);
  expect([mayClose(3), mayClose(2.99)]).toEqual([true, false]);
  // Their owner was told to come yesterday.
  expect(canCloseUnclaimed(at(5, daysAgo(1)), settings, now)).toBe(false);
  // Without an unclaimed_action even 30 days don't allow it.
  expect(canCloseUnclaimed(at(30), { final_notice_days: 3 }, now)).toBe(false);
});

test('the board shows what this till has done before the server knows of it', () => {
  const row = aDropOff({ order_id: 'one', status: 'started', paid_minor: 50_000, balance_minor: 22_800 });
  const show = (queued: PendingTitipan['queued'], refused: PendingTitipan['refused'] = []) =>
    goodsOf([row], { queued, refused }, new Map())[0]!;
  const about = { ...written, orderId: 'one' };
  const move = (to: 'started' | 'ready') =>
    ({ kind: 'titipanStatus', clientEventId: to, ...about, to }) as const;
  const pay = { kind: 'partialPayment', clientEventId: 'p', ...about, amountMinor: 22_800 } as const;
  const money = { ...pay, paymentMethod: 'cash', actorUserId: '' };

  // Unless a write has notReady, a status only moves forward: started (step 1), queued after ready
  // (step 2), changes nothing.
  expect(show([move('ready'), move('started')]).status).toBe('ready');
  expect(show([money])).toMatchObject({ paid_minor: 72_800, balance_minor: 0 });
  // The server already counts what the till that took it in still sends, and nothing of others.
  const half = aDropOff({ order_id: 'one', device_id: 'a', awaited_minor: 10_000, balance_minor: 12_800 });
  // The 10,000 that till 'a' still has to send is already off the balance of 12,800. Queued from
  // 'a', it is subtracted and added back, so 12,800 stays; from 'b' it is new money and leaves
  // 2,800.
  const owedAfter = (deviceId: string) =>
    goodsOf([half], { queued: [{ ...money, amountMinor: 10_000, deviceId }], refused: [] }, new Map())[0]!
      .balance_minor;
  expect([owedAfter('a'), owedAfter('b')]).toEqual([12_800, 2_800]);
  // A refused payment leaves the balance alone and is only attached to the row.
  expect(show([], [money])).toMatchObject({ balance_minor: 22_800, refused: [{ clientEventId: 'p' }] });
  const gone = { kind: 'titipanPickup', clientEventId: 'b', ...about, bags: 5 } as const;
  // Five bags out of three are capped at 3. isShort also needs the status ready, hence the queued
  // move: the row itself is only started.
  expect(show([move('ready'), gone])).toMatchObject({ bags_collected: 3, isShort: true });
  const collect = { kind: 'titipanCollect', clientEventId: 'c', ...about, amountMinor: 22_800 } as const;
  const body = { payment: { method: 'cash', amount: 22_800 } };
  expect(show([{ ...collect, body }])).toMatchObject({ status: 'collected', balance_minor: 0 });
});

test('whoever gets money back is found by one tap, also after the goods are gone', () => {
  const kept = aDropOff({ status: 'collected', overpaid_kept_minor: 12_200, balance_minor: 0 });
  const open = aDropOff({ status: 'ready', balance_minor: -12_200 });
  const all = [kept, open, { ...kept, overpaid_returned_at: daysAgo(0) }, aDropOff()];
  // An open order owes back its negative balance; a collected one owes what was kept, until
  // overpaid_returned_at is set.
  expect(all.map(owedBack)).toEqual([12_200, 12_200, 0, 0]);
  const notes = [kept, open].map((goods) => shelfRow(goods, words).note);
  expect(notes).toEqual(['titipanBoard.giveBack', 'titipanBoard.overpaid']);
  const { collected, ready, received } = filterColumns(columnsOf(all), '', 'overpaid', time);
  expect([collected, ready, received]).toEqual([[kept], [open], []]);
});

test('what waits for the server names its rounding, and doesn’t call it a tax', () => {
  const line = {
    item_id: '',
    open_name: 'Jas',
    quantity: 1,
    unit_price_minor: 40_050,
    line_subtotal: 40_050,
  };
  const block = { nota_letter: 'A', nota_seq: 17 };
  const body = { outlet_id: 'A', lines: [line], titipan: block, bill_total_minor: 40_100 } as never;
  // The bill of 40,100 less the line's 40,050, with no tax or discount, leaves 50. That is below
  // LARGEST_COIN, so it counts as rounding; from 1,000 up the rounding would be 0.
  const row = rowFromOpen(body, { id: 'local', at: daysAgo(0) }, new Map());
  expect(sumsBetween(row)).toEqual({ off: 0, service: 0, tax: 0, rounding: 50 });
});

test('what waits for the server is called as it will be: with its size', () => {
  const line = { item_id: 'shirt', item_variant_id: 'm', quantity: 2, unit_price_minor: 65_000 };
  const entry = {
    kind: 'openTab',
    clientEventId: 'o',
    localOrderId: 'local',
    ...written,
    body: { outlet_id: 'A', lines: [line], titipan: { nota_letter: 'A', nota_seq: 17 } },
  } as unknown as Parameters<typeof goodsOf>[1]['queued'][number];
  const variants = [{ id: 'm', name_localized: { 'id-ID': 'M' } }] as unknown as ItemVariant[];
  const items = new Map([['shirt', { name_localized: { 'id-ID': 'Kaos' }, variants }]]);
  // The body has no bill total, so the balance is summed from the lines: 2 × 65,000 = 130,000.
  expect(goodsOf([], { queued: [entry], refused: [] }, items)).toMatchObject([
    { lines: [{ name: { 'id-ID': 'Kaos · M' } }], balance_minor: 130_000 },
  ]);
});

test('a set that waits for the server is one thing, and what it contains is no second pair that a session pays', () => {
  const shoes = { item_id: 'shoes', unit_price_minor: 0, line_subtotal: 0, quantity: 1 };
  const lines = [
    { ...shoes, local_id: 'one', paket_use: {} },
    { ...shoes, item_id: 'set', local_id: 'set', unit_price_minor: 75_000, line_subtotal: 75_000 },
    { ...shoes, local_id: 'part', parent_local_id: 'set', quantity: 2 },
  ];
  const body = { outlet_id: 'A', lines, titipan: { nota_letter: 'A', nota_seq: 17 } } as never;
  const named = (name: string) => ({ name_localized: { 'id-ID': name } });
  const items = new Map([
    ['shoes', named('Sepatu')],
    ['set', named('Paket Keluarga')],
  ]);
  const row = rowFromOpen(body, { id: 'local', at: daysAgo(0) }, items);
  // Left as a line of its own, the part would share its key in alikeTogether with the first shoes
  // (same item, name and unit price of 0), and the summary would begin with "Sepatu ×3".
  expect(lineSummary(row, 'id-ID')).toBe('Sepatu, Paket Keluarga');
  expect(row.lines[1]).toMatchObject({ options: [{ 'id-ID': '2x Sepatu' }], price_minor: 75_000 });
});
