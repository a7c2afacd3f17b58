/*
 * Drives the catalogue screens against a running till server and checks what arrives in the shop's
 * database for memberships and session packs. Each test opens a shop of its own, caches its
 * outlet, adds items from fixtures and renders a view as the owner. It then presses controls by
 * their Indonesian labels. Saving is asynchronous, so the stored rows are polled with waitFor
 * instead of being read once.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { expect, test, vi } from 'vitest';
import { items } from '../../../../server/src/catalog/itemRows';
import { aPlan } from '../../../../server/src/membership/gym.fixture';
import { aPackage } from '../../../../server/src/packs/packages.fixture';
import { saveCachedOutlets } from '../../../api/outlet/outlets';
import { SessionContext } from '../../../session/SessionContext';
import { anAccount, openShop } from '../../../session/shop.fixture';
import { enterAsOwner } from '../../../session/staffSession';
import { renderInTill } from '../../../testing/renderInTill';
import { startTillServer } from '../../../testing/startTillServer';
import { BundlesView } from '../../bundles/BundlesView';
import { MenuView } from '../../menu/MenuView';
import { getEditing, hasUnsaved } from '../editorStore';

const server = await startTillServer();

test('terms of what is sold ahead are kept as they are chosen, also those that are off for a while', async () => {
  // A fixed window size gives the same layout on every run, whatever the test environment reports.
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
  const modules = ['member_bulanan', 'paket_sesi', 'jadwal_kelas'];
  const { shop } = await openShop(server, { vertical: 'service', modules });
  await saveCachedOutlets([shop.outlet]);
  const { id: plan } = aPlan(shop.db, { freeze_allowed: true });
  const { id: former } = aPlan(shop.db);
  // Both plans come from the same fixture. The new name tells them apart, as findByRole fails on
  // more than one match, and the archive date makes this a plan that is no longer sold but can
  // still be renewed from.
  shop.db.update(items, former, {
    name_localized: { 'id-ID': 'Tahunan' },
    archived_at: new Date().toISOString(),
  });
  const { ten } = aPackage(shop.db);
  renderInTill(
    <SessionContext value={{ session: enterAsOwner(anAccount(shop)), signOutForKitchen: vi.fn() }}>
      <MenuView />
    </SessionContext>,
  );
  // Waits for the button to appear, so a press may directly follow a step that is still rendering.
  const open = async (name: RegExp) => fireEvent.click(await screen.findByRole('button', { name }));
  const turn = async (name: string) => fireEvent.click(await screen.findByRole('switch', { name }));
  // Whoever goes on before it is saved is asked whether that may be lost.
  const save = async () => {
    fireEvent.click(screen.getByRole('button', { name: 'Simpan perubahan' }));
    // Reads the editing state anew on each try, and needs the editor to stay open after saving.
    await waitFor(() => expect(hasUnsaved(getEditing()!)).toBe(false));
  };

  await open(/^Bulanan/);
  // The PIN rule is turned on first and leave itself off afterwards. The row must then hold
  // freeze_needs_pin true beside freeze_allowed false: a term outlasts the switch it depends on.
  await turn('Cuti selalu dengan PIN manajer');
  await turn('Boleh cuti');
  await open(/^PT$/);
  // Its members go on with this one.
  await open(/^Tahunan$/);
  await save();
  await waitFor(() =>
    expect(shop.db.get(items, plan).member).toMatchObject({
      freeze_allowed: false,
      freeze_needs_pin: true,
      class_access: 'listed',
      renews_from: [former],
    }),
  );

  await open(/^10 PT/);
  // A function, so that every poll reads the row again; `before` is the one reading that stays
  // fixed.
  const rules = () => shop.db.get(items, ten).paket?.rules;
  const before = rules();
  await turn('Sisa sesi bisa diuangkan');
  await save();
  await waitFor(() => expect(rules()?.refund).toBe('none'));
  // Turning the switch back must restore the whole set of rules, not just the refund, hence
  // toEqual against the first reading.
  await turn('Sisa sesi bisa diuangkan');
  await save();
  await waitFor(() => expect(rules()).toEqual(before));
});

test('whoever looks for ten visits among the packages finds and makes them there', async () => {
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
  const { shop } = await openShop(server, { vertical: 'service', modules: ['paket_sesi'] });
  await saveCachedOutlets([shop.outlet]);
  aPackage(shop.db);
  renderInTill(
    <SessionContext value={{ session: enterAsOwner(anAccount(shop)), signOutForKitchen: vi.fn() }}>
      <BundlesView />
    </SessionContext>,
  );
  const press = async (name: string | RegExp) => fireEvent.click(await screen.findByRole('button', { name }));
  // The pack from the fixture has to be listed before another one is added.
  await screen.findByRole('button', { name: '10 PT, Paket sesi' });
  await press('Tambah paket');
  fireEvent.change(screen.getByRole('textbox', { name: 'Nama' }), { target: { value: '5 PT' } });
  await press('Paket sesi');
  await press('PT');
  await press('Tambah item');
  // The label means "Yes, free": no step here has typed a price.
  await press('Ya, gratis');
  // Searches by the typed name, so the pack from the fixture cannot pass for the new one.
  const made = () => shop.db.list(items, {}).find((item) => item.name_localized['id-ID'] === '5 PT');
  // No step enters a number of sessions, so the expected 10 does not follow from the name "5 PT".
  await waitFor(() =>
    expect(made()).toMatchObject({ kind: 'paket', paket: { contents: [{ sessions: 10 }] } }),
  );
});
