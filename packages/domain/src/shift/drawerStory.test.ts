import fc from 'fast-check';
import { expect, test } from 'vitest';
import { drawerStory, type Look } from './drawerStory.ts';

const opens = (said: number | null, about: Partial<Look> = {}): Look => ({
  id: 'next',
  by: 'opening',
  said,
  moved: 0,
  ...about,
});
const counts = (said: number | null, moved = 0, about: Partial<Look> = {}): Look => ({
  id: 'next',
  by: 'count',
  said,
  moved,
  ...about,
});
/** Where the differences have gone: to the owner, to the safe, and nowhere. */
const sumsOf = (looks: Look[]) => {
  const story = drawerStory(looks);
  return (['owner', 'safe', 'difference'] as const).map((where) =>
    story.reduce((sum, told) => sum + told[where], 0),
  );
};

const first = { isOwners: true, isUnasked: true };

test.each<[string, Look[], number[]]>([
  ['the first float is the owner’s', [opens(500, first), counts(500)], [500, 0, 0]],
  ['what a count lacks is missing', [opens(500, first), counts(580, 100)], [500, 0, -20]],
  ['what is taken in the morning is in the safe', [counts(600), opens(500), counts(500)], [0, -100, 0]],
  [
    'what nobody knows of is missing',
    [counts(600), opens(500, { rest: 'missing' }), counts(500)],
    [0, 0, -100],
  ],
  [
    'a wrong count is put right by the next who looks',
    [opens(500, first), counts(5_000), opens(500, { rest: 'miscounted' }), counts(500)],
    [500, 0, 0],
  ],
  [
    'or by the next count',
    [opens(500, first), counts(500), opens(500), counts(5_000), opens(5_000), counts(500)],
    [500, 0, 0],
  ],
  [
    'money that was said to be in the safe had never left',
    [counts(600), opens(0, { rest: 'taken' }), counts(600)],
    [0, 0, 0],
  ],
  [
    'also where more had been brought the day before',
    [counts(570), opens(0), counts(null, 10), opens(290), counts(null, 60), opens(290), counts(360, 10)],
    [0, -290, 0],
  ],
  ['a first float with a nought too many', [opens(5_000, first), counts(510, 10)], [500, 0, 0]],
  [
    'which a wrong count after it doesn’t bring back',
    [opens(5_000, first), counts(510, 10), opens(510), counts(5_200, 10), opens(5_200), counts(520)],
    [500, 0, 0],
  ],
  [
    'a count that puts another one right, though it is a little off',
    [
      counts(600),
      opens(0, { rest: 'taken' }),
      counts(600),
      opens(600),
      counts(10),
      opens(0, { rest: 'miscounted' }),
    ],
    [0, -600, 0],
  ],
  [
    'such a float of a later outlet comes from the safe',
    [opens(5_000, { isUnasked: true }), counts(null, 10), opens(510, { rest: 'there' }), counts(510)],
    [0, 500, 0],
  ],
  [
    'and one after two drawers, of which nobody was asked',
    [
      counts(560),
      opens(5_600, { isUnasked: true }),
      counts(null, 10),
      opens(570, { rest: 'there' }),
      counts(570),
    ],
    [0, 0, 0],
  ],
])('%s', (_, looks, told) => {
  expect(sumsOf(looks)).toEqual(told);
});

test.each([
  ['a count that found it all', 128, 0],
  ['one that found none of it', 100, 28],
  ['one that found a part', 110, 18],
  ['nobody who looked', null, 28],
])('cash of which the server heard late was found by %s', (_, said, arrived) => {
  const late = [{ until: 'next', amount: 28 }];
  const story = drawerStory([
    counts(100, 0, { id: 'first' }),
    opens(100, { id: 'last' }),
    counts(said, 28, { id: 'last', late }),
    opens(said),
    counts((said ?? 100) + arrived),
  ]);
  expect(story.map((told) => told.arrived)).toEqual([0, 0, 0, arrived, 0]);
  expect(story.at(-1)).toMatchObject({ safe: 0, difference: 0 });
});

test.each([
  ['none of it', 500, { arrived: 0, apart: 350 }],
  ['a little, by chance', 510, { arrived: 0, apart: 340 }],
  ['most of it, so it was the same drawer', 770, { arrived: 80, apart: 0 }],
])(
  'late cash of a till that said it had its own drawer lies there, where a count has found %s',
  (_, said, lies) => {
    const late = (amount: number) => [{ until: 'next', amount, isApart: true }];
    const story = drawerStory([
      counts(500, 0, { id: 'first' }),
      opens(500, { id: 'last' }),
      counts(said, 300, { id: 'last', late: late(300) }),
      opens(said, { moved: 50, late: late(50) }),
    ]);
    const sumOf = (key: 'arrived' | 'apart') => story.reduce((sum, told) => sum + told[key], 0);
    expect({ arrived: sumOf('arrived'), apart: sumOf('apart') }).toEqual(lies);
  },
);

test('cash that came and went between two looks is expected by nobody', () => {
  const late = [56, -56, 30].map((amount) => ({ until: 'next', amount }));
  const [, opening] = drawerStory([counts(500), opens(500, { moved: 30, late })]);
  expect(opening).toMatchObject({ seen: 0, arrived: 30 });
});

const nights = fc.array(
  fc.record({
    /** A nought too many, where nobody is asked: at the very first, or after two drawers. */
    slips: fc.boolean(),
    sells: fc.integer({ min: 0, max: 9 }).map((each) => each * 10),
    steals: fc.oneof({ weight: 4, arbitrary: fc.constant(0) }, { weight: 1, arbitrary: fc.constant(70) }),
    isCounted: fc.boolean(),
    /** A nought too many, which whoever opens next puts right. */
    isMiscounted: fc.boolean(),
    hadTwoDrawers: fc.boolean(),
    /** To the safe, before the next one opens. */
    takes: fc.integer({ min: 0, max: 3 }).map((each) => each * 50),
    isHeardLate: fc.boolean(),
  }),
  { minLength: 1, maxLength: 12 },
);

test('whoever forgets to count or mistypes a float loses nothing by it, and only what was stolen is missing', () => {
  fc.assert(
    fc.property(nights, (all) => {
      const is = { drawer: 5_000, safe: 0, difference: 0 };
      const looks: Look[] = [];
      let isUnasked = true;
      let isFloatWrong = false;
      let isCountWrong = false;
      let taken = 0;
      const end = { ...all[0]!, isCounted: true, isMiscounted: false, isHeardLate: false };
      for (const [index, night] of [...all, end].entries()) {
        const id = `${index}`;
        // Nobody slips twice in a row.
        const slips: boolean = night.slips && isUnasked && taken === 0 && !isFloatWrong && !isCountWrong;
        const rest = slips ? null : isCountWrong ? 'miscounted' : taken > 0 ? 'taken' : 'there';
        const about = { isOwners: index === 0, isUnasked, rest } as const;
        looks.push(opens(slips ? is.drawer * 10 : is.drawer, { id, ...about }));
        isFloatWrong = slips;
        // Of a drawer of which nobody knows what was in it, no books can tell what was stolen, or had come late.
        const stolen: number = isFloatWrong ? 0 : night.steals;
        is.drawer += night.sells - stolen;
        is.difference -= stolen;
        const isCounted = night.isCounted || stolen > 0;
        const late =
          night.isHeardLate && !isFloatWrong && stolen === 0
            ? [{ until: `${index + 1}`, amount: night.sells }]
            : [];
        isCountWrong = isCounted && night.isMiscounted;
        const counted = isCountWrong ? is.drawer * 10 : is.drawer;
        looks.push(counts(isCounted ? counted : null, night.sells, { id, late }));
        if (isCounted) isFloatWrong = false;
        taken = isCounted && !isCountWrong ? night.takes : 0;
        is.drawer -= taken;
        is.safe -= taken;
        isUnasked = night.hadTwoDrawers;
      }
      is.safe += taken;
      expect(sumsOf(looks)).toEqual([5_000, is.safe, is.difference]);
    }),
    { numRuns: 3_000 },
  );
});
