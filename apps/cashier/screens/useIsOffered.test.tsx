import { renderHook } from '@testing-library/react';
import type { ReactNode } from 'react';
import { expect, test } from 'vitest';
import { outlets } from '../../server/src/outlet/outlets';
import { saveCachedOutlets } from '../api/outlet/outlets';
import { SessionContext } from '../session/SessionContext';
import { openShop } from '../session/shop.fixture';
import { signInWith } from '../session/signInWith';
import { getStaffSession } from '../session/staffSession';
import { startTillServer } from '../testing/startTillServer';
import { useIsOffered } from './useIsOffered';

const server = await startTillServer();

test('a view or panel is there for the outlets and people that it is for', async () => {
  const { shop, person } = await openShop(server);
  await saveCachedOutlets([
    shop.db.update(outlets, shop.outlet.id, { vertical: 'service', modules: ['jadwal_kelas'] }),
  ]);
  await signInWith(person, '1234');
  const wrapper = ({ children }: { children: ReactNode }) => (
    <SessionContext value={{ session: getStaffSession()!, signOutForKitchen: async () => {} }}>
      {children}
    </SessionContext>
  );
  const isOffered = renderHook(useIsOffered, { wrapper }).result.current;
  expect(isOffered({})).toBe(true);
  expect(isOffered({ module: ['booking', 'jadwal_kelas'] })).toBe(true);
  expect(isOffered({ module: 'booking' })).toBe(false);
  expect(isOffered({ verticals: ['fnb', 'retail'] })).toBe(false);
  expect(isOffered({ needs: ['staff.manage', 'sales.order.create'] })).toBe(true);
  expect(isOffered({ needs: 'staff.manage' })).toBe(false);
  expect(isOffered({ shown: ({ modules }) => modules?.length === 2 })).toBe(false);
});
