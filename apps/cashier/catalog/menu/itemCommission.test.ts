import type { OutletCommission } from '@meradin/wire/service/commission';
import { expect, test } from 'vitest';
import { translate } from '../../i18n/translate';
import { itemCommission } from './itemCommission';

const t = (key: string, params?: Record<string, string | number>) => translate(key, 'ID', params);
const rate = (staff_id: string | null, item_id: string | null, value: number, seq: number) => ({
  id: `r${seq}`,
  outlet_id: 'o',
  seq,
  effective_from: '2026-01-01',
  staff_id,
  item_id,
  kind: 'percent' as const,
  value,
});
const deal = (goods: number): Pick<OutletCommission, 'history' | 'today'> => ({
  today: '2026-03-10',
  history: {
    settings: [
      {
        id: 'v1',
        outlet_id: 'o',
        seq: 1,
        effective_from: '2026-01-01',
        base: 'before_discount',
        default_kind: 'percent',
        default_value: 4_000,
        asisten_kind: 'none',
        asisten_value: 0,
        asisten_source: 'shop',
        goods_kind: goods ? 'percent' : 'none',
        goods_value: goods,
      },
    ],
    // Andi's own rate doesn't hold where one for everybody stands on the service.
    rates: [
      rate('andi', null, 5_000, 1),
      rate(null, 'smoothing', 3_000, 2),
      rate('budi', 'smoothing', 2_000, 3),
    ],
  },
});

test.each([
  ['cut', 'service', 1_000, 'komisi 40%, 1 khusus'],
  ['smoothing', 'service', 1_000, 'komisi 30%, 1 khusus'],
  ['pomade', 'good', 1_000, 'komisi 10%'],
  ['pomade', 'good', 0, ''],
])('%s of the kind %s earns, with %i on goods, "%s"', (id, kind, goods, text) => {
  expect(itemCommission({ id, kind } as never, deal(goods), t)).toBe(text);
});
