/*
 * Tries the feature switches of the settings against a test server: one feature goes on at once
 * and is taken back from its notice, another is held back by a dialog because customers have
 * something there. `openFeatures` prepares the outlet, signs in its owner, fills the caches of the
 * till and renders the settings. Whether a switch worked is read through the API and not from the
 * screen.
 */
import { fireEvent, screen, waitFor, within } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { outlets } from '../../../../server/src/outlet/outlets';
import { openLaundry } from '../../../../server/src/titipan/laundry.fixture';
import { pairSelfFromSession } from '../../../api/device/pairing';
import { refreshOutletsCache } from '../../../api/outlet/outlets';
import { refreshTypeSetups } from '../../../api/outlet/typeSetups';
import { setSession } from '../../../session/merchantSession';
import { SessionContext } from '../../../session/SessionContext';
import { anAccount } from '../../../session/shop.fixture';
import { enterAsOwner } from '../../../session/staffSession';
import { requestSettingsPanel } from '../../../shell/settingsPanel';
import { renderInTill } from '../../../testing/renderInTill';
import { startTillServer } from '../../../testing/startTillServer';
import { SettingsView } from '../SettingsView';

const server = await startTillServer();
const press = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }));
const toggle = (name: string) => fireEvent.click(screen.getByRole('switch', { name }));

/** A laundry whose owner looks at its features, of which these are on. */
async function openFeatures(...modules: string[]) {
  const laundry = await openLaundry(server);
  await setSession(anAccount(laundry));
  await pairSelfFromSession(laundry.outlet.id);
  // Written straight into the database, so it has to come before the caches are refreshed;
  // otherwise the till would show the modules from before.
  laundry.db.update(outlets, laundry.outlet.id, { modules });
  await Promise.all([refreshOutletsCache(), refreshTypeSetups()]);
  requestSettingsPanel('features');
  renderInTill(
    <SessionContext value={{ session: enterAsOwner(anAccount(laundry)), signOutForKitchen: vi.fn() }}>
      <SettingsView />
    </SessionContext>,
  );
  // Asks the server anew on each call, which lets `waitFor` poll it. It looks at the first outlet
  // of the list only.
  const isOn = async (module: string) =>
    (await laundry.owner.get('/v1/outlets')).body.outlets[0].modules.includes(module);
  return { ...laundry, isOn };
}

test('a feature is switched on for all tills, and off again from its notice', async () => {
  const { isOn } = await openFeatures();
  toggle('Jual melebihi stok');
  // The notice comes after the save has gone through, so the server can be asked once, without
  // polling.
  await screen.findByText('Jual melebihi stok menyala');
  expect(await isOn('jual_melebihi_stok')).toBe(true);
  press('Urungkan');
  await waitFor(async () => expect(await isOn('jual_melebihi_stok')).toBe(false));
});

test('whoever switches drop-offs off hears what customers have left there', async () => {
  const { isOn, takeIn, deposit } = await openFeatures('titipan');
  const { order_id } = await takeIn();
  await deposit(order_id, 20_000);
  toggle('Titipan');
  const sheet = await screen.findByRole('dialog');
  // One drop-off was taken in and 20_000 paid on it: the dialog shows them as 1 and Rp 20.000.
  for (const figure of ['1', 'Rp 52.800', 'Rp 20.000']) within(sheet).getByText(figure);
  press('Biarkan menyala');
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  // Keeping the feature must close the dialog without a write, and the next flick must ask again.
  expect(await isOn('titipan')).toBe(true);
  toggle('Titipan');
  await screen.findByRole('dialog');
  press('Matikan');
  await waitFor(async () => expect(await isOn('titipan')).toBe(false));
});
