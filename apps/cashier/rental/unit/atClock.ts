const DAY = 86_400;

/** The second that "1230" means: the possible one nearest to what stands there, since play goes on past midnight. */
export function atClock(
  digits: string,
  about: { at: number; range: readonly [number, number]; utcOffsetMin: number },
): number | null {
  const [hours, minutes] = [Number(digits.slice(0, 2)), Number(digits.slice(2))];
  if (!/^\d{4}$/.test(digits) || hours > 23 || minutes > 59) return null;
  const { at, range, utcOffsetMin } = about;
  const offset = utcOffsetMin * 60;
  const midnight = Math.floor((at + offset) / DAY) * DAY - offset;
  const [earliest, latest] = range;
  const times = [-1, 0, 1]
    .map((day) => midnight + day * DAY + hours * 3_600 + minutes * 60)
    .filter((time) => time >= earliest && time <= latest);
  return times.sort((a, b) => Math.abs(a - at) - Math.abs(b - at))[0] ?? null;
}
