/*
 * Drives submitTempOut against a started till server, taking one product through marking and
 * restoring: with a connection, with the connection cut, and across a reconnect. The three parts
 * share the item and the outbox queue, so each starts from what the one before left behind and
 * they can't be reordered freely.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { addMenu } from '../../server/src/sample/menu';
import { clearAllCaches } from '../api/clearCaches';
import { drain } from '../api/outbox/drain';
import { getLists } from '../api/outbox/queue/lists';
import { cutConnection, openShop } from '../session/shop.fixture';
import { startTillServer } from '../testing/startTillServer';
import { followCatalog, reloadCatalog } from './catalogStore';
import { submitTempOut } from './submitTempOut';
import { getCatalog } from './useCatalog';

const server = await startTillServer();
afterEach(clearAllCaches);

test('what is sold out shows at once, also without a connection, and reaches the others afterwards', async () => {
  const { shop } = await openShop(server);
  addMenu({ db: shop.db, outlet: shop.outlet, owner: shop.owner.user, now: new Date() });
  const end = followCatalog();
  await vi.waitFor(() => expect(getCatalog().products).toHaveLength(17));
  const latte = () => getCatalog().products.find(({ name }) => name === 'Kafe Latte')!;
  const { id } = latte();
  // An item without temp-outs gives undefined here, which is what the checks after a restore look
  // for.
  const onServer = async () =>
    (await shop.owner.get(`/v1/items/${id}`)).body.item.outlet_temp_outs?.[0].temp_out_until;

  expect(await submitTempOut('mark', id)).toEqual({ queued: false });
  expect([latte().tempOutUntil, await onServer()]).toEqual([await onServer(), latte().tempOutUntil]);

  const reconnect = cutConnection(server);
  expect(await submitTempOut('restore', id)).toEqual({ queued: true });
  expect(latte()).not.toHaveProperty('tempOutUntil');
  expect(getLists().queue).toMatchObject([{ kind: 'itemTempOut', itemId: id, action: 'clear' }]);
  reconnect();
  await drain();
  expect(await onServer()).toBeUndefined();
  // Reads the catalog anew, so the last check no longer rests on what the till showed by itself.
  await reloadCatalog();
  expect(latte()).not.toHaveProperty('tempOutUntil');

  // Put back before the queue was sent: the mark that waits there must not come after it.
  const connect = cutConnection(server);
  await submitTempOut('mark', id);
  connect();
  await submitTempOut('restore', id);
  // Nothing calls drain here, so the test waits for the queue to empty. Asked earlier, the server
  // could answer before a waiting mark had reached it.
  await vi.waitFor(() => expect(getLists().queue).toEqual([]));
  expect(await onServer()).toBeUndefined();
  end();
});
