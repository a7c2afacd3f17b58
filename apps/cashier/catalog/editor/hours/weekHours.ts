/** Monday first, each day in two-hour blocks from 07:00 to 23:00. */
export type WeekHours = readonly (readonly boolean[])[];

export const BLOCKS = [7, 9, 11, 13, 15, 17, 19, 21];

export const allHours: WeekHours = Array.from({ length: 7 }, () => BLOCKS.map(() => true));

export const hasHours = (week: WeekHours): boolean => week.some((day) => day.includes(true));

/** Turns some blocks over together: off when all of them are on, else on. */
export function turnOver(week: WeekHours, isWanted: (day: number, block: number) => boolean): WeekHours {
  const isOn = week.every((day, at) => day.every((on, block) => on || !isWanted(at, block)));
  return week.map((day, at) => day.map((on, block) => (isWanted(at, block) ? !isOn : on)));
}
