/*
 * Checks that DueCustomer names a late customer on today's schedule and not on that of another
 * day.
 */
import { aBooking, aDay, DATE, ms } from '@meradin/domain/booking/day/day.fixture';
import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import type { ShownDay } from '../../api/booking/bookingOverlay';
import { renderInTill } from '../../testing/renderInTill';
import { DueCustomer } from './ListPaper';

test('whoever is late today doesn’t stand above the customers of tomorrow', async () => {
  const day = aDay([aBooking('Indah', [{ from: '12:00', to: '13:00' }])]) as unknown as ShownDay;
  // Half an hour after the booking's beginning, so Indah is late.
  const facts = { day, date: DATE, today: DATE, now: ms('12:30') };
  const { rerender } = renderInTill(<DueCustomer facts={facts} />);
  expect(screen.getByText(/^Indah/)).toBeTruthy();
  // The bookings and the time stay the same, so her name can vanish only because the date is no
  // longer today.
  rerender(<DueCustomer facts={{ ...facts, date: '2026-10-29' }} />);
  expect(screen.queryByText(/^Indah/)).toBeNull();
});
