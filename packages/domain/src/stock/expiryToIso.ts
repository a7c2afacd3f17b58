/** "31/12/2026" as "2026-12-31". Empty for an empty text, null for a day that doesn't exist. */
export function expiryToIso(masked: string): string | null {
  const typed = masked.trim();
  if (typed === '') return '';
  const [, day, month, year] = /^(\d\d)\/(\d\d)\/(\d{4})$/.exec(typed) ?? [];
  const iso = `${year}-${month}-${day}`;
  const time = Date.parse(`${iso}T00:00:00Z`);
  return Number(year) >= 100 && time && new Date(time).toISOString().startsWith(iso) ? iso : null;
}
