import { FIXTURE_SIZES, NEW_ROOM, nearestFree, type RoomTable, roomFor, type Spot } from './placing.ts';
import {
  type FixtureItem,
  type PlanItem,
  ROOM_SIDE_MAX,
  type Room,
  type TableItem,
  type TableShape,
} from './plan.ts';
import { tableSize } from './tableShape.ts';

/** A finger is not exact: what it lets go over another thing still lands when there is a place so many cells away. */
const NEAR = 2;

/** Where something lands that is let go over a cell; null when it can't stand anywhere near. */
export function landing(
  room: Room,
  { w, h }: { w: number; h: number },
  over: Spot,
  ownId?: string,
): Spot | null {
  if (w > room.w || h > room.h) return null;
  const within = (at: number, most: number) => Math.min(most, Math.max(0, at));
  const to = { x: within(over.x, room.w - w), y: within(over.y, room.h - h) };
  return nearestFree(room, w, h, to, ownId, NEAR);
}

const withItem = (room: Room, changed: PlanItem): Room => ({
  ...room,
  items: room.items.map((item) => (item.id === changed.id ? changed : item)),
});

/** The room was only made larger for what had no place in it: without that, it is as large as it has to be. */
export function withoutItem(room: Room, id: string): Room {
  const items = room.items.filter((item) => item.id !== id);
  const needed = (usual: number, ends: readonly number[]) => Math.max(usual, ...ends.map((end) => end + 1));
  return {
    items,
    w: Math.min(
      room.w,
      needed(
        NEW_ROOM.w,
        items.map(({ x, w }) => x + w),
      ),
    ),
    h: Math.min(
      room.h,
      needed(
        NEW_ROOM.h,
        items.map(({ y, h }) => y + h),
      ),
    ),
  };
}

export function movedItem(room: Room, id: string, to: Spot): Room {
  const item = room.items.find((each) => each.id === id);
  return item ? withItem(room, { ...item, ...to }) : room;
}

/** What has become larger stays where it is or goes as near as it can. Null when no room is large enough. */
function refitted(room: Room, item: PlanItem): Room | null {
  const { id, w, h } = item;
  const found = roomFor(room, w, h, (grown) => nearestFree(grown, w, h, item, id));
  return found && withItem(found.room, { ...item, ...found.spot });
}

/** By a quarter, around its upper left corner. */
export const turnedItem = (room: Room, item: PlanItem): Room | null =>
  refitted(room, { ...item, w: item.h, h: item.w, rot: item.rot === 0 ? 90 : 0 });

export function reshapedTable(
  room: Room,
  item: TableItem,
  shape: TableShape,
  seats: RoomTable['seats'],
): Room | null {
  const { w, h } = tableSize(shape, seats);
  return refitted(room, { ...item, shape, ...(item.rot === 0 ? { w, h } : { w: h, h: w }) });
}

/** One cell longer or shorter. What has a depth keeps its proportions. Null at the smallest and the largest size. */
export function resizedFixture(room: Room, item: FixtureItem, step: 1 | -1): Room | null {
  const usual = FIXTURE_SIZES[item.kind];
  const [long, short] = [Math.max(usual.w, usual.h), Math.min(usual.w, usual.h)];
  const length = Math.max(item.w, item.h) + step;
  // A wall of one cell would no longer know its direction.
  if (length < (long === short ? 1 : 2) || length > ROOM_SIDE_MAX) return null;
  const depth = short === 1 && long > 1 ? 1 : Math.max(1, Math.round((length * short) / long));
  const isUpright = item.h > item.w;
  return refitted(room, { ...item, w: isUpright ? depth : length, h: isUpright ? length : depth });
}
