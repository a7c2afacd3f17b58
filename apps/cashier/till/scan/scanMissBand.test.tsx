/*
 * Shows a missed code to a signed-in manager, once on a narrow layout and once on a wide one, and
 * expects both ways out of it: registering the goods and selling them once.
 */
import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { hydrateRolePermissions } from '../../session/permissions/rolePermissions';
import { SessionContext } from '../../session/SessionContext';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { getStaffSession } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { ScanMissBand } from './ScanMissBand';
import { showMiss } from './scanMiss';

const server = await startTillServer();

test.each([true, false])(
  'whoever may enter goods can also sell them once, on a phone (%s) as on a tablet',
  async (narrow) => {
    const { shop } = await openShop(server, { vertical: 'retail' });
    const { user } = await shop.staff('manager');
    const person = { id: user.id, userId: user.id, name: user.display_name, outletId: shop.outlet.id };
    await signInWith(person, '1234');
    await hydrateRolePermissions();
    // showMiss stamps the miss with the cart's present epoch, and useScanMiss gives it out only
    // while that epoch lasts. A step added after this one must not start another cart.
    showMiss({ text: '899 belum terdaftar', unknownCode: '899' });
    renderInTill(
      <SessionContext value={{ session: getStaffSession()!, signOutForKitchen: async () => {} }}>
        <ScanMissBand narrow={narrow} />
      </SessionContext>,
    );
    // Only the first button is waited for. The second is looked up without waiting, so both have
    // to be there in the same render.
    await screen.findByRole('button', { name: 'Daftarkan' });
    expect(screen.queryByRole('button', { name: 'Jual sekali' })).toBeTruthy();
  },
);
