/*
 * Renders the booking settings against a test server without connections, once for a sample
 * business and once for one that isn't, and counts the notes that WhatsApp messages aren't sent:
 * none for the first, two for the second, which also shows no example of a reminder.
 */
import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { tenants } from '../../../server/src/core/identity';
import { refreshOutletsCache } from '../../api/outlet/outlets';
import { fetchMeAccess } from '../../api/session/me';
import { openShop } from '../../session/shop.fixture';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { BookingPanel } from './BookingPanel';

const server = await startTillServer({ connections: {} });

test.each([
  [true, 0],
  // Their messages, and the link in them.
  [false, 2],
])('reminders are promised as far as the server sends them: by a sample (%s)', async (is_sample, words) => {
  const { shop } = await openShop(server);
  shop.db.update(tenants, shop.tenantId, { is_sample });
  // The row is changed directly in the database, so outlets and access are fetched again before
  // the panel is drawn.
  await Promise.all([refreshOutletsCache(), fetchMeAccess()]);
  renderInTill(<BookingPanel />);
  await screen.findByText('Pesan WhatsApp');
  expect(screen.queryAllByText(/^Server ini tidak mengirim WhatsApp/)).toHaveLength(words);
  expect(screen.queryAllByText(/^Booking .*: dikirim/).length > 0).toBe(is_sample);
});
