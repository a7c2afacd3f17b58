import { clockHm } from '../../kit/format/clock';

/** Writes times by the clock of an outlet, which may be another than that of this till. */
export const wallClock = (offsetMin: number, locale: string) => (at: string | null) => {
  if (!at) return '?';
  const wall = new Date(Date.parse(at) + offsetMin * 60_000);
  return clockHm(wall.getUTCHours(), wall.getUTCMinutes(), locale);
};
