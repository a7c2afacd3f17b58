/*
 * Tries the changes to a floor plan on small rooms of 20 by 10 cells. Most cases hold a single
 * item, so the expected cells follow from the walls and the item's own size.
 */
import { expect, test } from 'vitest';
import { landing, reshapedTable, resizedFixture, turnedItem } from './changes.ts';
import type { FixtureItem, FixtureKind, Room, TableItem } from './plan.ts';

const thing = (kind: FixtureKind, x: number, y: number, w: number, h: number): FixtureItem => ({
  id: `${kind}-${x}`,
  kind,
  x,
  y,
  w,
  h,
  rot: 0,
});
const room = (...items: Room['items']): Room => ({ w: 20, h: 10, items });
const spotOf = (changed: Room | null, id: string) => {
  const { x, y, w, h } = changed!.items.find((item) => item.id === id)!;
  return [x, y, w, h];
};

// The table is 3 by 3 and the kitchen covers x 0 to 7 and y 0 to 3. From (5, 3) one cell down is
// free; from (2, 0) nothing within two cells is.
test.each([
  ['where it is let go', { x: 10, y: 5 }, { x: 10, y: 5 }],
  ['inside the walls', { x: 19, y: -1 }, { x: 17, y: 0 }],
  ['beside what stands there, straight next to it', { x: 5, y: 3 }, { x: 5, y: 4 }],
  ['nowhere, in the middle of something large', { x: 2, y: 0 }, null],
])('a table lands %s', (_, over, spot) => {
  expect(landing(room(thing('kitchen', 0, 0, 8, 4)), { w: 3, h: 3 }, over)).toEqual(spot);
});

// A kitchen of length 7 gets depth 7 × 3 / 6 = 3.5, rounded to 4. The counter would end at 21 in a
// room of 20, so it moves to x 14.
test.each([
  [thing('wall', 0, 0, 4, 1), 1, [0, 0, 5, 1]],
  [thing('wall', 0, 0, 1, 4), -1, [0, 0, 1, 3]],
  [thing('kitchen', 0, 0, 6, 3), 1, [0, 0, 7, 4]],
  [thing('pillar', 0, 0, 1, 1), 1, [0, 0, 2, 2]],
  [thing('pillar', 0, 0, 1, 1), -1, null],
  // It grows away from the wall of the room.
  [thing('counter', 15, 8, 5, 2), 1, [14, 8, 6, 2]],
] as const)('$kind changes its size by one', (item, step, expected) => {
  const changed = resizedFixture(room(item), item, step);
  expect(changed && spotOf(changed, item.id)).toEqual(expected);
});

test('a turned table stays turned when it gets more seats', () => {
  const table: TableItem = {
    id: 't',
    kind: 'table',
    tableId: 't',
    shape: 'rect',
    rot: 0,
    x: 2,
    y: 0,
    w: 4,
    h: 2,
  };
  const turned = turnedItem(room(table), table)!;
  expect(spotOf(turned, 't')).toEqual([2, 0, 2, 4]);
  const item = turned.items[0] as TableItem;
  // Eight seats take 6 by 3 cells, swapped to 3 by 6 because the table is turned.
  expect(spotOf(reshapedTable(turned, item, 'rect', 8), 't')).toEqual([2, 0, 3, 6]);
});
