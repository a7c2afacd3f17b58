import { addsNow } from '../src/promo/engine/addsNow.ts';
import { aContext, aLine, aPromotion } from '../src/promo/engine/bill.fixture.ts';
import { evaluatePromotions } from '../src/promo/engine/evaluatePromotions.ts';

const lines = Array.from({ length: 200 }, (_, index) =>
  aLine({
    id: `line${index}`,
    itemId: `item${index % 80}`,
    qty: 1 + (index % 5),
    unitGross: 5_000 + index * 100,
    lineNet: Math.round(((5_000 + index * 100) * (1 + (index % 5))) / 1.11),
    taxBp: 1_100,
    orderedAt: `2026-07-24T11:${String(index % 60).padStart(2, '0')}:00+07:00`,
  }),
);

const rules = [
  { kind: 'percent_off', value: { percent: 10, max_off_minor: 50_000 } },
  { kind: 'fixed_off', value: { amount_minor: 20_000 } },
  { kind: 'threshold_spend', value: { min_subtotal: 100_000, percent: 5 } },
  { kind: 'bxgy', value: { buy_qty: 2, get_qty: 1, get_discount_percent: 100 } },
  { kind: 'bundle_price', value: { item_ids: ['item1', 'item2', 'item2'], bundled_price: 9_000 } },
];

const promotions = Array.from({ length: 50 }, (_, index) =>
  aPromotion({
    ...rules[index % rules.length],
    id: `promo${index}`,
    isExclusive: index === 4,
    validFrom: '2026-01-01T00:00:00+07:00',
    conditions: { day_of_week: [4, 5], hour_window: { start: '08:00', end: '22:00' } },
  }),
);

const selectedIds = ['promo3', 'promo4', 'promo8', 'promo9', 'promo10'];
const input = { lines, promotions, selectedIds, ctx: aContext() };

export const benches: { name: string; run: () => void; limitMs?: number }[] = [
  {
    name: 'promotions: 50 on a bill of 200 lines',
    run: () => evaluatePromotions(input),
    limitMs: 8,
  },
  {
    name: 'promotions: what each of 50 would add to a bill of 200 lines',
    run: () => {
      for (const { id } of promotions) addsNow(input, id);
    },
  },
];
