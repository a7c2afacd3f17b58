import { defaultRoom, type RoomTable } from './placing.ts';
import { isTable, type PlanDoc, type Room } from './plan.ts';

export interface RoomOfArea {
  room: Room;
  /** Tables of the area that stand nowhere in it. */
  unplaced: readonly RoomTable[];
  /** False for one that was made up just now. */
  saved: boolean;
  /** The name under which the plan keeps it: the area may have another one by now. */
  storedAs: string | null;
}

/** The room of an area. `areas` are the keys of all areas there are: what else has a room has lost its area. */
export function resolveRoom(
  plan: PlanDoc | null,
  area: string,
  tables: readonly RoomTable[],
  areas: readonly string[],
): RoomOfArea {
  const storedAs = plan && (Object.hasOwn(plan.rooms, area) ? area : renamedFrom(plan, tables, areas));
  const stored = storedAs && plan.rooms[storedAs];
  const ids = new Set(tables.map(({ id }) => id));
  const room = stored
    ? { ...stored, items: stored.items.filter((item) => !isTable(item) || ids.has(item.tableId)) }
    : defaultRoom(tables);
  const placed = new Set(tableIdsIn(room));
  return { room, unplaced: tables.filter(({ id }) => !placed.has(id)), saved: Boolean(stored), storedAs };
}

const tableIdsIn = ({ items }: Room): string[] =>
  items.flatMap((item) => (isTable(item) ? item.tableId : []));

/** Areas are known by their names. One that got another name has left its room behind, with most of its tables. */
function renamedFrom(
  { rooms }: PlanDoc,
  tables: readonly RoomTable[],
  areas: readonly string[],
): string | null {
  const ids = new Set(tables.map(({ id }) => id));
  const held = Object.entries(rooms)
    .filter(([name]) => !areas.includes(name))
    .map(([name, { items }]) => {
      const there = items.filter(isTable);
      return { name, all: there.length, count: there.filter(({ tableId }) => ids.has(tableId)).length };
    })
    .filter(({ count, all }) => count > 0 && 2 * count > all)
    .sort((a, b) => b.count - a.count);
  return held[0]?.name ?? null;
}

/**
 * The rooms of the plan with those that were edited. A table that moved to another room leaves its old one, and rooms
 * without an area go when nothing stands there.
 */
export function roomsToSave(
  stored: PlanDoc['rooms'],
  edited: PlanDoc['rooms'],
  areas: readonly string[],
  renamed: readonly string[] = [],
): PlanDoc['rooms'] {
  const moved = new Set(Object.values(edited).flatMap(tableIdsIn));
  const others = Object.entries(stored)
    .filter(([name]) => !Object.hasOwn(edited, name) && !renamed.includes(name))
    .map(([name, room]): [string, Room] => [
      name,
      { ...room, items: room.items.filter((item) => !isTable(item) || !moved.has(item.tableId)) },
    ])
    .filter(([name, { items }]) => areas.includes(name) || items.length > 0);
  return { ...Object.fromEntries(others), ...edited };
}

/** Pixels for a cell. */
export function planScale(
  box: { w: number; h: number },
  room: Pick<Room, 'w' | 'h'>,
  fit: 'contain' | 'width',
  zoom = 1,
): number {
  const across = box.w / room.w;
  return (fit === 'width' ? across : Math.min(across, box.h / room.h)) * zoom;
}
