import { outletOffsetMin } from '@meradin/domain';
import type { Outlet } from '@meradin/wire/outlets';

/** The day that an outlet counts a moment to: it may close long after midnight. */
export function businessDate(outlet: Outlet, at: string): string {
  const [hours = 0, minutes = 0] = (outlet.day_end_cutoff_time ?? '').split(':').map(Number);
  const offset = outlet.utc_offset_min ?? outletOffsetMin(outlet.timezone);
  const shift = offset - (hours * 60 + minutes || 0);
  return new Date(Date.parse(at) + shift * 60_000).toISOString().slice(0, 10);
}
