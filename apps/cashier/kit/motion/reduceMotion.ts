import { useSyncExternalStore } from 'react';
import { AccessibilityInfo } from 'react-native';
import { startedStill } from '../../platform/animated';

/** How much an animation matters: decoration, one that follows the system, or one that carries meaning. */
export type MotionClass = 'none' | 'os' | 'essential';

/** Somewhere else than the system where people may ask for less motion. */
export interface ReducedAnimationSource {
  read: () => boolean;
  subscribe: (listener: () => void) => () => void;
}

const SYSTEM = 1;
const OUTLET = 2;

let systemAsks = startedStill();
/** Unknown until read. */
let outletAsks: boolean | undefined;
let source: ReducedAnimationSource | undefined;

const listeners = new Set<() => void>();
let endSystem = () => {};
let endSource = () => {};

function tellAll(): void {
  for (const listener of [...listeners]) listener();
}

function readSource(): boolean {
  try {
    return source?.read() === true;
  } catch {
    return false;
  }
}

/** 0 to 3, so that components draw anew only when an answer changes. */
function readFlags(): number {
  outletAsks ??= readSource();
  return (systemAsks ? SYSTEM : 0) + (outletAsks ? OUTLET : 0);
}

function watchSystem(): () => void {
  const take = (asks: unknown) => {
    systemAsks = asks === true;
    tellAll();
  };
  let watching = true;
  AccessibilityInfo.isReduceMotionEnabled().then(
    (asks) => watching && take(asks),
    () => undefined,
  );
  const events = AccessibilityInfo.addEventListener('reduceMotionChanged', take);
  return () => {
    watching = false;
    events?.remove();
  };
}

function forgetOutlet(): void {
  outletAsks = undefined;
  tellAll();
}

function watchSource(): () => void {
  try {
    return source?.subscribe(forgetOutlet) ?? (() => {});
  } catch {
    return () => {};
  }
}

function subscribe(listener: () => void): () => void {
  if (listeners.size === 0) {
    outletAsks = undefined;
    endSystem = watchSystem();
    endSource = watchSource();
  }
  listeners.add(listener);
  return () => {
    if (!listeners.delete(listener) || listeners.size > 0) return;
    endSystem();
    endSource();
    outletAsks = undefined;
  };
}

export function setKurangiAnimasiSource(next: ReducedAnimationSource): void {
  if (listeners.size > 0) endSource();
  source = next;
  if (listeners.size > 0) endSource = watchSource();
  forgetOutlet();
}

const useFlags = () => useSyncExternalStore(subscribe, readFlags);

/** The system's setting alone, for an animation that runs outside the kit. */
export const useReducedMotion = (): boolean => (useFlags() & SYSTEM) !== 0;

/** Android and the browser follow the same rule: either wish stills all but what carries meaning. */
export function stillsHere(motion: MotionClass, flags: number, platform = 'android'): boolean {
  if (motion === 'essential') return false;
  if (platform === 'android') return flags !== 0;
  return motion === 'os' && (flags & SYSTEM) !== 0;
}

/** True while motion of this class is to stand still. */
export const useReduceMotion = (motion: MotionClass = 'none'): boolean => stillsHere(motion, useFlags());

/** Menus and chip rows could move; they don't. */
export const menuMotion = (): boolean => false;
