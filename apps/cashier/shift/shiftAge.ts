const MINUTE_MS = 60_000;
const HOUR_MS = 60 * MINUTE_MS;

/** "Senin, 5 Jan": the day that a shift belongs to. */
export function formatBusinessDate(
  shift: { opened_at: string; opened_business_date?: string },
  locale: string,
): string {
  const text = shift.opened_business_date || shift.opened_at;
  const date = new Date(text);
  if (Number.isNaN(date.getTime())) return text;
  try {
    // A plain date is midnight in UTC; elsewhere it would move to the day before.
    const options = { weekday: 'long', day: 'numeric', month: 'short', timeZone: 'UTC' } as const;
    return date.toLocaleDateString(locale, options);
  } catch {
    return text;
  }
}

export function staleRunningHours(openedAt: string, now: number): number | undefined {
  const opened = Date.parse(openedAt);
  return Number.isNaN(opened) ? undefined : Math.max(1, Math.round((now - opened) / HOUR_MS));
}

export function shiftElapsed(openedAt: string, now: number): { h: number; m: number } | null {
  const opened = Date.parse(openedAt);
  if (Number.isNaN(opened)) return null;
  const minutes = Math.max(0, Math.floor((now - opened) / MINUTE_MS));
  return { h: Math.floor(minutes / 60), m: minutes % 60 };
}
