/** A code that was not seen for so long has left the camera's view. */
export const GONE_MS = 700;

/** Whether this read is a code newly held before the camera. */
export type Sightings = (code: string, now: number, paused: boolean) => boolean;

/**
 * The camera reads a code many times a second: each counts once until it has left the view. `heldCode` was already
 * handled when the camera opened; with `releaseHeld` it counts when it only comes into view after a while.
 */
export function makeSightings(heldCode: string | null = null, { releaseHeld = false } = {}): Sightings {
  const lastSeen = new Map<string, number>();
  let held = heldCode;
  let firstSighting: number | null = null;

  return (code, now, paused) => {
    firstSighting ??= now;
    if (code === held) {
      held = null;
      if (!releaseHeld || now - firstSighting < GONE_MS) {
        lastSeen.set(code, now);
        return false;
      }
    }
    for (const [seen, at] of lastSeen) if (now - at >= GONE_MS) lastSeen.delete(seen);
    const inView = lastSeen.has(code);
    // A code shown during a pause counts when the pause ends.
    if (inView || !paused) lastSeen.set(code, now);
    return !inView && !paused;
  };
}
