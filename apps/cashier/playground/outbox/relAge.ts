const MINUTE = 60_000;
const HOUR = 60 * MINUTE;

/** Empty for a time that can't be read or is yet to come. */
export function relAge(at: string, now = Date.now()): string {
  const age = now - Date.parse(at);
  if (!(age >= 0)) return '';
  if (age < MINUTE) return 'baru saja';
  if (age < HOUR) return `${Math.floor(age / MINUTE)} mnt lalu`;
  if (age < 48 * HOUR) return `${Math.floor(age / HOUR)} jam lalu`;
  return `${Math.floor(age / (24 * HOUR))} hari lalu`;
}
