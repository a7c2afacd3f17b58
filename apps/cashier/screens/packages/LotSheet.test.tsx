import { fireEvent, screen, waitFor } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { expect, test, vi } from 'vitest';
import { refunds } from '../../../server/src/bills/rows';
import { aCustomer } from '../../../server/src/membership/gym.fixture';
import { aPackage } from '../../../server/src/packs/packages.fixture';
import { aSale, openTill } from '../../../server/src/testing/bills';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { refreshPackages } from '../../api/packs/packages';
import { SessionContext } from '../../session/SessionContext';
import { anAccount, openShop } from '../../session/shop.fixture';
import { enterAsOwner } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { PackagesCard } from './PackagesCard';

const server = await startTillServer();
const press = async (name: string | RegExp) => fireEvent.click(await screen.findByRole('button', { name }));

test('a package is given back once, also when the answer is lost and the list says that it is gone', async () => {
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
  const { shop } = await openShop(server, { vertical: 'service', modules: ['paket_sesi'] });
  await saveCachedOutlets([shop.outlet]);
  const till = await openTill(shop);
  const customer_id = aCustomer(shop.db);
  const lines = [aPackage(shop.db).thePackage()];
  await till.post('/v1/sales', aSale(shop.outlet.id, { vertical: 'service', customer_id, lines }));
  await refreshPackages(shop.outlet.id);
  const member = { id: customer_id, name: 'Rina Sari' } as Parameters<typeof PackagesCard>[0]['member'];
  renderInTill(
    <SessionContext value={{ session: enterAsOwner(anAccount(shop)), signOutForKitchen: vi.fn() }}>
      <PackagesCard member={member} outletId={shop.outlet.id} onChanged={() => {}} />
    </SessionContext>,
  );
  await press('Perpanjang, pindahkan, atau uangkan');
  fireEvent.click(await screen.findByText('Uangkan'));
  server.fail(/\/refund$/, { dropAnswer: true }, { times: 1 });
  await press('Uangkan Rp 900.000');
  await screen.findByRole('alert');
  await refreshPackages(shop.outlet.id);
  await press('Uangkan Rp 900.000');
  await screen.findByText('Rp 900.000 dikembalikan.');
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(shop.db.list(refunds).map(({ amount }) => amount)).toEqual([900_000]);
});
