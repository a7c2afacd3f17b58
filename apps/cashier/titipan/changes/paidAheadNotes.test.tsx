/*
 * Runs the estimate sheet against a till server, to see whether adding work that the customer has
 * paid for ahead brings up a note. A package is sold to a customer, its remaining sessions are set
 * by hand, and the sheet is opened for goods of that same customer. The note has to show once with
 * a session left and not at all with none.
 */
import { fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { aCustomer } from '../../../server/src/membership/gym.fixture';
import { aPackage } from '../../../server/src/packs/packages.fixture';
import { changeLot, paketLots } from '../../../server/src/packs/rows';
import { aSale, openTill } from '../../../server/src/testing/bills';
import { refreshOutletsCache } from '../../api/outlet/outlets';
import { refreshPackages } from '../../api/packs/packages';
import { refreshCatalogCache } from '../../catalog/catalogStore';
import { SessionContext } from '../../session/SessionContext';
import { anAccount, openShop } from '../../session/shop.fixture';
import { enterAsOwner } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { aDropOff } from '../board/goods.fixture';
import { EstimateSheet } from './EstimateSheet';

const server = await startTillServer();
/**
 * Returns keys for texts, so the Indonesian sentence looked for below can't come from these words.
 */
const words = { t: (key: string) => key, locale: 'id-ID', time: { now: 0, offsetMin: 0, reminderDays: 0 } };

test.each([
  ['a session is left', 10, 1],
  ['none is left', 0, 0],
])('whoever adds what was paid ahead is told where to use it: %s', async (_, sessions_left, times) => {
  const { shop } = await openShop(server, { vertical: 'service', modules: ['paket_sesi', 'titipan'] });
  const till = await openTill(shop);
  const customer_id = aCustomer(shop.db);
  const lines = [aPackage(shop.db).thePackage()];
  await till.post('/v1/sales', aSale(shop.outlet.id, { vertical: 'service', customer_id, lines }));
  // The one sale above leaves one lot, which the cast relies on.
  const [{ id, contents }] = shop.db.list(paketLots) as [ReturnType<typeof changeLot>];
  // Written straight to the database, which spares the test from using up ten sessions.
  changeLot(shop.db, id, { contents: contents.map((content) => ({ ...content, sessions_left })) });
  // The caches are filled before the sheet is drawn, and after the lot has its final count.
  await Promise.all([refreshOutletsCache(), refreshCatalogCache(), refreshPackages(shop.outlet.id)]);
  renderInTill(
    <SessionContext value={{ session: enterAsOwner(anAccount(shop)), signOutForKitchen: vi.fn() }}>
      <EstimateSheet goods={aDropOff({ customer_id })} words={words} onClose={vi.fn()} />
    </SessionContext>,
  );
  fireEvent.click(await screen.findByTestId('estimate-add'));
  fireEvent.click(await screen.findByText('PT'));
  // Waits until the work is on the list. Without this, the case that expects no note could pass
  // before anything was added.
  await screen.findByRole('button', { name: 'Hapus PT' });
  // queryAllByText gives an empty list where getAllByText would throw, which the case of 0 needs.
  expect(screen.queryAllByText(/^PT sudah dibayar di muka\./)).toHaveLength(times);
});
