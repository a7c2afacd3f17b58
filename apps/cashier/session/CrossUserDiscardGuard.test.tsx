/*
 * Plays both answers through the mounted guard: cancelling rejects the sign-in, agreeing lets it
 * go on.
 */
import { fireEvent, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { setActiveTenant } from '../api/storage/activeTenant';
import { LAST_MERCHANT_USER_KEY } from '../api/storage/keys';
import { secureStore } from '../platform/storage/secureStore';
import { renderInTill } from '../testing/renderInTill';
import { CrossUserDiscardGuard } from './CrossUserDiscardGuard';
import { guardCrossUserDiscard } from './crossUserDiscard';
import { slots } from './slots';

test('asks whoever signs in next about the bookings of the former account', async () => {
  // The stored user differs from the one signing in below, which is what calls for the question.
  await secureStore.set(LAST_MERCHANT_USER_KEY, 'ana');
  setActiveTenant('kedai');
  slots.pendingBookingCount = () => 2;
  renderInTill(<CrossUserDiscardGuard />);

  // Held without awaiting, since it settles only after the click on the next line.
  const cancelled = guardCrossUserDiscard({ token: 'his', user: { userID: 'budi' } });
  fireEvent.click(await screen.findByRole('button', { name: 'Batal, jangan hapus' }));
  await expect(cancelled).rejects.toThrow('session_switch_cancelled');

  // The refusal changed nothing, so the same sign-in has to ask again.
  const agreed = guardCrossUserDiscard({ token: 'his', user: { userID: 'budi' } });
  await screen.findByText(/^2 booking/);
  fireEvent.click(screen.getByRole('button', { name: 'Hapus dan masuk' }));
  await agreed;
});
