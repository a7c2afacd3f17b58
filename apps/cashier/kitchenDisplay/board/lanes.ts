/** Cards by their keys, from top to bottom. */
export type Lanes = readonly (readonly string[])[];

export const LANE_GAP = 12;
const HANDS_OFF_MS = 5000;

export type HeightOf = (key: string) => number;

const bottomOf = (lane: readonly string[], heightOf: HeightOf) =>
  lane.reduce((sum, key) => sum + heightOf(key) + LANE_GAP, 0);

function place(lanes: string[][], keys: readonly string[], heightOf: HeightOf): string[][] {
  const bottoms = lanes.map((lane) => bottomOf(lane, heightOf));
  for (const key of keys) {
    const at = bottoms.indexOf(Math.min(...bottoms));
    lanes[at]!.push(key);
    bottoms[at]! += heightOf(key) + LANE_GAP;
  }
  return lanes;
}

/** The oldest first, each below the lane that ends highest. */
export const dealLanes = (keys: readonly string[], count: number, heightOf: HeightOf): Lanes =>
  place(
    Array.from({ length: count }, () => []),
    keys,
    heightOf,
  );

/**
 * Cards keep their lane, so that none jumps under a finger. Only when one lane is empty while another runs below the
 * screen are they dealt again, and not while somebody is at work there. The same lanes when nothing changes.
 */
export function keepLanes(
  lanes: Lanes,
  keys: readonly string[],
  about: { heightOf: HeightOf; viewHeight: number; sinceTouchMs: number },
): Lanes {
  const wanted = new Set(keys);
  const placed = new Set(lanes.flat());
  const isSame = placed.size === wanted.size && keys.every((key) => placed.has(key));
  const kept = isSame
    ? lanes
    : place(
        lanes.map((lane) => lane.filter((key) => wanted.has(key))),
        keys.filter((key) => !placed.has(key)),
        about.heightOf,
      );
  const isUneven =
    kept.some((lane) => lane.length === 0) &&
    kept.some((lane) => lane.length > 1 && bottomOf(lane, about.heightOf) > about.viewHeight);
  return isUneven && about.sinceTouchMs >= HANDS_OFF_MS ? dealLanes(keys, kept.length, about.heightOf) : kept;
}

/** Where each card begins, from the top of the board. */
export function cardTops(lanes: Lanes, heightOf: HeightOf): Map<string, number> {
  const tops = new Map<string, number>();
  for (const lane of lanes) {
    let top = 0;
    for (const key of lane) {
      tops.set(key, top);
      top += heightOf(key) + LANE_GAP;
    }
  }
  return tops;
}
