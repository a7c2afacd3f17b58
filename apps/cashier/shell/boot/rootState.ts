import { createStore, useStore } from '../../platform/createStore';
import type { BootPhase } from './bootPhase';

export interface RootState {
  /** Null until the start has decided. */
  phase: BootPhase | null;
  onboardingPending: boolean;
  opensSignup: boolean;
}

const state = createStore<RootState>({ phase: null, onboardingPending: false, opensSignup: false }, 'device');

export const setRootState = (change: Partial<RootState>) => state.set((now) => ({ ...now, ...change }));
export const useRootState = () => useStore(state);

/** After a sign-in, a sign-out, or when a kitchen display is paired or let go. */
export const enterPhase = (phase: BootPhase) => setRootState({ phase, opensSignup: false });

export const currentPhase = () => state.get().phase;
