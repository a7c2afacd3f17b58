/*
 * Runs stores of different lives through random events and compares them with a plain model of
 * what should be left, then takes guest and choice stores through fixed times. Who works the till
 * and when the day began are kept by the module, not by a store, so they carry over from test to
 * test unless they are reset. Only `Date` is faked, and time moves when a test sets it.
 */
import fc from 'fast-check';
import { afterEach, expect, test, vi } from 'vitest';
import { createStore, emptyStores, passForms, type StoreLife } from './createStore';

/**
 * An event's `at` is an index into this list, and so are those of `stores`, `since` and `known`.
 */
const lives: readonly StoreLife[] = ['person', 'shop', 'device'];
afterEach(() => {
  vi.useRealTimers();
  passForms(null, () => 0);
});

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
        // Setting the value a store already has, or emptying one that is at 0, must call nobody.
        expect(heard).toHaveBeenCalledTimes(stores[0]!.get() === before ? 0 : 1);
      }
      // The last value set after the last emptying counts; -1 for "never emptied" makes the slice
      // begin at 0. With person set to 5, then "shop", then shop set to 3, `since` is [1, 1, -1]
      // and the stores hold [0, 3, 0].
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

test('what somebody has typed waits for them, and nobody else finds it', () => {
  const people = ['Tigor', 'Joko', null] as const;
  const event = fc.oneof(fc.integer({ min: 1, max: 9 }), fc.constantFrom(...people, 'shop' as const));
  fc.assert(
    fc.property(fc.array(event, { maxLength: 20 }), (events) => {
      // The typist outlives a run, so each run has to begin with nobody at the till.
      passForms(null);
      const form = createStore(0, 'form');
      const typed = new Map<string | null, number>();
      let who: string | null = null;
      for (const each of events) {
        if (typeof each === 'number') {
          form.set(each);
          typed.set(who, each);
        } else if (each === 'shop') {
          emptyStores('shop');
          typed.clear();
        } else {
          // What is typed while nobody is signed in is kept for no one and ends when somebody
          // comes. Passing null to null changes nothing, so it stays then.
          if (each !== who) typed.delete(null);
          who = each;
          passForms(who);
        }
        expect(form.get()).toBe(typed.get(who) ?? 0);
      }
    }),
    { numRuns: 60 },
  );
  passForms(null);
});

test.each([
  ['locked for an hour', '2026-12-29T19:00', '2026-12-29T20:00', true, 'Pak Surya'],
  ['locked over night', '2026-12-29T19:00', '2026-12-30T08:00', true, ''],
  ['left open over night', '2026-12-29T19:00', '2026-12-30T08:00', false, ''],
  ['in hand while the day begins', '2026-12-30T03:58', '2026-12-30T04:01', false, 'Pak Surya'],
])('what is typed for a customer ends with the day: a till %s', (_, typedAt, lookedAt, isLocked, found) => {
  // The day begins at four, local time: 03:58 on the 30th still gives 04:00 on the 29th, 04:01
  // gives 04:00 on the 30th.
  const day = () =>
    new Date(new Date(Date.now() - 4 * 3_600_000).setHours(0, 0, 0, 0)).getTime() + 4 * 3_600_000;
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(typedAt) });
  passForms('Tigor', day);
  const [guest, form] = [createStore('', 'guest'), createStore('', 'form')];
  for (const store of [guest, form]) store.set('Pak Surya');
  if (isLocked) passForms(null);
  vi.setSystemTime(new Date(lookedAt));
  // In an unlocked till this is the same person, so nothing is handed over and the guest store has
  // to notice its age when it is read. At 04:01 the entry of 03:58 is from yesterday but only
  // three minutes old, so it stays.
  passForms('Tigor', day);
  expect([guest.get(), form.get()]).toEqual([found, 'Pak Surya']);
  // The function must get what `get` shows, not the outdated name still held inside.
  guest.set((now) => `${now}!`);
  expect(guest.get()).toBe(`${found}!`);
});

test('what somebody has looked up waits for them while they look, and ten minutes longer', () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  passForms('Rani');
  const day = createStore('today', 'choice');
  const wait = (minutes: number) => vi.setSystemTime(Date.now() + minutes * 60_000);
  day.set('Saturday');
  let leave = day.subscribe(() => {});
  wait(60);
  // Leaving counts as a last look, so the ten minutes run from here and not from the hour before.
  leave();
  wait(9);
  passForms('Joko');
  expect(day.get()).toBe('today');
  passForms('Rani');
  expect(day.get()).toBe('Saturday');
  leave = day.subscribe(() => {});
  passForms(null);
  leave();
  wait(11);
  // Their screens are there before they are known.
  leave = day.subscribe(() => {});
  // The new listener must not pass for Rani's own look: her choice is eleven minutes old when it
  // is handed back.
  passForms('Rani');
  expect(day.get()).toBe('today');
  leave();

  day.set('Saturday');
  wait(11);
  expect(day.get()).toBe('today');
  // Subscribing must settle the outdated choice first, or having a listener would bring Saturday
  // back.
  day.subscribe(() => {});
  expect(day.get()).toBe('today');
});
