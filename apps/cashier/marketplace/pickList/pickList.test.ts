/*
 * Checks the pick list from its grouped figures down to the printed slip and page, along with the
 * deadline and chime rules. One small list and a fixed clock feed pickView, whose result goes into
 * the slip and, with other lines, into the page. A change to that list therefore moves the
 * expected figures of several tests. The slip is read back as rows of text, the page as one
 * string.
 */
import type { PickEntry, PickLine, PickList } from '@meradin/wire/marketplace/marketplaceOrders';
import { expect, test } from 'vitest';
import { translate } from '../../i18n/translate';
import { withPreviewNoRaster } from '../../printer/escpos';
import { linesFromBytes } from '../../printer/escposPreview';
import { countdownText, urgencyOf } from '../deadlines';
import { anId } from '../marketplace.fixture';
import { shouldChime } from '../packingDevice';
import { pickPage } from './pickPage';
import { pickSlip } from './pickSlip';
import { pickView } from './pickView';

const now = Date.parse('2026-12-24T03:00:00.000Z');
/**
 * Null hours leave ship_by_at out altogether, as spreading false adds no key. The late flag
 * follows the sign of the hours unless about, spread last, overrides it.
 */
const entry = (number: number, hours: number | null, about: Partial<PickEntry> = {}): PickEntry => ({
  marketplace_order_id: anId(number),
  external_order_no: `INV/00000${number}`,
  shop_name: 'Toko Uji',
  platform: 'shopee',
  units: 1,
  ...(hours !== null && { ship_by_at: new Date(now + hours * 3_600_000).toISOString() }),
  late: hours !== null && hours < 0,
  old: false,
  ...about,
});
const line = (name: string, orders: PickEntry[], about: Partial<PickLine> = {}): PickLine => ({
  name,
  pick_serial: false,
  recorded: null,
  orders,
  cancel_requested: [],
  ...about,
});

/**
 * Orders 2 and 3 each stand on two lines, which is what puts the distinct counting to the test.
 * Sabun needs 1 + 1 + 2 = 4 units while 3 are recorded.
 */
const list: PickList = {
  outlet_name: 'Tebet',
  lines: [
    line('Sabun', [entry(1, null), entry(2, 30), entry(3, -1, { units: 2 })], {
      location: 'Rak 10',
      recorded: 3,
    }),
    line('Gelas', [entry(3, -1)], { location: 'Rak 2' }),
    line('Tas', [entry(2, 30)]),
    line('Payung', [], { category: 'Hujan', cancel_requested: [entry(4, 5)] }),
  ],
  held: [
    { ...entry(5, 2), pack_badge: 'belum_terhubung', items: [{ name: '', title: 'Lampu', quantity: 1 }] },
  ],
};

test('the walk goes from shelf to shelf, the most urgent order first, and nothing is counted twice', () => {
  const view = pickView(list, 'all', now);
  // Numbers in a place compare by value, so 2 comes before 10. Without a place the category
  // decides first: Payung has one and Tas has none.
  expect(view.shelves.map(({ location, lines }) => [location, ...lines.map(({ name }) => name)])).toEqual([
    ['Rak 2', 'Gelas'],
    ['Rak 10', 'Sabun'],
    ['', 'Payung', 'Tas'],
  ]);
  expect(view.shelves[1]!.lines[0]!.orders.map(({ external_order_no }) => external_order_no.at(-1))).toEqual([
    '3',
    '2',
    '1',
  ]);
  // Orders 1, 2, 3 and 5 make four; order 4 is only cancelled. The pieces are 4 + 1 + 1, without
  // the held Lampu.
  expect(view).toMatchObject({ orders: 4, kinds: 3, pieces: 6, late: 1, cancelled: 1 });
  const soon = pickView(list, 'within24h', now);
  // Orders 3 and 5 remain: a late order counts as within 24 hours, one without a deadline doesn't.
  expect(soon).toMatchObject({ orders: 2, kinds: 2, pieces: 3, counts: { all: 4, within24h: 2 } });
  // What must stay on its shelf is told in both.
  expect(soon.shelves.at(-1)).toMatchObject({ location: '', lines: [{ name: 'Payung', units: 0 }] });
});

const paper = {
  view: pickView(list, 'all', now),
  outletName: 'Tebet',
  now,
  t: (key: string, params?: Record<string, string | number>) => translate(key, 'ID', params),
  locale: 'id-ID',
};

test('the slip has a box for each kind of goods, and fits the paper', () => {
  const rows = withPreviewNoRaster(() => linesFromBytes(pickSlip(paper)).map(({ text }) => text));
  // The slip is handed two spaces before the count, but the wrapped row has one. The order's row
  // ends in a dot because its deadline continues on the next row.
  expect(rows.join('\n')).toContain(
    [
      'Rak 10',
      '[ ] Sabun  4 pcs'.replace(/ {2}/, ' '),
      '    Perlu 4, tercatat hanya 3',
      '  TELAT #000003 x2 · Toko Uji ·',
    ].join('\n'),
  );
  expect(rows).toContain('    [ ] Lampu x1');
  expect(rows.filter((row) => row.length > 32)).toEqual([]);
});

test('what buyers typed is text on the page, too', () => {
  const typed = '<img src=x onerror="alert(1)"> & co';
  const view = pickView({ ...list, lines: [line(typed, [entry(1, 2, { buyer_note: typed })])] }, 'all', now);
  const page = pickPage({ ...paper, view });
  expect(page).not.toContain('<img');
  // Three parts mean two finds: once as the name of the goods, once as the buyer's note.
  expect(page.split('&lt;img src=x onerror=&quot;alert(1)&quot;&gt; &amp; co')).toHaveLength(3);
});

// Lateness wins over pre-order. Time left is rounded down, so a second short of 6 hours reads 5
// and is still red, while 30 seconds late already reads as one minute.
test.each([
  [null, false, 'grey', 'Tanpa batas waktu'],
  [-30, false, 'late', 'Telat 1 mnt'],
  [-3 * 86_400, true, 'late', 'Telat 3 hari'],
  [5 * 3600 + 3599, false, 'red', '5 jam lagi'],
  [6 * 3600, true, 'amber', '6 jam lagi'],
  [47 * 3600, false, 'grey', '47 jam lagi'],
  [5 * 86_400, true, 'preorder', '5 hari lagi'],
])('%j seconds left, pre-order %j: %s', (left, isPreorder, urgency, text) => {
  expect([urgencyOf(left, isPreorder), countdownText(left, paper.t)]).toEqual([urgency, text]);
});

// More questions to the packer ring on any device, more parcels to pack only on the packing
// device. Without an earlier count there is nothing to compare, so nothing rings.
test.each([
  ['the first look', undefined, { packer: 9, to_pack: 9 }, true, false],
  ['a question to the packer', { packer: 1, to_pack: 5 }, { packer: 2, to_pack: 5 }, false, true],
  ['a parcel elsewhere', { packer: 1, to_pack: 5 }, { packer: 1, to_pack: 6 }, false, false],
  ['a parcel to pack here', { packer: 1, to_pack: 5 }, { packer: 1, to_pack: 6 }, true, true],
  ['less to do', { packer: 2, to_pack: 5 }, { packer: 1, to_pack: 4 }, true, false],
])('%s', (_case, before, after, isPackingDevice, rings) => {
  expect(shouldChime(before, after, isPackingDevice)).toBe(rings);
});
