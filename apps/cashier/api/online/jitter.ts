/** Delays that differ from till to till, so that a server that comes back isn't asked by all of them at once. */

/** Between half of the delay and all of it. */
export const jitterDown = (ms: number, random = Math.random): number =>
  ms <= 0 ? 0 : Math.round(ms / 2 + (random() * ms) / 2);

/** Between the delay and one and a half times it, but never above the cap. */
export const jitterUp = (ms: number, cap: number, random = Math.random): number =>
  ms <= 0 ? 0 : Math.min(cap, Math.round(ms + (random() * ms) / 2));
