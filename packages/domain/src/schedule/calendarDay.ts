const MS_PER_DAY = 86_400_000;

/** The ISO date of a day counted from 1970-01-01. */
export function isoOfDay(day: number): string {
  return new Date(day * MS_PER_DAY).toISOString().slice(0, 10);
}

/** The day number of an ISO date, or null for any other text and for days that don't exist. */
export function dayOfISO(text: unknown): number | null {
  if (typeof text !== 'string' || !/^\d{4}-\d{2}-\d{2}$/.test(text)) return null;
  const day = Date.parse(text) / MS_PER_DAY;
  // Some engines roll 30 February over into March.
  return Number.isNaN(day) || isoOfDay(day) !== text ? null : day;
}
