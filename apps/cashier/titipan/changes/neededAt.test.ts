import type { CatalogItem } from '@meradin/wire/catalog/items';
import { expect, test, vi } from 'vitest';
import { aDropOff } from '../board/goods.fixture';
import { NO_CHANGES } from './draft';
import { neededAt } from './neededAt';

vi.mock('../../api/outlet/useTillOutlet', () => ({
  getTillOutlet: () => ({ business_type: 'penitipan_hewan', utc_offset_min: 420 }),
}));

test('a cat that stays for another night goes home a day later', () => {
  const cat = aDropOff({ ready_at: '2026-01-10T03:00:00.000Z' });
  const item = { turnaround_minutes: 1_440 } as CatalogItem;
  const night = { id: 'night', name: 'Menginap', quantity: 1, price: 60_000, item };
  const at = Date.parse('2026-01-08T03:00:00.000Z');
  expect(neededAt({ ...NO_CHANGES, added: [night] }, cat, at)).toBe('2026-01-11T03:00:00.000Z');
  expect(neededAt(NO_CHANGES, cat, at)).toBeNull();
});
