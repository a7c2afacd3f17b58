/*
 * Runs `useTables` against a till server that the whole file shares, with a shop opened in each
 * test. The tables change through this till's own calls, through a signal after a write to the
 * database, and through loads that follow a lost connection or a failed request. Since loads are
 * asynchronous, the tests wait until the hook shows the result. The refusal test watches the
 * subscription instead of the hook.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { floorTables } from '../../server/src/tables/tables';
import { apiErrorCode } from '../api/http/errors';
import { emitStreamSignal } from '../api/stream/streamSignals';
import {
  archiveTable,
  createTable,
  loadCachedTables,
  patchTable,
  setTableCleaning,
  setTableReservation,
  subscribeTables,
} from '../api/tables/tables';
import { cutConnection, openShop } from '../session/shop.fixture';
import { startTillServer } from '../testing/startTillServer';
import { useTables } from './useTables';

const server = await startTillServer();

test('a screen follows what becomes of the tables', async () => {
  const { shop } = await openShop(server);
  const outlet_id = shop.outlet.id;
  const { result } = renderHook(() => useTables(outlet_id));
  // For arrays `toMatchObject` also demands the same length, so an empty list here means that no
  // table is left.
  const shows = (rows: object[]) => waitFor(() => expect(result.current.data).toMatchObject(rows));
  await shows([]);

  const { id } = await createTable({ outlet_id, code: '1', area: 'Teras' });
  await shows([{ id, code: '1', area: 'Teras', cleaning_status: 'clean' }]);
  await patchTable(id, { code: '1A', area: null });
  await setTableCleaning(id, 'dirty');
  await shows([{ code: '1A', area: null, cleaning_status: 'dirty' }]);
  await setTableReservation(id, { reservedForName: 'Bu Ani', reservedAt: '2026-02-01T12:00:00.000Z' });
  await shows([{ reserved_for_name: 'Bu Ani', reserved_at: '2026-02-01T12:00:00.000Z' }]);
  // Just the time is cleared, and the name is expected to go with it.
  await setTableReservation(id, { reservedAt: null });
  await shows([{ reserved_for_name: null, reserved_at: null }]);
  await archiveTable(id);
  await shows([]);
});

test('what another till does with a table shows without a wait', async () => {
  const { shop } = await openShop(server);
  const outlet_id = shop.outlet.id;
  const { id } = await createTable({ outlet_id, code: '1' });
  const { result } = renderHook(() => useTables(outlet_id));
  await waitFor(() => expect(result.current.data).toMatchObject([{ cleaning_status: 'clean' }]));
  // Written straight to the database, past this till's api calls, so that the signal below is what
  // announces the change.
  shop.db.update(floorTables, id, { cleaning_status: 'dirty' });
  act(() => emitStreamSignal(outlet_id, { kind: 'tables_changed' }));
  await waitFor(() => expect(result.current.data).toMatchObject([{ cleaning_status: 'dirty' }]));
});

test('what is refused is thrown and tells no screen', async () => {
  const { shop } = await openShop(server);
  const table = { outlet_id: shop.outlet.id, code: '1' };
  await createTable(table);
  const told = vi.fn();
  // Subscribed after the first table was made, so that `told` hears of the refused one alone.
  const end = subscribeTables(told);
  // Turns the refusal into its code. Had the second table been accepted, `refusal` would be the
  // result of the call and the check below would fail.
  const refusal = await createTable(table).catch(apiErrorCode);
  end();
  expect(refusal).toBe('code_conflict');
  expect(told).not.toHaveBeenCalled();
});

test('without a connection the tables stay as the device knows them, and come by themselves later', async () => {
  const { shop } = await openShop(server);
  const outlet_id = shop.outlet.id;
  await createTable({ outlet_id, code: '1' });
  const { result } = renderHook(() => useTables(outlet_id));
  // The first load has to succeed before the connection is cut, or there would be no tables to
  // keep.
  await waitFor(() => expect(result.current.fetched.status).toBe('ok'));

  const reconnect = cutConnection(server);
  act(() => result.current.refresh());
  await waitFor(() => expect(result.current.fetched.status).toBe('error'));
  expect(result.current.data).toMatchObject([{ code: '1' }]);
  expect(await loadCachedTables(outlet_id)).toHaveLength(1);
  // Added while the till is cut off. Nothing calls `refresh` after the reconnect, so a second row
  // proves that the hook loaded again by itself.
  shop.db.insert(floorTables, { outlet_id, code: '2', cleaning_status: 'clean' });
  act(reconnect);
  await waitFor(() => expect(result.current.data).toHaveLength(2));
});

test('a request that failed while the till was online is made again by itself', async () => {
  const { shop } = await openShop(server);
  const { result } = renderHook(() => useTables(shop.outlet.id));
  await waitFor(() => expect(result.current.fetched.status).toBe('ok'));
  const mend = server.fail('/v1/tables', { status: 503 });
  // Faked before the refresh, so that a timeout set after the failure is a fake one that the test
  // can move on. `shouldAdvanceTime` keeps these timeouts running along with real time, so that
  // whatever else waits on one doesn't hang.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
  try {
    act(() => result.current.refresh());
    await vi.waitFor(() => expect(result.current.fetched.status).toBe('error'));
    mend();
    // Skips ten seconds at once: a retry that is due within them fires without the test waiting
    // for it.
    await act(() => vi.advanceTimersByTimeAsync(10_000));
    await vi.waitFor(() => expect(result.current.fetched.status).toBe('ok'));
  } finally {
    // Reached also when a check above fails before the server was mended. Server and timers
    // outlive this test, so both are put right here; on the good path this is the second call of
    // `mend`.
    mend();
    vi.useRealTimers();
  }
});
