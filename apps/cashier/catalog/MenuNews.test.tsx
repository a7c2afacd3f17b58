/*
 * Sends a catalog signal to a mounted MenuNews and checks both halves of its delay: nothing is
 * loaded at once, and the menu is there after the wait.
 */
import { act } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { addMenu } from '../../server/src/sample/menu';
import { emitStreamSignal } from '../api/stream/streamSignals';
import { openShop } from '../session/shop.fixture';
import { renderInTill } from '../testing/renderInTill';
import { startTillServer } from '../testing/startTillServer';
import { MenuNews } from './MenuNews';
import { getCatalog } from './useCatalog';

const server = await startTillServer();
afterEach(() => void vi.useRealTimers());

test('a till that stays locked learns of new prices', async () => {
  const { shop } = await openShop(server);
  addMenu({ db: shop.db, outlet: shop.outlet, owner: shop.owner.user, now: new Date() });
  // Only the timeout functions are faked, and they still move along with real time, so that other
  // waits are not stuck.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
  renderInTill(<MenuNews />);
  act(() => emitStreamSignal(shop.outlet.id, { kind: 'catalog_changed' }));
  expect(getCatalog().products).toHaveLength(0);
  await act(() => vi.advanceTimersByTimeAsync(120_000));
  // The timer starts the refresh without awaiting it, so the result has to be polled for.
  await vi.waitFor(() => expect(getCatalog().products).toHaveLength(17));
});
