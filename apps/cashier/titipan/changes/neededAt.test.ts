/*
 * Checks when added work moves the promised time, and when it returns null because the promise
 * still holds. The outlet and the catalog are mocked through one shared object, which the tests
 * alter in place to become a pet hotel, a groomer or a car wash.
 */
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { expect, test, vi } from 'vitest';
import { aDropOff } from '../board/goods.fixture';
import { NO_CHANGES } from './draft';
import { neededAt } from './neededAt';

/**
 * vi.mock is lifted above the imports, so what its factories use has to be hoisted too. Items put
 * into the map stay there for the tests that follow.
 */
const shop = vi.hoisted(() => ({
  business_type: 'penitipan_hewan',
  utc_offset_min: 420,
  items: new Map<string, object>(),
}));
vi.mock('../../api/outlet/useTillOutlet', () => ({ getTillOutlet: () => shop }));
vi.mock('../../catalog/useCatalog', () => ({ getCatalog: () => ({ knownItemsById: shop.items }) }));

/**
 * The item travels on the added work itself, so the mocked catalog needn't know it.
 */
const adding = (item: object, variantId?: string) => {
  const added = { id: 'more', name: 'Tambahan', quantity: 1, price: 60_000, item: item as CatalogItem };
  return { ...NO_CHANGES, added: [{ ...added, variantId }] };
};

test.each(['penitipan_hewan', 'pet_grooming'])(
  'in a %s, a cat that stays for another night goes home a day later, and one that is bathed doesn’t',
  (business_type) => {
    shop.business_type = business_type;
    const cat = aDropOff({ ready_at: '2026-01-10T03:00:00.000Z' });
    const at = Date.parse('2026-01-08T03:00:00.000Z');
    // One night more on 10 January gives 11 January, whatever the time now.
    expect(neededAt(adding({ turnaround_minutes: 1_440 }), cat, at)).toBe('2026-01-11T03:00:00.000Z');
    // An hour's bath fits well into the two days that are left.
    expect(neededAt(adding({ duration_minutes: 60 }), cat, at)).toBeNull();
    expect(neededAt(NO_CHANGES, cat, at)).toBeNull();
  },
);

test('a dog that joins a cat stays the same nights, or as many as it has left, and one that was taken for a cat goes home as promised', () => {
  shop.business_type = 'penitipan_hewan';
  const night = { turnaround_minutes: 1_440 };
  shop.items.set('cat', night).set('dog', night);
  const [line] = aDropOff().lines;
  // Three nights from 8 January end on 11 January, the day promised.
  const cat = aDropOff({
    ready_at: '2026-01-11T03:00:00.000Z',
    lines: [{ ...line!, item_id: 'cat', quantity: '3' }],
  });
  const joins = (itemId: string, day: string, removed: string[] = []) => {
    const [added] = adding(night).added;
    const more = { ...NO_CHANGES, removed, added: [{ ...added!, itemId, quantity: 2 }] };
    return neededAt(more, cat, Date.parse(`2026-01-${day}T03:00:00.000Z`));
  };
  expect(joins('dog', '08')).toBeNull();
  // On the 10th, two nights for the dog run to the 12th, past the cat's 11th; begun on the 8th
  // they end on the 10th and nothing moves.
  expect(joins('dog', '10')).toBe('2026-01-12T03:00:00.000Z');
  // With the cat's line removed, the dog's two nights replace three, so no time is added.
  expect(joins('dog', '10', [line!.id])).toBeNull();
  // Two more nights for the same cat follow its three: 11 + 2 is the 13th.
  expect(joins('cat', '08')).toBe('2026-01-13T03:00:00.000Z');
});

test.each([
  ['received', 0, '2026-01-08T06:00:00.000Z'],
  ['started', 40, '2026-01-08T05:00:00.000Z'],
  ['ready', 40, '2026-01-08T05:00:00.000Z'],
] as const)('more work on a car that is %s comes behind what is still to do', (status, ago, needed) => {
  shop.business_type = 'cuci_kendaraan';
  const sizes = [{ id: 'large', duration_minutes: 70 }];
  shop.items.set('wash', { variants: sizes });
  // Ten past the hour. A car just received has 70 minutes to go and 70 added, which runs to 05:30,
  // and 06:00 is expected; one started 40 minutes ago has 30 + 70, to 04:50, and 05:00 is
  // expected.
  const now = Date.parse('2026-01-08T03:10:00.000Z');
  const car = aDropOff({
    status,
    status_changed_at: new Date(now - ago * 60_000).toISOString(),
    ready_at: '2026-01-08T04:00:00.000Z',
    lines: [{ ...aDropOff().lines[0]!, variant_id: 'large' }],
  });
  expect(neededAt(adding({ variants: sizes }, 'large'), car, now)).toBe(needed);
});
