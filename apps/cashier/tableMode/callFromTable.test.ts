/*
 * Calls the staff from a table against a test server, in a shop where no other till listens. It
 * covers both settings: the guests' device rings by itself, or the call is rejected so that they
 * learn nobody has heard.
 */
import { expect, test, vi } from 'vitest';
import { openShop } from '../session/shop.fixture';
import { setWebChime } from '../shell/newOrderChime';
import { saveMejaPrefs } from '../tables/mejaPrefs';
import { startTillServer } from '../testing/startTillServer';
import { callFromTable } from './callFromTable';
import type { TableRun } from './run';

const server = await startTillServer();

test('with no other till, the guests’ own device rings, or they hear that nobody comes', async () => {
  const chime = vi.fn();
  setWebChime(chime);
  const { shop } = await openShop(server);
  const outletId = shop.outlet.id;
  const { id } = (await shop.owner.post('/v1/tables', { outlet_id: outletId, code: '5' })).body;
  // A cast of just the outlet and the table, which is all this test gives the call to work with.
  const run = { outletId, table: { id, code: '5' } } as TableRun;
  expect(await callFromTable(run, 'bill')).toMatchObject({ devices: 0 });
  expect(chime).toHaveBeenCalledOnce();
  saveMejaPrefs(outletId, { ringWhenAlone: false });
  await expect(callFromTable(run, 'bill')).rejects.toThrow('no till has heard');
  // The count runs over the whole test, so still one means that the second call didn't ring.
  expect(chime).toHaveBeenCalledOnce();
});
