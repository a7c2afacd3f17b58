/*
 * Checks with fixed times whether somebody still has a class to hold, and which day the timetable
 * shows when a class runs late.
 */
import { expect, test } from 'vitest';
import { dayShown, teachesAClass } from './classState';

const now = Date.parse('2027-01-06T01:00:00Z');
/**
 * By default a class that ends half an hour after now; each case changes just the field it is
 * about.
 */
const held = (more: object = {}) => ({
  status: 'scheduled' as const,
  instructor_user_id: 'dian',
  ends_at: '2027-01-06T01:30:00Z',
  ...more,
});

test.each([
  ['one that runs', [held()], 'dian', true],
  ['one that ended a minute ago', [held({ ends_at: '2027-01-06T00:59:00Z' })], 'dian', false],
  ['one that was called off', [held({ status: 'cancelled' })], 'dian', false],
  ['somebody else’s', [held()], 'maya', false],
  ['one without an instructor, for a person without an id', [held({ instructor_user_id: '' })], '', false],
])('teaches today: %s', (_, sessions, userId, isShown) => {
  expect(teachesAClass(sessions, userId, now)).toBe(isShown);
});

test.each([
  ['just after midnight', '2027-01-06T17:05:00Z', '2027-01-06'],
  ['the next morning', '2027-01-07T01:00:00Z', '2027-01-07'],
])('names of a late class are still ticked %s', (_, at, day) => {
  // Ends at 16:30, and two hours of grace last until 18:30. So 17:05 keeps the 6th, while 01:00
  // the next day gives today, the 7th.
  const opened = { id: 'yoga', date: '2027-01-06', ends_at: '2027-01-06T16:30:00Z' };
  expect(dayShown({ picked: null, opened, today: '2027-01-07' }, Date.parse(at))).toBe(day);
});
