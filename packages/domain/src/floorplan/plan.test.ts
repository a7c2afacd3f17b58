/*
 * Follows a floor plan from reading to saving. The first tables cover which stored plans are
 * accepted, how large tables are and where their seats lie. The later tests place things in rooms
 * and then pass those rooms through resolveRoom and roomsToSave, where areas are renamed or go
 * away.
 */
import { expect, test } from 'vitest';
import { fits, freeSpot, nearestFree, placeFixture, type RoomTable, withTable } from './placing.ts';
import { isPlanDoc, isTable, type Room, TEXT_MAX } from './plan.ts';
import { resolveRoom, roomsToSave } from './rooms.ts';
import { seatDots, tableSize } from './tableShape.ts';

/**
 * Padded to twelve digits, so that the id passes the pattern for table ids.
 */
const idOf = (n: number) => `00000000-0000-4000-8000-${`${n}`.padStart(12, '0')}`;
const aTable = (n: number, seats = 4): RoomTable => ({ id: idOf(n), code: `${n}`, seats });
const placed = (tableId: string) => ({
  id: 'a',
  kind: 'table',
  tableId,
  shape: 'round',
  x: 0,
  y: 0,
  w: 2,
  h: 2,
  rot: 0,
});
/**
 * The cast lets malformed items through, which the refusals below need.
 */
const room = (...items: object[]) => ({ w: 10, h: 8, items }) as Room;
/**
 * The second id has letters, so writing it in capitals gives a different text for the same table.
 */
const [one, ofTen] = [placed(idOf(1)), placed('aaaaaaaa-0000-4000-8000-000000000010')];
const label = (text: string) => ({ id: 'b', kind: 'label', x: 4, y: 0, w: 3, h: 1, rot: 0, text });

// Item ids have to differ within a room, table ids across the whole plan. A table 2 wide in a room
// of 10 may start at x 8 at most, so 9 is beyond the wall.
test.each([
  ['a table and a caption', { A: room(one, label('x'.repeat(TEXT_MAX))) }, true],
  ['the same item id in two rooms', { A: room(one), B: room({ ...one, tableId: idOf(2) }) }, true],
  ['no room', {}, false],
  ['a room without a name', { '': room() }, false],
  ['a room of half cells', { A: { ...room(), w: 10.5 } }, false],
  ['a caption that is too long', { A: room(label('x'.repeat(TEXT_MAX + 1))) }, false],
  [
    'one table in two rooms',
    { A: room(ofTen), B: room({ ...ofTen, tableId: ofTen.tableId.toUpperCase() }) },
    false,
  ],
  ['a table beyond the wall', { A: room({ ...one, x: 9 }) }, false],
  ['a table of no shape', { A: room({ ...one, shape: undefined }) }, false],
  ['a thing that nobody knows', { A: room({ ...one, kind: 'piano' }) }, false],
  ['a crooked table', { A: room({ ...one, rot: 45 }) }, false],
])('reads a plan with %s', (_, rooms, isRead) => {
  expect(isPlanDoc({ v: 2, rooms })).toBe(isRead);
});

test.each([
  ['round', 0, 2, 2],
  ['square', 5, 4, 4],
  ['rect', 4, 4, 2],
  ['rect', 8, 6, 3],
  ['rect', 20, 12, 3],
  ['round', 9, 5, 5],
] as const)('a %s table for %i takes %i × %i cells', (shape, seats, w, h) => {
  expect(tableSize(shape, seats)).toEqual({ w, h });
});

// Dots are fractions of the table's width and height, rounded here because thirds don't come out
// even. The fifth person at a rect table sits at its left end.
test.each([
  ['round', 2, ['0.5 0', '0.5 1']],
  ['square', 4, ['0.5 0', '0.5 1', '0 0.5', '1 0.5']],
  ['rect', 5, ['0.33 0', '0.33 1', '0.67 0', '0.67 1', '0 0.5']],
] as const)('people sit around a %s table for %i', (shape, seats, dots) => {
  const round = (n: number) => `${Math.round(n * 100) / 100}`;
  expect(seatDots(shape, 100, 50, seats).map(({ x, y }) => `${round(x)} ${round(y)}`)).toEqual(dots);
});

test('leaves air around a thing where there is room, and finds the place nearest to the finger', () => {
  expect(freeSpot(room(), 2, 2)).toEqual({ x: 1, y: 1 });
  expect(freeSpot(room({ ...one, w: 10, h: 8 }), 2, 2)).toBeNull();
  expect(nearestFree(room(one), 2, 2, { x: 6, y: 5 })).toEqual({ x: 6, y: 5 });
  // (2, 0) and (0, 2) are equally near; the upper row is searched first and a tie doesn't replace
  // it.
  expect(nearestFree(room(one), 2, 2, { x: 0, y: 0 })).toEqual({ x: 2, y: 0 });
});

test('every table has a place of its own on a new plan, however large it is', () => {
  const tables = [aTable(60, 60), ...Array.from({ length: 40 }, (_, i) => aTable(i, (i % 9) + 1))];
  const { room: made, unplaced } = resolveRoom(null, 'teras', tables, ['teras']);
  expect(unplaced).toEqual([]);
  // An item overlaps its own cells, so its id is passed to be ignored.
  expect(made.items.filter((item) => fits(made, item, item.id))).toHaveLength(41);
  expect(isPlanDoc({ v: 2, rooms: { teras: made } })).toBe(true);
});

test('the tables of a new plan stand in rows, none squeezed in beside them', () => {
  const tables = Array.from({ length: 14 }, (_, i) => aTable(i + 1, 4));
  const { items } = resolveRoom(null, 'dalam', tables, ['dalam']).room;
  // The set keeps the order of first appearance, so the rows must also be filled from the top
  // down.
  expect([...new Set(items.map(({ y }) => y))]).toEqual([1, 5, 9]);
});

// The room already has the largest sides, so it can't grow to make a place.
test('what fits nowhere is refused', () => {
  const full: Room = {
    w: 64,
    h: 64,
    items: [{ id: 'k', kind: 'kitchen', x: 0, y: 0, w: 64, h: 64, rot: 0 }],
  };
  expect(withTable(full, aTable(1), 'round')).toBeNull();
  expect(placeFixture(full, 'wall', 'w')).toBeNull();
});

test('an area keeps its room under another name, and tables leave a room with their area', () => {
  const wall = { id: 'w', kind: 'wall', x: 0, y: 7, w: 4, h: 1, rot: 0 };
  // Each table is added to the room that the previous step returned. New items go to the end,
  // which is why the wall comes first below.
  const teras = [1, 2, 3].reduce((r, n) => withTable(r, aTable(n), 'square')!, room(wall));
  const plan = { v: 2, rooms: { teras, dalam: room() } } as const;
  const areas = ['taman', 'dalam'];
  // Tables 1 and 2 stand in the stored room "teras", table 9 in none. Table 3 isn't in the list,
  // so it is missing from the room that comes back.
  const found = resolveRoom(plan, 'taman', [aTable(1), aTable(2), aTable(9)], areas);
  expect(found).toMatchObject({ saved: true, storedAs: 'teras', unplaced: [{ code: '9' }] });
  expect(found.room.items.map((item) => (isTable(item) ? item.tableId : item.kind))).toEqual([
    'wall',
    idOf(1),
    idOf(2),
  ]);
  // Somebody else's room is no room for an area that is new.
  expect(resolveRoom(plan, 'taman', [aTable(9)], areas).saved).toBe(false);

  // The room is now saved as "taman", and the old key "teras" must not remain beside it.
  const saved = roomsToSave(plan.rooms, { taman: found.room }, areas, ['teras']);
  expect(Object.keys(saved)).toEqual(['dalam', 'taman']);
});

// Table 1 starts in three rooms and stays in the one just changed. "dalam" is still an area and
// keeps an empty room; "gone" is none and disappears.
test('a table stands in one room only, and an old room goes when it is empty', () => {
  const old = withTable(room(), aTable(1), 'round')!;
  const now = withTable(room(), aTable(1), 'round')!;
  expect(roomsToSave({ gone: old, dalam: old }, { teras: now }, ['dalam', 'teras'])).toEqual({
    dalam: room(),
    teras: now,
  });
});
