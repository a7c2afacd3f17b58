/*
 * Runs the board against a started server, from the booking to the credit. A visit with a deposit
 * is booked and the till shows no credits; then the visit is called off with the deposit kept as
 * credit, and the amount has to appear without the test asking for a reload.
 */
import { randomUUID } from 'node:crypto';
import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { openSalon } from '../../../server/src/booking/salon.fixture';
import { cancelBookingOnline } from '../../api/booking/bookings';
import { pairSelfFromSession } from '../../api/device/pairing';
import { recordFetchOutcome } from '../../api/online/onlineStatus';
import { Text } from '../../kit/text/Text';
import { setSession } from '../../session/merchantSession';
import { anAccount } from '../../session/shop.fixture';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { useBookingBoard } from './useBookingBoard';

const server = await startTillServer();

/**
 * Shows 'reads' until the day is there, so that an empty list of credits can be told from one that
 * hasn't been read.
 */
function Credits({ outletId }: { outletId: string }) {
  const { day, credits } = useBookingBoard(outletId);
  return <Text>{day ? `put by: ${credits.map(({ amount }) => amount).join()}` : 'reads'}</Text>;
}

test('a deposit that this till has just put by can be used for the next visit at once', async () => {
  const { shop, bodyFor } = await openSalon(server);
  recordFetchOutcome(true);
  await setSession(anAccount(shop));
  await pairSelfFromSession(shop.outlet.id);
  const tomorrow = new Date(Date.now() + 86_400_000).toISOString().slice(0, 10);
  const visit = bodyFor(`${tomorrow} 20:00`, { payment: { method: 'cash', amount: 40_000 } });
  expect((await shop.owner.post('/v1/bookings', visit)).status).toBeLessThan(300);
  renderInTill(<Credits outletId={shop.outlet.id} />);
  // Waiting for the empty list first shows that the 40,000 came with the cancellation and wasn't
  // there before.
  await screen.findByText('put by:');
  await cancelBookingOnline(visit.id, { client_event_id: randomUUID(), choice: 'credit' });
  await screen.findByText('put by: 40000');
});
