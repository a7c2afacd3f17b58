/*
 * Checks that the days typed into the drop-offs panel end up in the server's database. A laundry
 * is opened on a test server, the till signs in as its owner and pairs itself with the outlet, and
 * the panel is then worked through its buttons alone. The result is read from the stored settings,
 * not from the screen.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { openLaundry } from '../../../../server/src/titipan/laundry.fixture';
import { titipanSettings } from '../../../../server/src/titipan/titipanSettings';
import { pairSelfFromSession } from '../../../api/device/pairing';
import { refreshOutletsCache } from '../../../api/outlet/outlets';
import { setSession } from '../../../session/merchantSession';
import { SessionContext } from '../../../session/SessionContext';
import { anAccount } from '../../../session/shop.fixture';
import { enterAsOwner } from '../../../session/staffSession';
import { renderInTill } from '../../../testing/renderInTill';
import { startTillServer } from '../../../testing/startTillServer';
import { DropoffsPanel } from './DropoffsPanel';

const server = await startTillServer();

test('after the days of the last notice a manager may close what nobody fetches', async () => {
  const shop = await openLaundry(server);
  await setSession(anAccount(shop));
  await pairSelfFromSession(shop.outlet.id);
  await refreshOutletsCache();
  renderInTill(
    <SessionContext value={{ session: enterAsOwner(anAccount(shop)), signOutForKitchen: vi.fn() }}>
      <DropoffsPanel />
    </SessionContext>,
  );
  fireEvent.click(await screen.findByRole('button', { name: /^Pemberitahuan terakhir/ }));
  // The pad takes one digit per press, so 3 and then 0 make the 30 expected below.
  for (const digit of ['3', '0']) fireEvent.click(await screen.findByRole('button', { name: digit }));
  fireEvent.click(screen.getByRole('button', { name: /^Simpan/ }));
  // Saving goes on after the press, hence the polling; `?.` lets a row that is not there yet count
  // as unequal and be tried again.
  await waitFor(() =>
    expect(shop.db.find(titipanSettings, shop.outlet.id)?.settings).toEqual({
      final_notice_days: 30,
      unclaimed_action: 'manager_close',
    }),
  );
});
