/*
 * Runs a table of orders and cards through both functions, what a full card pays and how many
 * stamps are left after the visit.
 */
import { USUAL_CARD } from '@meradin/domain/shift/stampCard';
import { expect, test } from 'vitest';
import { stampsAfter, stampWorth } from './stampOfGoods';

const line = (price_minor: number, more = {}) => ({
  id: 'line',
  item_id: 'wash',
  name: 'Cuci',
  quantity: '1',
  measured_grams: null,
  charged_grams: null,
  price_minor,
  line_subtotal: price_minor,
  revenue_class: 'service' as const,
  ...more,
});
/**
 * `status` follows from `balance` with ten stamps to a card, so a `program` that asks for another
 * number would not change it.
 */
const card = (balance: number, program = {}) => ({
  balance,
  expires_at: null,
  program: { id: 'card', ...USUAL_CARD, ...program },
  status: { filled: balance, ready: balance >= 10, left: Math.max(0, 10 - balance) },
});

// Columns are the case, lines, card, worth, stamps left and, in the last case only, a discount on
// the whole order: 30,000 off 75,000 leaves 60 percent, so the wash of 40,000 is worth 24,000.
test.each([
  ['the dearest wash', [line(40_000), line(45_000)], card(10), 45_000, 0],
  ['one of three', [line(90_000, { quantity: '3' })], card(10), 30_000, 0],
  ['up to the cap', [line(70_000)], card(10), 50_000, 0],
  ['what it costs by now, in coins', [line(40_000, { off_minor: 9_950 })], card(10), 30_100, 0],
  ['no soap', [line(15_000, { revenue_class: 'goods' })], card(10), 0, null],
  ['only what its owner lets it', [line(15_000)], card(10, { qualifying_item_ids: ['iron'] }), 0, null],
  ['nothing before it is full', [line(40_000)], card(8), 0, 9],
  [
    'what the whole order’s discount leaves of it',
    [line(40_000), line(35_000, { id: 'cover' })],
    card(10),
    24_000,
    0,
    30_000,
  ],
])('a full card pays %s, once it is fetched', (_, lines, full, worth, left, typed_off = 0) => {
  const none = { ppn_bp: 0, pb1_bp: 0, ppn_bm_bp: 0, service_charge_bp: 0, stacked_pb1_bp: 0 };
  const goods = { lines, rounding_step: 100, ...none, ppn_on_service_charge: null, bill: { typed_off } };
  expect(stampWorth(goods, full)).toBe(worth);
  // The card counts as used just where it paid something: 10 goes to 0, while 8 becomes 9.
  expect(stampsAfter(goods, full, worth > 0)).toBe(left);
});
