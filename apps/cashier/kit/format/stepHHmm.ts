const DAY = 24 * 60;

/** "08:00" a while later, or earlier; whatever isn't a time counts as midnight. */
export function stepHHmm(time: string, minutes: number): string {
  const [, hour, minute] = /^(\d{1,2}):(\d{2})/.exec(time) ?? [];
  const isTime = Number(hour) < 24 && Number(minute) < 60;
  const at = ((isTime ? Number(hour) * 60 + Number(minute) : 0) + minutes + DAY) % DAY;
  const two = (part: number) => String(part).padStart(2, '0');
  return `${two(Math.floor(at / 60))}:${two(at % 60)}`;
}

const HALF_HOUR = 30;

/** The next full half hour, or the last one: whoever has 23:59 wants to choose midnight, too. */
export function halfHourAfter(time: string, direction: 1 | -1): string {
  const past = Number(time.slice(3, 5)) % HALF_HOUR;
  return stepHHmm(time, direction === 1 ? HALF_HOUR - past : -(past || HALF_HOUR));
}
