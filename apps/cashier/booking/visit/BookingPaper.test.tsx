import { aBooking, aDay, DATE, ms } from '@meradin/domain/booking/day/day.fixture';
import { fireEvent, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import type { ShownBooking, ShownDay } from '../../api/booking/bookingOverlay';
import { renderInTill } from '../../testing/renderInTill';
import { openPaper, useSchedule } from '../schedule/scheduleStore';
import { BookingPaper } from './BookingPaper';

const booking = aBooking('Surya', [{ from: '12:00', to: '13:00' }]) as unknown as ShownBooking;
const day = aDay([booking]) as unknown as ShownDay;

function Paper() {
  const { paper } = useSchedule();
  const isPaying = paper.kind === 'booking' && paper.isPaying;
  return <BookingPaper booking={booking} day={day} today={DATE} now={ms('10:00')} isPaying={isPaying} />;
}

test('whoever comes back to a visit isn’t asked for its deposit again', async () => {
  openPaper({ kind: 'booking', id: booking.id, isPaying: true });
  const { unmount } = renderInTill(<Paper />);
  await screen.findByRole('dialog', { name: 'Terima DP' });
  fireEvent.click(screen.getAllByRole('button', { name: 'Tutup' }).at(-1)!);
  unmount();
  renderInTill(<Paper />);
  await screen.findByText('Surya');
  expect(screen.queryByRole('dialog', { name: 'Terima DP' })).toBeNull();
});
