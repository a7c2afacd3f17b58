/** UTC+7, where most of Indonesia's outlets are. */
export const DEFAULT_OUTLET_OFFSET_MIN = 420;

const ZONE_OFFSETS = new Map([
  ['Asia/Jakarta', 420],
  ['Asia/Pontianak', 420],
  ['Asia/Makassar', 480],
  ['Asia/Ujung_Pandang', 480],
  ['Asia/Jayapura', 540],
]);

/** An outlet's minutes ahead of UTC. Indonesian zones have no summer time, so the name is enough. */
export function outletOffsetMin(zone?: string | null): number {
  return ZONE_OFFSETS.get(zone?.trim() ?? '') ?? DEFAULT_OUTLET_OFFSET_MIN;
}

/** How far the clocks on an outlet's walls are ahead of UTC, in minutes. */
export function utcOffsetOf(
  outlet?: { utc_offset_min?: number | null | undefined; timezone?: string | null | undefined } | null,
): number {
  const offset = outlet?.utc_offset_min;
  return Number.isFinite(offset) ? Number(offset) : outletOffsetMin(outlet?.timezone);
}
