/*
 * Runs a till against a test server while a second till opens bills in the same shop, and checks
 * what the first makes of the news: the sound, the message and the count of bills nobody has
 * looked at. One test refuses the order stream, so the till has to ask repeatedly; the other waits
 * until the stream is connected. `Till` mounts the hooks under test and opens the board on a
 * press.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { orders } from '../../server/src/bills/rows';
import { anOrder, aSale, openTill } from '../../server/src/testing/bills';
import { openTab, useActiveTabs } from '../api/bills/tabs';
import { getCachedActiveTabs } from '../api/bills/tabsCache';
import { rememberServerId } from '../api/outbox/ids/serverIds';
import { saveCachedOutlets } from '../api/outlet/outlets';
import { onOrderStreamSignal } from '../api/stream/streamSignals';
import { Press } from '../kit/Press';
import { Text } from '../kit/text/Text';
import { ToastHost } from '../kit/toast/ToastHost';
import { pageTimers, setTickSource } from '../platform/tickSource';
import { SessionContext } from '../session/SessionContext';
import { openShop } from '../session/shop.fixture';
import { signInWith } from '../session/signInWith';
import { getStaffSession, lockStaff } from '../session/staffSession';
import { getView, openView, useCurrentView } from '../shell/currentView';
import { playNewOrderSound } from '../shell/newOrderChime';
import { renderInTill } from '../testing/renderInTill';
import { startTillServer } from '../testing/startTillServer';
import { ActiveOrdersView } from './ActiveOrdersView';
import { useNewOrderCount } from './newOrders';
import { ORDERS_VIEW, useOrderNews } from './useOrderNews';

// Spied on, not replaced: the real code still runs, and its calls can be counted.
vi.mock('../shell/newOrderChime', { spy: true });
const server = await startTillServer();
// Each test signs in by itself, so the session must not last into the next one.
afterEach(lockStaff);

function Till({ outletId }: { outletId: string }) {
  useOrderNews();
  // The count looks for noted ids among the cached active bills, so the list of bills has to be in
  // use here as well.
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

test('without a stream, a till whose answers are slow rings for the orders of others, and not for its own', async () => {
  const { shop, person } = await openShop(server);
  const other = await openTill(shop);
  await saveCachedOutlets([shop.outlet]);
  await signInWith(person, '1234');
  server.fail('/v1/orders/stream', { status: 403 });
  // Each interval becomes 100 ms, whatever length was asked for, so the test needn't sit out the
  // real pace.
  setTickSource({ ...pageTimers, setInterval: (work) => setInterval(work, 100) });
  onTestFinished(() => setTickSource(null));
  const asked = vi.spyOn(globalThis, 'fetch');
  renderInTill(
    <>
      <Till outletId={shop.outlet.id} />
      <ToastHost />
    </>,
  );
  const questions = () => asked.mock.calls.filter(([url]) => String(url).includes('/v1/orders/recent'));
  // A second question shows that the till keeps asking, before the first order exists.
  await vi.waitFor(() => expect(questions().length).toBeGreaterThan(1));
  // With an answer that takes 2 seconds and a question every 100 ms, this till's own order can
  // turn up in the news before its id is known here. The `client_event_id` has to tell that it is
  // its own.
  server.fail('/v1/orders', { delay: 2_000 }, { method: 'POST' });
  await openTab(anOrder(shop.outlet.id, { client_event_id: crypto.randomUUID() }));
  await vi.waitFor(() => expect(shop.db.list(orders)).toHaveLength(1));
  await other.post('/v1/orders', anOrder(shop.outlet.id));
  await screen.findByText(/0002/);
  // Two orders were made and one sound played, so the till's own stayed silent.
  expect(playNewOrderSound).toHaveBeenCalledOnce();
});

test('bills that other tills open are counted until somebody looks, but not this till’s own or what is paid at once', async () => {
  const { shop, person } = await openShop(server);
  const other = await openTill(shop);
  await saveCachedOutlets([shop.outlet]);
  await signInWith(person, '1234');
  // Listens before anything is rendered, or the signal could pass unnoticed and the test would
  // hang.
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
  // Two letters, two bills. The sale before them was paid at once, so the count is 2 and not 3.
  for (const _ of 'ab') await other.post('/v1/orders', anOrder(shop.outlet.id));
  fireEvent.click(await screen.findByText('Baru: 2'));
  await screen.findByText('Baru: 0');
  act(() => openView('kasir'));
  const [own, last] = [await other.post('/v1/orders', anOrder(shop.outlet.id)), anOrder(shop.outlet.id)];
  // The other till has posted this bill; tying its id to a local one makes it count as this till's
  // own.
  rememberServerId('tab-local-own', own.body.order_id);
  const { order_id: id } = (await other.post('/v1/orders', last)).body;
  const isListed = () => getCachedActiveTabs(shop.outlet.id)?.some((tab) => tab.id === id);
  // Once the last bill is listed, a count of 1 means that the one before it was left out.
  await vi.waitFor(() => expect(isListed()).toBe(true));
  await screen.findByText('Baru: 1');
});
