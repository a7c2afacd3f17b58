const TAPS_REQUIRED = 7;
const TAP_WINDOW_MS = 2000;

export interface VersionTapState {
  count: number;
  /** In milliseconds. */
  last: number;
}

/** Seven quick taps on the version ask for the password of the playground. */
export function registerVersionTap(before: VersionTapState, now: number, enabled: boolean) {
  if (!enabled) return { state: before, fired: false };
  const count = now - before.last > TAP_WINDOW_MS ? 1 : before.count + 1;
  const fired = count >= TAPS_REQUIRED;
  return { state: { count: fired ? 0 : count, last: now }, fired };
}

/** Set as the program is built; without it nobody comes in. */
export const PLAYGROUND_PASSWORD: string | null = process.env.EXPO_PUBLIC_PLAYGROUND_PASSWORD || null;

export const passwordAccepts = (typed: string, expected: string | null): boolean =>
  expected !== null && typed === expected;
