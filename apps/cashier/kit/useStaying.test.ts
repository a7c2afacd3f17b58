/*
 * Runs random sequences of departures and returns through withGone and inTheirPlaces, and checks
 * after each step where the rows stand. The result of one step is the `before` of the next, as in
 * the hooks, and the time is handed in as a number, so no clock is involved.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { inTheirPlaces, STAYS_MS, withGone } from './useStaying';

test('whoever leaves a list, nobody else slips to where they stood until the finger has gone', () => {
  const people = ['a', 'b', 'c', 'd', 'e', 'f'];
  fc.assert(
    fc.property(
      fc.subarray(people, { minLength: 1 }),
      fc.array(fc.nat(), { maxLength: 5 }),
      (first, leaving) => {
        const start = withGone<string>([], first, String, 0);
        // `list` is what is really on the list, `shown` is what gets drawn, with the gone rows
        // among it.
        let [list, shown] = [[...first], start];
        leaving.forEach((pick, at) => {
          // The remainder turns any number into a place on the list: 7 with three left removes
          // place 1. Math.max keeps an empty list from dividing by zero.
          list = list.filter((_, place) => place !== pick % Math.max(1, list.length));
          shown = withGone(shown, list, String, at * 100);
          expect(shown.map(({ key }) => key)).toEqual(first);
          expect(shown.filter(({ goneAt }) => goneAt === null).map(({ item }) => item)).toEqual(list);
        });
        // Five departures at most, the last at 400 ms: at 3,500 ms even that one is 3,100 ms old,
        // past STAYS_MS.
        expect(withGone(shown, list, String, STAYS_MS + 500).map(({ key }) => key)).toEqual(list);
      },
    ),
    { seed: 95 },
  );
});

test('nothing moves in a list from which somebody is about to choose, whoever comes and goes', () => {
  const people = ['a', 'b', 'c', 'd', 'e', 'f'];
  const some = fc.subarray(people);
  fc.assert(
    fc.property(some, fc.array(some, { maxLength: 5 }), (first, changes) => {
      let shown = inTheirPlaces<string>([], first, String, 0);
      changes.forEach((list, at) => {
        const before = shown.map(({ key }) => key);
        shown = inTheirPlaces(shown, list, String, at);
        // Newcomers may only be appended, so the old rows must be an unchanged beginning of the
        // new ones.
        expect(shown.slice(0, before.length).map(({ key }) => key)).toEqual(before);
        const here = shown.filter(({ goneAt }) => goneAt === null).map(({ key }) => key);
        // Sorted, because whoever is shown may stand in another order than on the list: after [b],
        // the list [a, b] is shown as b, a.
        expect(here.sort()).toEqual([...list].sort());
      });
    }),
  );
});
