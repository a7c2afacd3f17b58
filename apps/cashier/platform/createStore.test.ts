import fc from 'fast-check';
import { expect, test, vi } from 'vitest';
import { createStore, emptyStores, type StoreLife } from './createStore';

const lives: readonly StoreLife[] = ['person', 'shop', 'device'];

test('nobody finds what the one before has left, and everybody finds what is the device’s', () => {
  const event = fc.oneof(
    fc.record({ at: fc.nat(2), value: fc.integer({ min: 1, max: 9 }) }),
    fc.constantFrom<'person' | 'shop'>('person', 'shop'),
  );
  fc.assert(
    fc.property(fc.array(event, { maxLength: 20 }), (events) => {
      const stores = lives.map((life) => createStore(0, life));
      const heard = vi.fn();
      stores[0]!.subscribe(heard);
      // Since when each store may know something.
      const since = lives.map((life) =>
        events.findLastIndex((each) =>
          each === 'shop' ? life !== 'device' : each === 'person' && life === 'person',
        ),
      );
      for (const each of events) {
        const before = stores[0]!.get();
        heard.mockClear();
        if (typeof each === 'string') emptyStores(each);
        else stores[each.at]!.set(each.value);
        expect(heard).toHaveBeenCalledTimes(stores[0]!.get() === before ? 0 : 1);
      }
      const known = lives.map(
        (_, at) =>
          events.slice(since[at]! + 1).findLast((each) => typeof each === 'object' && each.at === at) ?? {
            value: 0,
          },
      );
      expect(stores.map((store) => store.get())).toEqual(
        known.map((each) => (each as { value: number }).value),
      );
    }),
    { numRuns: 60 },
  );
});
