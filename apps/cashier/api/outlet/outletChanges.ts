import type { OutletModuleKey } from '@meradin/wire/outlet/outletModules';
import type { Outlet, OutletChange } from '@meradin/wire/outlet/outlets';
import { createStore } from '../../platform/createStore';
import { apiSend } from '../http/client';

/** What one request changes: fields of the outlet, or one of its features. */
type Step =
  { change: OutletChange; was?: OutletChange['was'] } | { module: OutletModuleKey; enabled: boolean };
type Waiting = Step & { saved: Promise<Outlet>; settle: (answer: Promise<Outlet>) => void };

const pathOf = (outletId: string) => `/v1/outlets/${encodeURIComponent(outletId)}`;

const send = (outletId: string, step: Step): Promise<Outlet> =>
  'module' in step
    ? apiSend('PUT', `${pathOf(outletId)}/modules/${step.module}`, { enabled: step.enabled })
    : apiSend('PATCH', pathOf(outletId), { ...step.change, ...(step.was && { was: step.was }) });

/** By outlet, what the server hasn't answered yet; the first of each is on its way. */
export const outletChanges = createStore<Readonly<Record<string, readonly Waiting[]>>>({}, 'device');

const stepsOf = (outletId: string) => outletChanges.get()[outletId] ?? [];
const setSteps = (outletId: string, steps: readonly Waiting[]) =>
  outletChanges.set((all) => ({ ...all, [outletId]: steps }));

function asWaiting(step: Step): Waiting {
  let settle: Waiting['settle'] = () => {};
  const saved = new Promise<Outlet>((resolve) => {
    settle = resolve;
  });
  return { ...step, saved, settle };
}

/** What waits and is about the same: a newer value takes its place, so that the last choice is also the last word. */
function merged(waiting: Waiting, step: Step): Waiting | undefined {
  if ('module' in step)
    return 'module' in waiting && waiting.module === step.module ? { ...waiting, ...step } : undefined;
  if (!('change' in waiting)) return undefined;
  // The lists are made from what stood there before the first of both.
  const was = (waiting.was || step.was) && { ...step.was, ...waiting.was };
  return { ...waiting, was, change: { ...waiting.change, ...step.change } };
}

/**
 * Sends one change of an outlet after the other. `keep` gets each answer before the change counts as done; the promise
 * rejects when the server refuses.
 */
export function changeOutlet(
  outletId: string,
  step: Step,
  keep: (saved: Outlet) => Promise<void>,
): Promise<Outlet> {
  const steps = stepsOf(outletId);
  for (const [at, waiting] of steps.entries()) {
    const both = at > 0 ? merged(waiting, step) : undefined;
    if (!both) continue;
    setSteps(
      outletId,
      steps.map((each) => (each === waiting ? both : each)),
    );
    return both.saved;
  }
  const next = asWaiting(step);
  setSteps(outletId, [...steps, next]);
  if (steps.length === 0) void sendAll(outletId, keep);
  return next.saved;
}

async function sendAll(outletId: string, keep: (saved: Outlet) => Promise<void>): Promise<void> {
  for (let [first] = stepsOf(outletId); first; [first] = stepsOf(outletId)) {
    const answer = send(outletId, first);
    const kept = answer.then(async (saved) => {
      await keep(saved);
      return saved;
    });
    await kept.catch(() => undefined);
    setSteps(outletId, stepsOf(outletId).slice(1));
    first.settle(kept);
  }
}

/** The outlet as it was just set, also before the server has answered. Only for the settings: tills sell by what it took. */
export function withChanges(outlet: Outlet, steps: readonly Step[] = []): Outlet {
  return steps.reduce((now, step) => {
    if ('module' in step) {
      const others = (now.modules ?? []).filter((key) => key !== step.module);
      return { ...now, modules: step.enabled ? [...others, step.module] : others };
    }
    // Null clears a field.
    const { variance_threshold_minor: threshold, ...change } = step.change;
    return {
      ...now,
      ...change,
      ...(threshold !== undefined && { variance_threshold_minor: threshold ?? undefined }),
    };
  }, outlet);
}
