/*
 * Draws the list for business day 2026-12-24 with three people whose work is dated the 23rd, so
 * the session's own date can't put anybody in the right group. The groups are then read by
 * position: here, left, absent.
 */
import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import type { HoursReport, WorkSession } from '@meradin/wire/hr/hours';
import { screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { renderInTill } from '../../testing/renderInTill';
import { TodayList } from './TodayList';

const work = (date: string, more: Partial<WorkSession>): WorkSession => ({
  date,
  outlet_id: 'tebet',
  in: null,
  out: null,
  in_punch_id: null,
  out_punch_id: null,
  worked_minutes: 0,
  break_minutes: 0,
  half_breaks: [],
  flags: [],
  open_flags: [],
  corrected_by: null,
  reason: null,
  ...more,
});
/**
 * The name doubles as the id, which the list uses as its row key, so names within a test must
 * differ.
 */
const person = (name: string, ...sessions: WorkSession[]): HoursReport['employees'][number] => ({
  id: name,
  name,
  sessions,
  punches: [],
});

test('whoever came before midnight is still here or has left today, and whoever forgot to clock out isn’t', async () => {
  // At UTC+7 Joko and Sari came at 22.00 on the 23rd. Sari left at 06.00 on the 24th, which makes
  // her end today's; Wulan's open work is kept out by its flag.
  const people = [
    person('Joko', work('2026-12-23', { in: '2026-12-23T15:00:00Z' })),
    person('Sari', work('2026-12-23', { in: '2026-12-23T15:00:00Z', out: '2026-12-23T23:00:00Z' })),
    person('Wulan', work('2026-12-23', { in: '2026-12-23T01:00:00Z', flags: ['forgot_out'] })),
  ];
  const clock = outletClock();
  renderInTill(
    <TodayList
      people={people}
      today="2026-12-24"
      dayOf={(at) => businessToday(Date.parse(at), clock)}
      offsetMin={420}
      onOpen={vi.fn()}
    />,
  );
  // The heading's parent is the whole group, so its text holds the names of the rows as well.
  const groups = (await screen.findAllByRole('heading')).map(
    ({ parentElement }) => parentElement?.textContent,
  );
  expect(groups[0]).toMatch(/Joko/);
  expect(groups[1]).toMatch(/Sari/);
  expect(groups[2]).toMatch(/Wulan/);
});
