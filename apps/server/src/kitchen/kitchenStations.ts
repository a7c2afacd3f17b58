/*
 * Keeps the stations at which a menu is cooked: lists, adds, renames, removes and assigns them,
 * and answers every request with the whole board as it then stands. A station exists as soon as a
 * row here, a category or an item names it, and spellings with the same `stationKey` are one
 * station. What an item doesn't say itself is resolved through the category tree. Hence the order
 * when writing: categories first, then a fresh tree, then the items that are compared with it.
 * Renaming and removing also reach the lines of recent orders.
 */
import {
  cleanStation,
  isNotMade,
  MAIN_KITCHEN,
  resolveStation,
  stationKey,
} from '@meradin/domain/kitchen/station';
import { Id, Time } from '@meradin/wire/fields';
import {
  NewStation,
  RemovedStation,
  RenamedStation,
  StationAssignment,
  StationBoard,
} from '@meradin/wire/kitchen/kitchenStations';
import Type from 'typebox';
import { orderItems } from '../bills/rows.ts';
import { categories } from '../catalog/categories.ts';
import { changeItem, type ItemRow, items } from '../catalog/itemRows.ts';
import { menuRoutes } from '../catalog/menuRoutes.ts';
import type { Callers } from '../core/callers.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import { table } from '../core/store/table.ts';

/** Those that were made for their own sake. Others exist because an item or a category names them. */
export const kitchenStations = table(
  'kitchen_stations',
  Type.Object({
    id: Id,
    name: Type.String(),
    /** By which displays and tills may still know it. */
    earlier_names: Type.Optional(Type.Array(Type.String())),
    created_at: Time,
  }),
);

const NAME_MAX = 40;
const who: Callers = { can: 'menu.item.edit' };

export const kitchenStationRoutes = menuRoutes('kitchen_stations', (route) => {
  route.get(
    '/v1/kitchen-stations',
    { who: { everybody: 'Whoever sets up a printer chooses for which station.' }, answer: StationBoard },
    ({ db }) => boardOf(db),
  );

  route.post('/v1/kitchen-stations', { who, body: NewStation, answer: StationBoard }, ({ db, body }) => {
    // A name that only a category or an item carries so far is refused as well, since that station
    // is on the list already.
    db.insert(kitchenStations, { name: freeName(db, body.name) });
    return boardOf(db);
  });

  route.patch('/v1/kitchen-stations', { who, body: RenamedStation, answer: StationBoard }, ({ db, body }) => {
    // This is the list's spelling, not the typed one. `freeName` passes over exactly that
    // spelling, so a station can be respelled without colliding with itself.
    const old = known(db, body.name);
    replaceStation(db, old, freeName(db, body.new_name, old));
    return boardOf(db);
  });

  route.delete(
    '/v1/kitchen-stations',
    { who, body: RemovedStation, answer: StationBoard },
    ({ db, body }) => {
      // Without a new name no row is inserted again, so the earlier names go with the old one.
      replaceStation(db, known(db, body.name), null);
      return boardOf(db);
    },
  );

  route.post(
    '/v1/kitchen-stations/assign',
    { who, body: StationAssignment, answer: StationBoard },
    ({ db, body }) => {
      // Empty stays empty and means the main kitchen. Anything else has to be on the list, or the
      // request ends with 404 before a category or item is written.
      const station = cleanStation(body.station) && known(db, body.station);
      for (const id of body.category_ids) {
        const { parent_id } = db.get(categories, id);
        // Read anew on each turn: a category changed a moment ago in this loop may be the parent
        // of this one.
        db.update(categories, id, { kitchen_station: station || mainKitchenIn(parent_id, categoryTree(db)) });
      }
      // Only now, so that the items are compared with what their categories have just been given.
      const tree = categoryTree(db);
      for (const id of body.item_ids) {
        const { category_id } = db.get(items, id);
        // What its category says anyway needn't be said twice: it follows the category from now on.
        const follows = stationKey(resolveStation('', category_id, tree)) === stationKey(station);
        // In a category at "Bar", an item sent to "Bar" stores null, one sent to "Grill" stores
        // "Grill", and one sent to the main kitchen stores `MAIN_KITCHEN`, because null would mean
        // "Bar".
        const own = station ? (follows ? null : station) : mainKitchenIn(category_id, tree);
        changeItem(db, id, { kitchen_station: own });
      }
      return boardOf(db);
    },
  );
});

/**
 * Archived categories are included, so whoever lists from it has to filter them out, as `boardOf`
 * does.
 */
export const categoryTree = (db: Db) => new Map(db.list(categories).map((each) => [each.id, each]));

/** How something in this category says that the main kitchen makes it. Nothing needs saying where all of it goes there. */
const mainKitchenIn = (categoryId: string | undefined, tree: ReturnType<typeof categoryTree>) =>
  resolveStation('', categoryId, tree) ? MAIN_KITCHEN : null;

/** Every station that anybody has named, each once. */
export function stationNames(db: Db): string[] {
  // These come first and in order of creation, so their spelling wins over that of a category or
  // an item.
  const made = db.list(kitchenStations, {}, { order: 'created_at' }).map(({ name }) => name);
  const carried = db.select<{ name: string }>(
    `SELECT DISTINCT kitchen_station AS name FROM categories WHERE archived_at IS NULL AND kitchen_station <> ''
    UNION SELECT DISTINCT kitchen_station AS name FROM items WHERE archived_at IS NULL AND kitchen_station <> ''
    ORDER BY name`,
  );
  const found = new Map<string, string>();
  for (const name of [...made, ...carried.map((row) => row.name)]) {
    // The first spelling of a key stays, and a name whose key is empty is no station.
    if (stationKey(name) && !found.has(stationKey(name))) found.set(stationKey(name), cleanStation(name));
  }
  return [...found.values()];
}

/** As the list of stations spells it. */
const known = (db: Db, name: string): string =>
  stationNames(db).find((each) => stationKey(each) === stationKey(name)) ?? refuse(404, 'station_not_found');

/**
 * Gives back the cleaned name or refuses: 422 for empty or too long, 409 with the existing
 * spelling if the key is taken.
 */
function freeName(db: Db, typed: string, renamed?: string): string {
  const name = cleanStation(typed);
  if (!name) refuse(422, 'station_name_required');
  // Spreading counts code points rather than UTF-16 units, so an emoji of two units counts once.
  // 40 pass, 41 don't.
  if ([...name].length > NAME_MAX) refuse(422, 'station_name_too_long');
  const taken = stationNames(db).find((each) => each !== renamed && stationKey(each) === stationKey(name));
  return taken === undefined
    ? name
    : refuse(409, 'station_exists', { name: taken, details: { name: taken } });
}

/** Everywhere, however it is typed there. Null: what was made there is made in the main kitchen. */
function replaceStation(db: Db, old: string, name: string | null): void {
  const isOld = (each: { kitchen_station?: string }) => stationKey(each.kitchen_station) === stationKey(old);
  // Collected before the first write, because afterwards none of them would match `isOld` any
  // more.
  const ofOld = db.list(categories).filter(isOld);
  for (const { id } of ofOld) db.update(categories, id, { kitchen_station: name });
  // All were cleared before this second pass. If parent and child were both at the removed
  // station, the child would otherwise still find it in its parent and be marked for the main
  // kitchen without need.
  for (const { id, parent_id } of name === null ? ofOld : []) {
    db.update(categories, id, { kitchen_station: mainKitchenIn(parent_id, categoryTree(db)) });
  }
  const tree = categoryTree(db);
  for (const { id, category_id } of itemsWithStation(db).filter(isOld)) {
    changeItem(db, id, { kitchen_station: name ?? mainKitchenIn(category_id, tree) });
  }
  // Several rows may share the key. All are removed, and the first one hands on its earlier names
  // and its time of creation, which keeps its place in the list.
  const made = db.list(kitchenStations).filter((row) => stationKey(row.name) === stationKey(old));
  for (const { id } of made) db.remove(kitchenStations, id);
  renameOnTickets(db, isOld, name);
  if (name === null) return;
  // Names add up: after Grill became Wok and Wok became Fire, the row Fire holds Grill and Wok,
  // and `renamedStations` leads from either straight to Fire. A station that had no row gets its
  // first one here.
  const earlier_names = [...(made[0]?.earlier_names ?? []), old];
  db.insert(kitchenStations, { name, earlier_names, created_at: made[0]?.created_at });
}

/** By their key. */
export const renamedStations = (db: Db): Record<string, string> =>
  Object.fromEntries(
    db
      .list(kitchenStations, {}, { order: 'created_at' })
      .flatMap(({ name, earlier_names = [] }) => earlier_names.map((old) => [stationKey(old), name])),
  );

const COOKED_MS = 24 * 3_600_000;

/** Whoever looks only at this station would lose sight of what is cooked just now. */
function renameOnTickets(
  db: Db,
  isOld: (line: { kitchen_station?: string }) => boolean,
  name: string | null,
): void {
  // ISO strings in UTC sort by time, so the query can compare them as text.
  const since = new Date(Date.now() - COOKED_MS).toISOString();
  for (const { id } of db.select<{ id: string }>('SELECT id FROM outlets')) {
    const lines = db.select<{ id: string; kitchen_station: string }>(
      `SELECT line.id, line.kitchen_station FROM orders CROSS JOIN order_items line ON line.order_id = orders.id
      WHERE orders.outlet_id = :id AND orders.updated_at >= :since AND line.kitchen_station <> ''`,
      { id, since },
    );
    // Keys are compared here and not in SQL, which knows only the exact spelling. Null takes the
    // station off the line.
    for (const line of lines.filter(isOld)) db.update(orderItems, line.id, { kitchen_station: name });
  }
}

/**
 * Archived items and those not for sale are included, so they don't keep a name that has been
 * replaced.
 */
const itemsWithStation = (db: Db) =>
  db.select<{ id: string; category_id?: string; kitchen_station: string }>(
    "SELECT id, category_id, kitchen_station FROM items WHERE kitchen_station <> ''",
  );

function boardOf(db: Db): StationBoard {
  const tree = categoryTree(db);
  const menu = db.list(items, { archived_at: null, is_sellable: true });
  const stationOf = (item: ItemRow) => resolveStation(item.kitchen_station, item.category_id, tree);
  // `station` is where the item really goes, `ofCategory` where it would go if it said nothing
  // itself. What isn't made at all is left out of every count below.
  const places = menu
    .map((item) => ({
      item,
      station: stationOf(item),
      ofCategory: resolveStation('', item.category_id, tree),
    }))
    .filter(({ station }) => !isNotMade(station));
  const isAt = (station: string) => (place: { station: string }) =>
    stationKey(place.station) === stationKey(station);
  const shown = [...tree.values()]
    .filter(({ archived_at }) => !archived_at)
    .sort((a, b) => a.display_order - b.display_order);
  return {
    stations: stationNames(db).map((name) => ({ name, menu_count: places.filter(isAt(name)).length })),
    categories: shown.map((category) => {
      const effective = resolveStation('', category.id, tree);
      // Only items directly in this category, not those of its subcategories. With five items in a
      // category at "Bar" and one of them sent to "Grill", `item_count` is 5 and
      // `in_station_count` is 4.
      const own = places.filter(({ item }) => item.category_id === category.id);
      return {
        id: category.id,
        name_localized: category.name_localized,
        own_station: category.kitchen_station ?? '',
        effective_station: effective,
        parent_id: category.parent_id,
        in_station_count: own.filter(isAt(effective)).length,
        item_count: own.length,
      };
    }),
    item_overrides: places
      .filter(({ station, ofCategory }) => stationKey(station) !== stationKey(ofCategory))
      .map(({ item, station }) => ({
        item_id: item.id,
        station,
        category_id: item.category_id,
        name_localized: item.name_localized,
      })),
    unassigned_count: places.filter(isAt('')).length,
  };
}
