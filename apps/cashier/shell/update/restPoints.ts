/*
 * Keeps a list of rest points and a count of holds for the whole device, and tells from them
 * whether an update may come now. Hooks enter and leave through effects. One hold outweighs
 * whatever rest points there are; restReady also weighs time, which restHeldNow doesn't.
 */
import { useEffect } from 'react';
import { useAnyAppModalOpen } from '../../kit/modal/appModalStack';
import { createStore } from '../../platform/createStore';

/** Moments at which an update disturbs nobody. */
export type RestKind = 'login' | 'pin' | 'kitchenEmpty' | 'idleSell';

export const REST_MIN_HOLD_MS: Record<RestKind, number> = {
  login: 0,
  pin: 0,
  kitchenEmpty: 300_000,
  idleSell: 120_000,
};
/** For so long nobody may have touched the device. */
export const REST_MIN_QUIET_MS: Record<RestKind, number> = {
  login: 0,
  pin: 0,
  kitchenEmpty: 0,
  idleSell: 120_000,
};

interface RestPoint {
  kind: RestKind;
  since: number;
}

const state = createStore<{ points: readonly RestPoint[]; vetoes: number }>(
  { points: [], vetoes: 0 },
  'device',
);

export const subscribeRest = state.subscribe;

export function enterRest(kind: RestKind, since = Date.now()): () => void {
  // Found again by identity, so of two equal points each end removes its own, and a repeated end
  // changes nothing.
  const point = { kind, since };
  state.set((now) => ({ ...now, points: [...now.points, point] }));
  return () =>
    state.set((now) =>
      now.points.includes(point) ? { ...now, points: now.points.filter((each) => each !== point) } : now,
    );
}

export function useUpdateRestPoint(kind: RestKind, active: boolean): void {
  useEffect(() => (active ? enterRest(kind) : undefined), [kind, active]);
}

export function useIdleSellRestPoint(active: boolean): void {
  const modalOpen = useAnyAppModalOpen();
  // An opened modal ends the point; after it closes, the 120,000 ms start anew.
  useUpdateRestPoint('idleSell', active && !modalOpen);
}

/** Keeps updates away, for as long as work would be lost. */
export function holdUpdate(): () => void {
  // Each hold remembers its own end. Otherwise a second call would take away somebody else's hold.
  let held = true;
  state.set((now) => ({ ...now, vetoes: now.vetoes + 1 }));
  return () => {
    if (!held) return;
    held = false;
    state.set((now) => ({ ...now, vetoes: now.vetoes - 1 }));
  };
}

export function useHoldUpdate(on: boolean): void {
  useEffect(() => (on ? holdUpdate() : undefined), [on]);
}

export const restVetoed = () => state.get().vetoes > 0;

/** An empty kitchen display doesn't count: the next order may come at any moment. */
export const restHeldNow = () =>
  !restVetoed() && state.get().points.some(({ kind }) => kind !== 'kitchenEmpty');

/**
 * One point must pass both limits: idleSell since 1000 is ready at 121,000 with a quiet of
 * 120,000, but not with 60,000.
 */
export const restReady = (now = Date.now(), quiet = Number.POSITIVE_INFINITY) =>
  !restVetoed() &&
  state
    .get()
    .points.some(
      ({ kind, since }) => now - since >= REST_MIN_HOLD_MS[kind] && quiet >= REST_MIN_QUIET_MS[kind],
    );
