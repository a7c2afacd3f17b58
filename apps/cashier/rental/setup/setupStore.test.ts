import { act, renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { newClientEventId } from '../../api/write/clientEventId';
import { openShop } from '../../session/shop.fixture';
import { startTillServer } from '../../testing/startTillServer';
import { openSetup, useSetup } from './setupStore';

const server = await startTillServer();

test('goes on with the outlet that is open, however late the answer for another one comes', async () => {
  const { shop } = await openShop(server);
  const other = { ...shop.outlet, id: newClientEventId() };
  const { result } = renderHook(useSetup);
  server.fail('/v1/rental/setup-draft', { delay: 200 }, { times: 1 });
  await act(async () => {
    const late = openSetup(shop.outlet);
    await openSetup(other);
    await late;
  });
  expect(result.current?.draft.outletId).toBe(other.id);
});
