/*
 * Tries the rows of a Store in memory, a new one for each test: what goes in and comes out, order
 * and query plans, the walls between businesses, and transactions. Most tests write through
 * `store.business(...)` and read back the same way, while free SQL goes through `select`, which
 * may see only the own business's rows.
 */
import Type from 'typebox';
import { beforeEach, expect, test, vi } from 'vitest';
import { Store } from './store.ts';
import { serverTable, table } from './table.ts';

/**
 * Has fields of each stored kind: plain, boolean and json, besides one that is optional and one
 * that can be null. Without a created_at, insert drops the time it makes for that.
 */
const cups = table(
  'cups',
  Type.Object({
    id: Type.String(),
    colour: Type.String(),
    size: Type.Integer(),
    clean: Type.Boolean(),
    marks: Type.Array(Type.String()),
    note: Type.Optional(Type.String()),
    broken_at: Type.Union([Type.String(), Type.Null()]),
    updated_at: Type.String(),
  }),
  { indexes: [['colour'], ['size']] },
);
const keys = serverTable('keys', Type.Object({ id: Type.String(), owner: Type.String() }));

const aCup = { colour: 'red', size: 2, clean: true, marks: ['A'] };
let store: Store;
beforeEach(() => {
  store = new Store(':memory:');
});

test('gives rows back as they went in', () => {
  const db = store.business('a');
  const cup = db.insert(cups, { ...aCup, note: 'gift' });
  // broken_at was not given and comes back as null. An optional field such as note would be left
  // out instead.
  expect(db.get(cups, cup.id)).toEqual({
    ...aCup,
    note: 'gift',
    id: cup.id,
    broken_at: null,
    updated_at: cup.updated_at,
  });
  expect(db.update(cups, cup.id, { clean: false, broken_at: 'today' })).toMatchObject({
    clean: false,
    size: 2,
  });
  expect(db.list(cups, { broken_at: null })).toEqual([]);
  db.remove(cups, cup.id);
  expect(db.find(cups, cup.id)).toBeUndefined();
});

test('lists by fields, in the order of making or the one asked for', () => {
  const db = store.business('a');
  for (const [colour, size] of [
    ['red', 3],
    ['blue', 1],
    ['green', 2],
    ['red', 1],
  ] as const)
    db.insert(cups, { ...aCup, colour, size });
  const sizes = (rows: { size: number }[]) => rows.map(({ size }) => size);
  expect(sizes(db.list(cups))).toEqual([3, 1, 2, 1]);
  expect(sizes(db.list(cups, { colour: 'red' }, { order: 'size' }))).toEqual([1, 3]);
  // Red and green cups have the sizes 3, 2 and 1 from the highest down, and the limit keeps the
  // first two.
  expect(sizes(db.list(cups, { colour: ['red', 'green'] }, { order: '-size', limit: 2 }))).toEqual([3, 2]);
});

test('looks up the few rows that a list names, however many there are', () => {
  const db = store.business('a');
  // Only listens: the calls still reach the store, and the text of the last one is the query to
  // explain.
  const asked = vi.spyOn(store, 'statement');
  const bySize = { order: 'size' } as const;
  for (const [colour, options] of [
    [['red', 'green'], {}],
    [['red', 'green'], { limit: 1 }],
    [['red', 'green'], bySize],
    ['red', bySize],
  ] as const) {
    db.list(cups, { colour }, options);
    const [query] = asked.mock.lastCall!;
    // `colour=?` in the plan means a lookup by the index on colour. Without the plus that orderOf
    // sets, SQLite could walk along rowid or size and test the colour of each row.
    const plan = JSON.stringify(store.statement(`EXPLAIN QUERY PLAN ${query}`).all());
    expect(plan).toContain('colour=?');
  }
});

test('refuses a filter whose value was forgotten', () => {
  expect(() => store.business('a').list(cups, { colour: undefined })).toThrow(/cups.colour/);
});

test('keeps businesses apart, whatever is asked', () => {
  const [a, b] = [store.business('a'), store.business('b')];
  const theirs = a.insert(cups, aCup);
  // The same id may stand in two businesses, as it is unique only together with tenant_id.
  b.insert(cups, { ...aCup, id: theirs.id, colour: 'blue' });
  expect(b.list(cups).map(({ colour }) => colour)).toEqual(['blue']);
  b.update(cups, theirs.id, { size: 9 });
  b.remove(cups, theirs.id);
  expect(a.get(cups, theirs.id)).toMatchObject({ colour: 'red', size: 2 });
  // The id still exists, but only in business a, and for b that is the same as no row at all.
  expect(() => b.update(cups, theirs.id, { size: 1 })).toThrow('not_found');
  expect(store.locate(cups, { colour: 'red' })).toEqual(['a']);
});

/**
 * SQLite words it one way for a column that may not be read and another for a whole action.
 */
const refused = /prohibited|not authorized/;

// The sizes tell whether a foreign row slips in: a has a cup of 5, b one of 2. If max(size) saw
// both, it would give 5, and b would find no cup instead of its blue one. The recursive query
// counts to 2, so that cup comes twice.
test.each([
  ['SELECT colour FROM cups', ['blue']],
  ['SELECT x.colour FROM cups x JOIN cups y ON x.size = y.size', ['blue']],
  ['SELECT colour FROM cups WHERE size = (SELECT max(size) FROM cups)', ['blue']],
  ['WITH big AS (SELECT * FROM cups WHERE size > 1) SELECT colour FROM big', ['blue']],
  [
    'with recursive n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 2) SELECT colour FROM cups, n',
    ['blue', 'blue'],
  ],
  ['SELECT colour FROM main.cups', refused],
  ['SELECT count(*) AS colour FROM main.cups', refused],
  ['WITH big AS (SELECT * FROM main.cups) SELECT colour FROM big, cups', refused],
  ['SELECT owner FROM keys, cups', refused],
  ['SELECT name FROM sqlite_master, cups', refused],
  ['DELETE FROM cups RETURNING colour', refused],
  ['WITH n AS (SELECT 1) UPDATE cups SET size = 0 RETURNING colour', refused],
])('%s reaches only the own business', (query, expected) => {
  store.business('a').insert(cups, { ...aCup, size: 5 });
  store.server.insert(keys, { owner: 'a' });
  const db = store.business('b');
  db.insert(cups, { ...aCup, colour: 'blue' });
  const run = () => db.select<{ colour: string }>(query).map(({ colour }) => colour);
  if (expected === refused) expect(run).toThrow(expected);
  else expect(run()).toEqual(expected);
  // Also after the refused DELETE and UPDATE, the other business's cup must be as it was.
  expect(store.business('a').list(cups)).toMatchObject([{ size: 5 }]);
});

test('undoes everything when a step of a transaction fails', () => {
  const db = store.business('a');
  const work = () => {
    db.insert(cups, aCup);
    // The inner transaction ends well, yet its cup has to go too when the outer one fails.
    store.transaction(() => db.insert(cups, aCup));
    throw new Error('late');
  };
  expect(() => store.transaction(work)).toThrow('late');
  expect(db.list(cups)).toEqual([]);
});
