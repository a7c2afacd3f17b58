import {
  type Cells,
  type FixtureKind,
  ITEMS_MAX,
  type PlanItem,
  ROOM_SIDE_MAX,
  type Room,
  type TableShape,
  TEXT_MAX,
} from './plan.ts';
import { defaultShape, tableSize } from './tableShape.ts';

/** What placing reads of a table; 0 seats when nobody has said how many. */
export interface RoomTable {
  id: string;
  code: string;
  seats: number;
}

export const NEW_ROOM: Room = { w: 24, h: 12, items: [] };

export const FIXTURE_SIZES: Record<FixtureKind, { w: number; h: number }> = {
  wall: { w: 4, h: 1 },
  pillar: { w: 1, h: 1 },
  plant: { w: 1, h: 1 },
  door: { w: 2, h: 1 },
  exit: { w: 2, h: 1 },
  counter: { w: 5, h: 2 },
  kitchen: { w: 6, h: 3 },
  label: { w: 3, h: 1 },
  stairs: { w: 2, h: 3 },
};

/** With a clearance, also when less than so many cells lie between them. */
const overlap = (a: Cells, b: Cells, clearance = 0): boolean =>
  a.x < b.x + b.w + clearance &&
  b.x < a.x + a.w + clearance &&
  a.y < b.y + b.h + clearance &&
  b.y < a.y + a.h + clearance;

/** Whether something may stand there: inside the room, and on nothing else. */
export const fits = ({ w, h, items }: Room, spot: Cells, ignoredId?: string): boolean =>
  spot.x >= 0 &&
  spot.y >= 0 &&
  spot.x + spot.w <= w &&
  spot.y + spot.h <= h &&
  !items.some((item) => item.id !== ignoredId && overlap(spot, item));

export type Spot = { x: number; y: number };

/** Cells of air around something: one if possible. */
const AIR = [1, 0];

/** The first free place in reading order. */
export function freeSpot(room: Room, w: number, h: number, ignoredId?: string, airs = AIR): Spot | null {
  const others = room.items.filter(({ id }) => id !== ignoredId);
  for (const air of airs) {
    for (let y = air; y + h <= room.h - air; y++) {
      for (let x = air; x + w <= room.w - air; x++) {
        if (!others.some((item) => overlap({ x, y, w, h }, item, air))) return { x, y };
      }
    }
  }
  return null;
}

/** The free place nearest to a cell, at most so many cells away. */
export function nearestFree(
  room: Room,
  w: number,
  h: number,
  to: Spot,
  ignoredId?: string,
  within = Math.max(room.w, room.h),
): Spot | null {
  for (let distance = 0; distance <= within; distance++) {
    let best: Spot | null = null;
    for (let y = to.y - distance; y <= to.y + distance; y++) {
      const isEdge = Math.abs(y - to.y) === distance;
      for (let x = to.x - distance; x <= to.x + distance; x += isEdge || distance === 0 ? 1 : 2 * distance) {
        const isNearer = !best || farFrom(to, { x, y }) < farFrom(to, best);
        if (isNearer && fits(room, { x, y, w, h }, ignoredId)) best = { x, y };
      }
    }
    if (best) return best;
  }
  return null;
}

const farFrom = (to: Spot, { x, y }: Spot) => (x - to.x) ** 2 + (y - to.y) ** 2;

/** Makes the room larger until the thing fits; null when the largest room has no place for it. */
export function roomFor(room: Room, w: number, h: number, find: (room: Room) => Spot | null) {
  let grown = room;
  for (;;) {
    const spot = find(grown);
    if (spot) return { room: grown, spot };
    if (grown.w >= ROOM_SIDE_MAX && grown.h >= ROOM_SIDE_MAX) return null;
    // Rooms stay about twice as wide as high, as screens are.
    const isWiderNext = grown.h >= ROOM_SIDE_MAX || (grown.w < ROOM_SIDE_MAX && grown.w < 2 * grown.h);
    grown = isWiderNext
      ? { ...grown, w: Math.min(ROOM_SIDE_MAX, Math.max(grown.w + 2, w + 2)) }
      : { ...grown, h: Math.min(ROOM_SIDE_MAX, Math.max(grown.h + 2, h + 2)) };
  }
}

export const tableItemId = (tableId: string): string => `t-${tableId}`;

/** With the table in it, at the free place nearest to `to`. Null when no room is large enough. */
export function withTable(
  room: Room,
  table: RoomTable,
  shape: TableShape,
  to?: Spot,
  airs = AIR,
): Room | null {
  const { w, h } = tableSize(shape, table.seats);
  const find = (grown: Room) =>
    (to && nearestFree(grown, w, h, to)) ?? freeSpot(grown, w, h, undefined, airs);
  const found = roomFor(room, w, h, find);
  return (
    found &&
    add(found.room, {
      id: tableItemId(table.id),
      kind: 'table',
      tableId: table.id,
      ...found.spot,
      w,
      h,
      shape,
      rot: 0,
    })
  );
}

export function placeFixture(room: Room, kind: FixtureKind, id: string, text = '', to?: Spot): Room | null {
  const { w, h } = FIXTURE_SIZES[kind];
  const found = roomFor(room, w, h, (grown) => (to && nearestFree(grown, w, h, to)) ?? freeSpot(grown, w, h));
  const caption = kind === 'label' && { text: [...text].slice(0, TEXT_MAX).join('') };
  return found && add(found.room, { id, kind, ...found.spot, w, h, rot: 0, ...caption });
}

const add = (room: Room, item: PlanItem): Room | null =>
  room.items.length < ITEMS_MAX ? { ...room, items: [...room.items, item] } : null;

const byCode = new Intl.Collator('id-ID', { numeric: true });

/** All tables stand in rows, so that there is something to begin with. The room grows before any are squeezed in. */
export const defaultRoom = (tables: readonly RoomTable[]): Room =>
  [...tables]
    .sort((a, b) => byCode.compare(a.code, b.code))
    .reduce((room, table) => {
      const shape = defaultShape(table.seats);
      return withTable(room, table, shape, undefined, [1]) ?? withTable(room, table, shape) ?? room;
    }, NEW_ROOM);
