/*
 * Takes one flagged use from the database through the report and its sheet to the mark that is
 * stored, against a server started for the test. The steps find their buttons by the Indonesian
 * words on the screen, so a change of those texts breaks them.
 */
import { fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { paketFlags } from '../../../server/src/packs/rows';
import { SessionContext } from '../../session/SessionContext';
import { anAccount, openShop } from '../../session/shop.fixture';
import { enterAsOwner } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { PaketPane } from './PaketPane';

const server = await startTillServer();

test('an owner looks into a use against the rules, and it no longer waits', async () => {
  const { shop } = await openShop(server);
  // Dated a minute back, so that it is already past when the report is fetched. With order_id null
  // there is no bill to open.
  const { id } = shop.db.insert(paketFlags, {
    outlet_id: shop.outlet.id,
    flag: 'paket_max_per_visit',
    lot_id: null,
    order_id: null,
    at: new Date(Date.now() - 60_000).toISOString(),
  });
  renderInTill(
    <SessionContext value={{ session: enterAsOwner(anAccount(shop)), signOutForKitchen: vi.fn() }}>
      <PaketPane />
    </SessionContext>,
  );
  fireEvent.click(await screen.findByRole('button', { name: /Perlu dicek/ }));
  fireEvent.click(await screen.findByText('Terlalu banyak sekali datang'));
  // On narrow screens the row unfolds first.
  const look = screen.queryByText('Lihat');
  // queryByText gives null where nothing is found instead of throwing, so a wide layout goes
  // straight on to the button.
  if (look) fireEvent.click(look);
  fireEvent.click(await screen.findByText('Tandai sudah dicek'));
  expect(await screen.findByText('Sudah dicek')).toBeTruthy();
  // The words on the screen do not prove that anything was saved; the stored row does.
  expect(shop.db.get(paketFlags, id).reviewed_at).toBeTruthy();
});
