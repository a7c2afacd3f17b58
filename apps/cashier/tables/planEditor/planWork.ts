import type { RoomTable } from '@meradin/domain/floorplan/placing';
import type { PlanDoc, Room } from '@meradin/domain/floorplan/plan';
import { type RoomOfArea, resolveRoom, roomsToSave } from '@meradin/domain/floorplan/rooms';
import type { FloorPlan, FloorPlanChange } from '@meradin/wire/tables/floorPlans';
import { createStore, useStore } from '../../platform/createStore';

/** What somebody has changed: whole rooms by the keys of their areas, and seats by table. */
export interface PlanDraft {
  rooms: PlanDoc['rooms'];
  seats: Readonly<Record<string, number>>;
}

export interface PlanWork {
  outletId: string;
  /** The plan with which the changes began. */
  base: FloorPlan;
  draft: PlanDraft;
  /** Before each change. */
  past: readonly PlanDraft[];
  /** Sent and not answered: it is sent again as it was before anything else. */
  unanswered: FloorPlanChange | null;
}

/** The areas of an outlet in their order, with their tables. */
export type AreaTables = ReadonlyMap<string, readonly RoomTable[]>;

const NO_PLAN: FloorPlan = { plan: null, updated_at: null };
const UNCHANGED: PlanDraft = { rooms: {}, seats: {} };

/** Outlives the editor: a tablet turns or locks, and the room stands as it was left. */
const begun = createStore<PlanWork | null>(null);

const isBegun = ({ past, unanswered }: PlanWork) => past.length > 0 || unanswered !== null;

export function planWorkOf(outletId: string, latest: FloorPlan | undefined): PlanWork {
  const work = begun.get();
  if (work?.outletId === outletId && isBegun(work)) return work;
  return { outletId, base: latest ?? NO_PLAN, draft: UNCHANGED, past: [], unanswered: null };
}

/** While nothing is changed, it follows what others save. */
export function usePlanWork(outletId: string, latest: FloorPlan | undefined): PlanWork {
  useStore(begun);
  return planWorkOf(outletId, latest);
}

export const keepWork = (work: PlanWork): void => begun.set(work);
export const dropWork = (): void => begun.set(null);

export const changeDraft = (work: PlanWork, change: Partial<PlanDraft>): void =>
  keepWork({ ...work, draft: { ...work.draft, ...change }, past: [...work.past, work.draft] });

export function undoChange(work: PlanWork): void {
  const draft = work.past.at(-1);
  if (draft) keepWork({ ...work, draft, past: work.past.slice(0, -1) });
}

const planOf = ({ base: { plan }, draft }: PlanWork): PlanDoc | null =>
  plan || Object.keys(draft.rooms).length > 0 ? { v: 2, rooms: { ...plan?.rooms, ...draft.rooms } } : null;

export const roomIn = (plan: PlanDoc | null, area: string, tables: AreaTables): RoomOfArea =>
  resolveRoom(plan, area, tables.get(area) ?? [], [...tables.keys()]);

/** The room of an area with all that was changed in it. */
export const roomOfWork = (work: PlanWork, area: string, tables: AreaTables): RoomOfArea =>
  roomIn(planOf(work), area, tables);

/** The areas whose rooms were changed, with these rooms. */
function changedRooms(work: PlanWork, tables: AreaTables): [area: string, room: Room][] {
  return [...tables.keys()].flatMap((area): [string, Room][] => {
    const { room, storedAs } = roomOfWork(work, area, tables);
    return storedAs !== null && Object.hasOwn(work.draft.rooms, storedAs) ? [[area, room]] : [];
  });
}

/** The whole plan as it is sent. A first one that nobody has touched is accepted as it was shown. */
export function planToSave(work: PlanWork, tables: AreaTables): PlanDoc {
  const { plan } = work.base;
  const changed = changedRooms(work, tables);
  const isFirst = !plan && changed.length === 0;
  const edited = isFirst
    ? [...tables.keys()].map((area): [string, Room] => [area, roomOfWork(work, area, tables).room])
    : changed;
  // Of areas that have got another name since, the old rooms go.
  const renamed = edited.flatMap(([area]) => {
    const { storedAs } = roomIn(plan, area, tables);
    return storedAs === null || storedAs === area ? [] : storedAs;
  });
  return {
    v: 2,
    rooms: roomsToSave(plan?.rooms ?? {}, Object.fromEntries(edited), [...tables.keys()], renamed),
  };
}

const isSame = (a: unknown, b: unknown) => JSON.stringify(a) === JSON.stringify(b);

/** Areas that were changed here and, since the changes began, by somebody else as well. */
export const areasBothChanged = (work: PlanWork, theirs: FloorPlan, tables: AreaTables): string[] =>
  changedRooms(work, tables)
    .filter(([area, room]) => {
      const other = roomIn(theirs.plan, area, tables).room;
      return !isSame(roomIn(work.base.plan, area, tables).room, other) && !isSame(room, other);
    })
    .map(([area]) => area);

/** The same changes on top of a newer plan, without those in the areas where the others' room stays. */
export function onNewerPlan(work: PlanWork, theirs: FloorPlan, given: readonly string[] = []): PlanWork {
  const without = (draft: PlanDraft): PlanDraft => ({
    ...draft,
    rooms: Object.fromEntries(Object.entries(draft.rooms).filter(([area]) => !given.includes(area))),
  });
  return { ...work, base: theirs, draft: without(work.draft), past: work.past.map(without) };
}
