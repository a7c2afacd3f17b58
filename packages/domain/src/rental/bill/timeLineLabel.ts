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

const WORDS = {
  'en-US': { rent: 'Rental', hours: 'h', minutes: 'min', paid: 'prepaid' },
  'zh-CN': { rent: '租用', hours: '小时', minutes: '分钟', paid: '预付' },
};

/** The same label for guests who read their bill in another language; what the business named stays as it is. */
export function rentalLabelNames(label: string): Record<string, string> {
  const [, name = label, paid] = /^(.*?)(?: \((.+) prabayar\))?$/.exec(label) ?? [];
  const others = Object.entries(WORDS).map(([locale, words]) => {
    const time = paid?.replace('jam', words.hours).replace('menit', words.minutes);
    return [locale, name.replace(/^Sewa /, `${words.rent} `) + (time ? ` (${time} ${words.paid})` : '')];
  });
  return { 'id-ID': label, ...Object.fromEntries(others) };
}

function duration(minutes: number): string {
  const [hours, rest] = [Math.floor(minutes / 60), minutes % 60];
  return [hours > 0 && `${hours} jam`, rest > 0 && `${rest} menit`].filter(Boolean).join(' ');
}
