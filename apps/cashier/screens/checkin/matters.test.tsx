/*
 * Runs the list of matters against a real till server: a matter is written into the shop's
 * database, shown, and gone once somebody presses that it has been seen.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { aCustomer } from '../../../server/src/membership/gym.fixture';
import { noteMemberMatter } from '../../../server/src/membership/memberAttention';
import { outlets } from '../../../server/src/outlet/outlets';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { Matters } from './Matters';

const server = await startTillServer();

test('what no till could decide waits at the counter until somebody has seen it', async () => {
  const { shop, person } = await openShop(server);
  // The list asks for member matters when the outlet has the service, so the module has to be on
  // before rendering.
  const outlet = shop.db.update(outlets, shop.outlet.id, { modules: ['member_bulanan'] });
  const customer_id = aCustomer(shop.db, 'Rina Sari');
  const about = { outlet_id: outlet.id, customer_id, membership_id: null, reviewed_at: null };
  // Noted before the first render, so the load on mount finds it and no stream signal is needed.
  noteMemberMatter(shop.db, {
    kind: 'checkin_duplicate',
    ref_id: customer_id,
    at: new Date().toISOString(),
    ...about,
  });
  await signInWith(person, '1234');
  renderInTill(<Matters outlet={outlet} />);
  expect(await screen.findByText('Masuk dua kali')).toBeTruthy();
  expect(screen.getByText('Rina Sari')).toBeTruthy();
  fireEvent.click(screen.getByText('Sudah dilihat'));
  // The row goes with the reload after the server's answer, hence the wait.
  await waitFor(() => expect(screen.queryByText('Masuk dua kali')).toBeNull());
});
