import { act, fireEvent, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { anOrder, aSale, openTill } from '../../server/src/testing/bills';
import { useActiveTabs } from '../api/bills/tabs';
import { getCachedActiveTabs } from '../api/bills/tabsCache';
import { rememberServerId } from '../api/outbox/ids/serverIds';
import { saveCachedOutlets } from '../api/outlet/outlets';
import { onOrderStreamSignal } from '../api/stream/streamSignals';
import { Press } from '../kit/Press';
import { Text } from '../kit/text/Text';
import { SessionContext } from '../session/SessionContext';
import { openShop } from '../session/shop.fixture';
import { signInWith } from '../session/signInWith';
import { getStaffSession, lockStaff } from '../session/staffSession';
import { getView, openView, useCurrentView } from '../shell/currentView';
import { renderInTill } from '../testing/renderInTill';
import { startTillServer } from '../testing/startTillServer';
import { ActiveOrdersView } from './ActiveOrdersView';
import { useNewOrderCount } from './newOrders';
import { ORDERS_VIEW, useOrderNews } from './useOrderNews';

const server = await startTillServer();
afterEach(lockStaff);

function Till({ outletId }: { outletId: string }) {
  useOrderNews();
  useActiveTabs(outletId);
  const count = useNewOrderCount(outletId);
  return (
    <>
      <Press onPress={() => openView(ORDERS_VIEW)}>
        <Text>Baru: {count}</Text>
      </Press>
      {useCurrentView() === ORDERS_VIEW && <ActiveOrdersView />}
    </>
  );
}

test('bills that other tills open are counted until somebody looks, but not this till’s own or what is paid at once', async () => {
  const { shop, person } = await openShop(server);
  const other = await openTill(shop);
  await saveCachedOutlets([shop.outlet]);
  await signInWith(person, '1234');
  const connected = new Promise<void>((resolve) => {
    const end = onOrderStreamSignal((_, { kind }) => {
      if (kind !== 'connected') return;
      end();
      resolve();
    });
  });
  const session = { session: getStaffSession()!, signOutForKitchen: async () => {} };
  renderInTill(
    <SessionContext value={session}>
      <Till outletId={shop.outlet.id} />
    </SessionContext>,
  );
  await connected;
  expect(getView()).toBe('kasir');
  await other.post('/v1/sales', aSale(shop.outlet.id));
  for (const _ of 'ab') await other.post('/v1/orders', anOrder(shop.outlet.id));
  fireEvent.click(await screen.findByText('Baru: 2'));
  await screen.findByText('Baru: 0');
  act(() => openView('kasir'));
  const [own, last] = [await other.post('/v1/orders', anOrder(shop.outlet.id)), anOrder(shop.outlet.id)];
  rememberServerId('tab-local-own', own.body.order_id);
  const { order_id: id } = (await other.post('/v1/orders', last)).body;
  const isListed = () => getCachedActiveTabs(shop.outlet.id)?.some((tab) => tab.id === id);
  await vi.waitFor(() => expect(isListed()).toBe(true));
  await screen.findByText('Baru: 1');
});
