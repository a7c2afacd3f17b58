/*
 * Reads and saves an outlet's floor plan, with a file cache between the server and the screens.
 * One check guards both the server's answers and what the cache takes for a plan.
 */
import { isPlanDoc } from '@meradin/domain/floorplan/plan';
import type { FloorPlan, FloorPlanChange, SavedFloorPlan } from '@meradin/wire/tables/floorPlans';
import { createScopedFileCache } from '../cache/fileCache';
import { apiFetch, apiSend } from '../http/client';

/**
 * A plan of null is valid and means that there is none; a missing plan has to pass isPlanDoc like
 * any other value.
 */
const isFloorPlan = (value: unknown): value is FloorPlan => {
  const { plan } = (value ?? {}) as Partial<FloorPlan>;
  return plan === null || isPlanDoc(plan);
};

const cache = createScopedFileCache<FloorPlan>({
  name: 'floor-plan',
  field: 'floor_plan',
  scopeKey: 'outletId',
  isPayload: isFloorPlan,
  clearsUnseen: true,
});

export const peekFloorPlan = cache.peek;
export const loadCachedFloorPlan = cache.load;
export const subscribeFloorPlans = cache.subscribe;

const pathOf = (outletId: string) => `/v1/outlets/${encodeURIComponent(outletId)}/floor-plan`;

/** One that can't be drawn reads as none. */
export async function fetchFloorPlan(outletId: string): Promise<FloorPlan> {
  const answer = await apiFetch<FloorPlan>(pathOf(outletId));
  const { updated_at } = answer;
  // The time of the last change is kept even when the plan is dropped.
  return isFloorPlan(answer) ? answer : { plan: null, updated_at };
}

/** What was saved here meanwhile stays. */
export const refreshFloorPlan = (outletId: string): Promise<void> =>
  cache.refresh(outletId, () => fetchFloorPlan(outletId));

/** Refused with "plan_changed" when somebody else has saved since the change began. */
export async function saveFloorPlan(outletId: string, change: FloorPlanChange): Promise<FloorPlan> {
  // The cache follows only after the server has agreed, so a refusal throws and leaves it
  // untouched. The answer brings just the new time; the plan is the one sent.
  const { updated_at } = await apiSend<SavedFloorPlan>('PUT', pathOf(outletId), change);
  const saved = { plan: change.plan, updated_at };
  await cache.save(outletId, saved);
  return saved;
}
