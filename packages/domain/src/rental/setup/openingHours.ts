import type { RentalOutletHours } from '../config.ts';

const DAY_MIN = 1_440;
const clock = (minutes: number) => {
  const ofDay = minutes % DAY_MIN;
  return `${String(Math.floor(ofDay / 60)).padStart(2, '0')}:${String(ofDay % 60).padStart(2, '0')}`;
};

/** One opening and closing time for all days: the earliest and the latest. Null where a day never ends. */
export function openingHoursOf(
  hours: readonly RentalOutletHours[],
): { opens: string; closes: string } | null {
  const open = hours.filter(({ closed }) => !closed);
  if (open.length === 0 || open.some(({ open_min, close_min }) => open_min === close_min)) return null;
  const opens = Math.min(...open.map(({ open_min }) => open_min));
  const closes = Math.max(
    ...open.map(({ open_min, close_min }) => close_min + (close_min < open_min ? DAY_MIN : 0)),
  );
  return closes - opens >= DAY_MIN ? null : { opens: clock(opens), closes: clock(closes) };
}
