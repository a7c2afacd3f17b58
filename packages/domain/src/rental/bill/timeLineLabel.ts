/** How played time is called on a bill: by its package, else by unit and class, as in "Sewa M3 · VIP". */
export function rentalTimeLabel(unit: { code: string; kelas: string }, packageName = ''): string {
  if (packageName) return packageName;
  const code = /^sewa /i.test(unit.code) ? unit.code : `Sewa ${unit.code}`;
  return unit.kelas ? `${code} · ${unit.kelas}` : code;
}
