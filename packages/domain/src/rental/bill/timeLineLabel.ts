/**
 * How played time is called on a bill: by its package, else by unit and class, as in "Sewa M3 · VIP". Members see there
 * what their prepaid hours have paid for.
 */
export function rentalTimeLabel(
  unit: { code: string; kelas: string },
  { packageName = '', prepaidMinutes = 0 } = {},
): string {
  const code = /^sewa /i.test(unit.code) ? unit.code : `Sewa ${unit.code}`;
  const name = packageName || (unit.kelas ? `${code} · ${unit.kelas}` : code);
  return prepaidMinutes > 0 ? `${name} (${duration(prepaidMinutes)} prabayar)` : name;
}

function duration(minutes: number): string {
  const [hours, rest] = [Math.floor(minutes / 60), minutes % 60];
  return [hours > 0 && `${hours} jam`, rest > 0 && `${rest} menit`].filter(Boolean).join(' ');
}
