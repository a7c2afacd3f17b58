import type { OrderLineInput, TaxRule } from '../src/money/lineTotals.ts';
import { computeOrderTotals } from '../src/money/preorderTotals.ts';

const taxRules: (TaxRule | null)[] = [
  { code: 'PPN', bp: 1_100, isInclusive: true },
  { code: 'PB1', bp: 1_000, isInclusive: false },
  null,
];

const lines = Array.from(
  { length: 200 },
  (_, index): OrderLineInput => ({
    unitPrice: 12_500 + index * 250,
    quantity: index % 4 === 0 ? 0.35 + index / 100 : 1 + (index % 5),
    lineDiscount: index % 7 === 0 ? 1_000 : 0,
    taxRule: taxRules[index % taxRules.length]!,
  }),
);

export const benches: { name: string; run: () => void; limitMs?: number }[] = [
  {
    name: 'totals of a 200-line bill',
    limitMs: 0.3,
    run: () => {
      computeOrderTotals({
        lines,
        rounding: 'half_up',
        serviceChargeBp: 500,
        stackingMode: 'stacked',
        ppnOnServiceCharge: true,
        tipAmount: 5_000,
        orderDiscountAmount: 25_000,
        roundingStrategy: 'nearest_100',
      });
    },
  },
];
