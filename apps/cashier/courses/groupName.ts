/*
 * Turns a group's weekdays and starting minute into one short label.
 */
import type { CourseGroup } from '@meradin/wire/courses/courses';
import { weekdayNames } from '../classes/plan/weekdayNames';
import { clockOfMinute } from '../kit/format/clock';

/** When the lessons are: "Jum 10.30". */
export function groupName({ weekdays, start_min }: CourseGroup, locale: string): string {
  // Weekdays count from 1, so weekday 5 takes the name at index 4.
  const days = weekdayNames(locale);
  return `${weekdays.map((day) => days[day - 1]).join(', ')} ${clockOfMinute(start_min, locale)}`;
}
