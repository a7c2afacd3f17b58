/*
 * Draws the settings panel against a test server that sends no WhatsApp, and checks beside which
 * settings the note about it stands.
 */
import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { tenants } from '../../../server/src/core/identity';
import { refreshOutletsCache } from '../../api/outlet/outlets';
import { fetchMeAccess } from '../../api/session/me';
import { openShop } from '../../session/shop.fixture';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { MembersPanel } from './MembersPanel';

const server = await startTillServer({ connections: {} });

test('without WhatsApp, what is said not to go are messages, and not the day on which a fee is due', async () => {
  const { shop } = await openShop(server);
  // The shop is changed before the caches are filled, so that they fetch the new value.
  shop.db.update(tenants, shop.tenantId, { is_sample: false });
  await Promise.all([refreshOutletsCache(), fetchMeAccess()]);
  renderInTill(<MembersPanel />);
  await screen.findByText('Ingatkan sendiri kalau telat');
  // What each of them is about stands before it.
  const unsent = screen.getAllByText(/^Server ini tidak mengirim WhatsApp/);
  // The two expected rows are the places that MembersPanel marks with byWhatsApp: the whole
  // messages card, and the overdue rule among the courses.
  const rows = unsent.map((note) => note.previousElementSibling?.textContent);
  expect(rows).toEqual(['Pesan ke member', 'Ingatkan sendiri kalau telat']);
});
