/*
 * Checks saving against a running test server when changes come from this device and from
 * elsewhere. Local moves go through the shared draft, as in the editor, while the other person's
 * go straight to the API, so the draft knows nothing of them. Each test starts with `openPlan`,
 * which saves a first plan, and then reads the stored columns back to see whose room won.
 */
import { movedItem } from '@meradin/domain/floorplan/changes';
import { type RoomTable, tableItemId } from '@meradin/domain/floorplan/placing';
import type { FloorTable } from '@meradin/wire/tables/tables';
import { afterEach, expect, test } from 'vitest';
import { fetchFloorPlan, refreshFloorPlan, saveFloorPlan } from '../../api/tables/floorPlans';
import { openShop } from '../../session/shop.fixture';
import { startTillServer } from '../../testing/startTillServer';
import { changeDraft, dropWork, onNewerPlan, planWorkOf, roomOfWork } from './planWork';
import { savePlan } from './savePlan';

const server = await startTillServer();
// The draft lives in module state and would otherwise be taken up by the next test.
afterEach(dropWork);

/** "1" stands in "dalam", "2" in "teras", and the plan is as it was first saved. */
async function openPlan() {
  const { shop } = await openShop(server);
  const outletId = shop.outlet.id;
  const add = async (code: string, area: string): Promise<FloorTable> =>
    (await shop.owner.post('/v1/tables', { outlet_id: outletId, code, area, seats: 2 })).body;
  // Added one after the other, because the position decides the area key below: 0 is 'dalam', 1 is
  // 'teras'.
  const tables = [await add('1', 'Dalam'), await add('2', 'Teras')];
  const areas = new Map<string, RoomTable[]>(
    tables.map(({ id, code }, at) => [at ? 'teras' : 'dalam', [{ id, code, seats: 2 }]]),
  );
  const latest = () => fetchFloorPlan(outletId);
  const begin = async () => planWorkOf(outletId, await latest());
  // Without an argument it relies on changes already begun; with none, the work would start from
  // no plan at all.
  const save = async (work = planWorkOf(outletId, undefined)) => savePlan(work, areas, tables);
  /** Moves the only table of an area to that column. */
  const move = async (area: string, x: number) => {
    // Returns work already begun, so a second move builds on the first.
    const work = await begin();
    const { room } = roomOfWork(work, area, areas);
    const id = tableItemId(areas.get(area)![0]!.id);
    changeDraft(work, { rooms: { ...work.draft.rooms, [area]: movedItem(room, id, { x, y: 5 }) } });
  };
  // Sends the newest `updated_at`, so this write is accepted and leaves the base of a local draft
  // behind.
  const moveElsewhere = async (area: string, x: number) => {
    const { plan, updated_at } = await latest();
    const room = plan!.rooms[area]!;
    const changed = movedItem(room, room.items[0]!.id, { x, y: 5 });
    await saveFloorPlan(outletId, {
      client_event_id: crypto.randomUUID(),
      plan: { v: 2, rooms: { ...plan!.rooms, [area]: changed } },
      base_updated_at: updated_at,
    });
  };
  const columns = async () => {
    const { plan } = await latest();
    return [plan?.rooms.dalam, plan?.rooms.teras].map((room) => room?.items[0]?.x);
  };
  // Nothing is changed yet, so the rooms are saved as they were shown. This puts both tables in
  // column 1, which later tests expect of an untouched room.
  expect(await save(await begin())).toEqual({ kind: 'saved' });
  return { shop, outletId, tables, areas, save, move, moveElsewhere, columns };
}

// The first attempt has an outdated base. As no area was changed on both sides, the draft is laid
// over the newer plan and sent again without asking.
test('two people draw two rooms at once: both are kept', async () => {
  const { save, move, moveElsewhere, columns } = await openPlan();
  await move('dalam', 10);
  await moveElsewhere('teras', 12);
  expect(await save()).toEqual({ kind: 'saved' });
  expect(await columns()).toEqual([10, 12]);
});

// The second value lists the areas given up to the others: with none, the own column 10 stays;
// with 'dalam', the own room leaves the draft and 12 remains.
test.each([
  ['mine', [], 10],
  ['theirs', ['dalam'], 12],
])('two people draw the same room: nothing is lost before one says whose stays: %s', async (_, given, x) => {
  const { save, move, moveElsewhere, columns, outletId } = await openPlan();
  await move('dalam', 10);
  await moveElsewhere('dalam', 12);
  const asked = await save();
  if (asked.kind !== 'contested') throw new Error(asked.kind);
  expect(asked.areas).toEqual(['dalam']);
  expect(await columns()).toEqual([12, 1]);
  expect(await save(onNewerPlan(planWorkOf(outletId, undefined), asked.theirs, given))).toEqual({
    kind: 'saved',
  });
  expect(await columns()).toEqual([x, 1]);
});

// The kept work still holds the unanswered change, which is sent again under the same event id
// before column 14 goes out. Otherwise the own column 10 could look like somebody else's.
test('what was changed after a lost answer is saved too, and nobody else is suspected', async () => {
  const { save, move, columns } = await openPlan();
  await move('dalam', 10);
  const mend = server.fail(/floor-plan/, { dropAnswer: true });
  expect((await save()).kind).toBe('failed');
  mend();
  await move('dalam', 14);
  expect(await save()).toEqual({ kind: 'saved' });
  expect(await columns()).toEqual([14, 1]);
});

test('seats that are refused keep the plan from being saved, and say whose they are', async () => {
  const { save, outletId, tables, columns, move } = await openPlan();
  await move('dalam', 10);
  const work = planWorkOf(outletId, undefined);
  // Only the seats are replaced; the room moved before stays in the draft.
  changeDraft(work, { seats: { [tables[0]!.id]: 6, [tables[1]!.id]: 99 } });
  expect(await save()).toMatchObject({ kind: 'seats', code: '2' });
  expect(await columns()).toEqual([1, 1]);
  await refreshFloorPlan(outletId);
  // The move and the seats are one step each, and the refused save has dropped neither.
  expect(planWorkOf(outletId, undefined).past).toHaveLength(2);
});
