import type { FloorPlan, FloorPlanChange } from '@meradin/wire/tables/floorPlans';
import type { FloorTable } from '@meradin/wire/tables/tables';
import { apiErrorCodeOf, isTransient } from '../../api/http/errors';
import { fetchFloorPlan, refreshFloorPlan, saveFloorPlan } from '../../api/tables/floorPlans';
import { patchTable } from '../../api/tables/tables';
import { createStore } from '../../platform/createStore';
import { secureUuidV4 } from '../../platform/random';
import {
  type AreaTables,
  areasBothChanged,
  dropWork,
  keepWork,
  onNewerPlan,
  type PlanWork,
  planToSave,
} from './planWork';

export type SaveResult =
  | { kind: 'saved' }
  /** Somebody else has changed these areas too: whose rooms stay? Nothing is lost before the answer. */
  | { kind: 'contested'; areas: readonly string[]; theirs: FloorPlan }
  | { kind: 'seats'; code: string; error: unknown }
  | { kind: 'failed'; error: unknown };

/** Others may save again and again; more than this, and the person presses once more. */
const ATTEMPTS = 4;

/** Also while the editor is closed: whoever opens it meanwhile waits. */
export const isSavingPlan = createStore(false);

export async function savePlan(...saved: Parameters<typeof send>): Promise<SaveResult> {
  isSavingPlan.set(true);
  try {
    return await send(...saved);
  } finally {
    isSavingPlan.set(false);
  }
}

/** Seats first, then the plan: a plan that is saved has all that belongs to it. */
async function send(begun: PlanWork, areas: AreaTables, tables: readonly FloorTable[]): Promise<SaveResult> {
  for (const [id, seats] of Object.entries(begun.draft.seats)) {
    const table = tables.find((each) => each.id === id);
    if (!table || (table.seats ?? 0) === seats) continue;
    try {
      await patchTable(id, { seats });
    } catch (error) {
      return { kind: 'seats', code: table.code, error };
    }
  }
  let work = begun;
  const go = (next: PlanWork) => {
    work = next;
    keepWork(next);
  };
  try {
    if (work.unanswered) go(await answered(work, work.unanswered));
    for (let attempt = 0; attempt < ATTEMPTS; attempt++) {
      const plan = planToSave(work, areas);
      if (JSON.stringify(plan) === JSON.stringify(work.base.plan)) return done(work);
      const change = { client_event_id: secureUuidV4(), plan, base_updated_at: work.base.updated_at };
      go({ ...work, unanswered: change });
      const next = await answered(work, change);
      go(next);
      if (next.base.plan === plan) return done(work);
      const theirs = await fetchFloorPlan(work.outletId);
      const contested = areasBothChanged(work, theirs, areas);
      if (contested.length > 0) return { kind: 'contested', areas: contested, theirs };
      go(onNewerPlan(work, theirs));
    }
    return { kind: 'failed', error: new Error('plan_changed') };
  } catch (error) {
    return { kind: 'failed', error };
  }
}

function done({ outletId }: PlanWork): SaveResult {
  dropWork();
  // An answer that came late may be older than what others have saved since.
  void refreshFloorPlan(outletId);
  return { kind: 'saved' };
}

/** The work as it stands once the server has answered. It throws while there is no answer. */
async function answered(work: PlanWork, change: FloorPlanChange): Promise<PlanWork> {
  try {
    return { ...work, base: await saveFloorPlan(work.outletId, change), unanswered: null };
  } catch (error) {
    const isChanged = apiErrorCodeOf(error) === 'plan_changed';
    if (!isChanged && isTransient(error)) throw error;
    // What was refused has changed nothing.
    const free = { ...work, unanswered: null };
    if (isChanged) return free;
    keepWork(free);
    throw error;
  }
}
