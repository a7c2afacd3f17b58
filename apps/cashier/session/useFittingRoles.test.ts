import type { Outlet } from '@meradin/wire/outlet/outlets';
import { renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { saveCachedOutlets } from '../api/outlet/outlets';

import { useFittingRoles } from './useFittingRoles';

test.each<[string, string[], string, string[]]>([
  ['a barber', ['service'], 'cashier', ['cashier']],
  ['a shop whose cashier once was a waiter', ['retail'], 'waiter', ['cashier', 'waiter']],
  ['a shop with a café', ['retail', 'fnb'], 'cashier', ['cashier', 'waiter', 'kitchen']],
  ['a business that isn’t known yet', [], 'cashier', ['cashier', 'waiter', 'kitchen']],
])('%s is offered the roles that it has work for', async (_, verticals, own, offered) => {
  await saveCachedOutlets(verticals.map((vertical, at) => ({ id: `${at}`, vertical }) as Outlet));
  const { result } = renderHook(() => useFittingRoles(['cashier', 'waiter', 'kitchen'], own));
  expect(result.current).toEqual(offered);
});
