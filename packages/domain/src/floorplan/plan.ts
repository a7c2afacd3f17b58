/** A room is a grid of whole cells; x grows to the right and y downward. An item's size counts whatever its `rot`. */
export interface Cells {
  x: number;
  y: number;
  w: number;
  h: number;
}

/**
 * The list gives both the type and the values that isPlanDoc accepts, so a new shape needs adding
 * here alone to pass that check.
 */
export const TABLE_SHAPES = ['square', 'rect', 'round'] as const;
export type TableShape = (typeof TABLE_SHAPES)[number];

export const FIXTURE_KINDS = [
  'wall',
  'pillar',
  'plant',
  'door',
  'exit',
  'counter',
  'kitchen',
  'label',
  'stairs',
] as const;
export type FixtureKind = (typeof FIXTURE_KINDS)[number];

interface Placed extends Cells {
  /**
   * Unique within its room; another room may use the same one.
   */
  id: string;
  rot: 0 | 90;
}
export interface TableItem extends Placed {
  kind: 'table';
  tableId: string;
  shape: TableShape;
}
export interface FixtureItem extends Placed {
  kind: FixtureKind;
  text?: string;
}
export type PlanItem = TableItem | FixtureItem;

export interface Room {
  w: number;
  h: number;
  items: readonly PlanItem[];
}

/** The rooms of an outlet, named after the keys of its areas. A table stands in one of them at most. */
export interface PlanDoc {
  /**
   * A plan with any other number here is refused by isPlanDoc.
   */
  v: 2;
  rooms: Readonly<Record<string, Room>>;
}

export const ROOMS_MAX = 40;
export const ROOM_NAME_MAX = 80;
export const ROOM_SIDE_MIN = 6;
export const ROOM_SIDE_MAX = 64;
export const ITEMS_MAX = 400;
export const ITEM_ID_MAX = 64;
export const TEXT_MAX = 40;
/**
 * Takes capitals too, so ids are lowered before they are compared.
 */
const TABLE_ID_PATTERN = /^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/i;

export const isTable = (item: PlanItem): item is TableItem => item.kind === 'table';

/**
 * Both ends are included. Texts, NaN and fractions such as 10.5 fail.
 */
const isWhole = (value: unknown, min: number, max: number): value is number =>
  Number.isInteger(value) && (value as number) >= min && (value as number) <= max;

/**
 * Counts code points, so an emoji stored as two units counts once, just as placeFixture counts
 * when it cuts a caption.
 */
const isShort = (value: unknown, max: number): value is string =>
  typeof value === 'string' && [...value].length <= max;

/**
 * Keeps the field names but trusts no field's type, so each has to be tested before use.
 */
type Unknown<T> = { [Key in keyof T]?: unknown };

/** Whether a value from the server or the device can be drawn. One that can't counts as no plan at all. */
export function isPlanDoc(value: unknown): value is PlanDoc {
  // Null and undefined become an empty object, which fails the next test instead of throwing.
  const { v, rooms } = (value ?? {}) as Unknown<PlanDoc>;
  if (v !== 2 || typeof rooms !== 'object' || rooms === null) return false;
  const entries = Object.entries(rooms);
  if (entries.length < 1 || entries.length > ROOMS_MAX) return false;
  // Shared by the calls for all rooms, so that a table in a second room is noticed.
  const tableIds = new Set<string>();
  return entries.every(
    ([name, room]) => name !== '' && isShort(name, ROOM_NAME_MAX) && isRoom(room, tableIds),
  );
}

function isRoom(value: unknown, tableIds: Set<string>): boolean {
  const { w, h, items } = (value ?? {}) as Unknown<Room>;
  if (!isWhole(w, ROOM_SIDE_MIN, ROOM_SIDE_MAX) || !isWhole(h, ROOM_SIDE_MIN, ROOM_SIDE_MAX)) return false;
  if (!Array.isArray(items) || items.length > ITEMS_MAX) return false;
  // Begins anew with each room, unlike the table ids.
  const ids = new Set<unknown>();
  return items.every((item: unknown) => {
    const { id, x, y, rot, kind, ...more } = (item ?? {}) as Unknown<TableItem & { text: string }>;
    if (typeof id !== 'string' || id === '' || id.length > ITEM_ID_MAX || ids.has(id)) return false;
    ids.add(id);
    // The size comes first because the limits for x and y are worked out from it: 2 cells in a
    // room of 10 leave x from 0 to 8.
    if (!isWhole(more.w, 1, w) || !isWhole(more.h, 1, h)) return false;
    if (!isWhole(x, 0, w - more.w) || !isWhole(y, 0, h - more.h) || (rot !== 0 && rot !== 90)) return false;
    // Fixtures end here; what follows applies to tables alone.
    if (kind !== 'table') {
      const isKnown = FIXTURE_KINDS.some((known) => known === kind);
      return isKnown && (more.text === undefined || isShort(more.text, TEXT_MAX));
    }
    const { tableId, shape } = more;
    if (typeof tableId !== 'string' || !TABLE_ID_PATTERN.test(tableId)) return false;
    if (!TABLE_SHAPES.some((known) => known === shape) || tableIds.has(tableId.toLowerCase())) return false;
    // Noted in small letters, so the same id in capitals is refused later.
    tableIds.add(tableId.toLowerCase());
    return true;
  });
}
