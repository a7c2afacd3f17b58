/*
 * Runs the switch sheet against a test server whose workplaces request first fails and then works.
 */
import { fireEvent, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { outlets } from '../../../server/src/outlet/outlets';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { openShop } from '../shop.fixture';
import { SwitchWorkplaceSheet } from './SwitchWorkplaceSheet';

const server = await startTillServer();

test('where the outlets can’t be read, the till says why and asks again, and not that there is no other', async () => {
  const { shop } = await openShop(server);
  // Drops the id, so that the second outlet is a copy in everything but its identity and name.
  const { id: _, ...like } = shop.outlet;
  shop.db.insert(outlets, { ...like, name: 'Cabang Dua' });
  // `fail` returns the function that ends the failure; calling it later lets the retry succeed.
  const mend = server.fail('/v1/me/workplaces', { status: 503 });
  renderInTill(<SwitchWorkplaceSheet open onClose={() => {}} />);
  await screen.findByText('Server sedang bermasalah. Coba lagi sebentar lagi.');
  // A failed request must not look like an empty list.
  expect(screen.queryByText('Tidak ada outlet lain untuk akun ini.')).toBeNull();
  mend();
  fireEvent.click(screen.getByRole('button', { name: 'Coba lagi' }));
  await screen.findByText('Cabang Dua');
});
