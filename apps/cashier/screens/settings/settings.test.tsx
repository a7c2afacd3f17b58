/*
 * Works through the settings panels as an owner does and checks the outcome on the server as well
 * as on the screen. Each test opens a shop, fills the caches the panels read, signs the owner in,
 * asks for a panel and only then renders. Saving is asynchronous, so the tests wait for a message,
 * a pressed button or the stored value before they go on. The first tests also cover text that is
 * typed but not yet saved: leaving, a failing server and a restart must not lose it.
 */
import { readDiscountLimit } from '@meradin/domain/promo/discountLimit';
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { outlets } from '../../../server/src/outlet/outlets';
import { refreshOutletsCache } from '../../api/outlet/outlets';
import { refreshReceiptConfig } from '../../api/payment/receiptConfig';
import { fetchMeAccess } from '../../api/session/me';
import { MemberMoneyPanel } from '../../customers/settings/MemberMoneyPanel';
import { StampsPanel } from '../../packs/StampsPanel';
import { SessionContext } from '../../session/SessionContext';
import { anAccount, openShop } from '../../session/shop.fixture';
import { enterAsOwner } from '../../session/staffSession';
import { getView, openView } from '../../shell/currentView';
import { printedBusinessName } from '../../shell/printedBusinessName';
import { requestSettingsPanel } from '../../shell/settingsPanel';
import { ReasonsCard } from '../../shift/settings/ReasonsCard';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { SettingsView } from './SettingsView';

const server = await startTillServer();

/**
 * A string name has to match in full, and the query throws when no button or more than one has it.
 */
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));
const type = (name: string, value: string) =>
  fireEvent.change(screen.getByRole('textbox', { name }), { target: { value } });
/**
 * The event is sent inside act so that React has rendered for the new width before the next line
 * of a test runs.
 */
const turn = (width: number) =>
  act(() => {
    vi.stubGlobal('innerWidth', width);
    window.dispatchEvent(new Event('resize'));
  });
/**
 * Looked up anew at each call, since an input kept from before a remount would no longer be the
 * one on screen.
 */
const title = () => screen.getByRole<HTMLInputElement>('textbox', { name: 'Baris di bawah nama usaha' });

test('what receipts say is tried on a sample, saved for all tills, and not lost by leaving', async () => {
  const { shop } = await openShop(server);
  await refreshOutletsCache();
  const session = enterAsOwner(anAccount(shop));
  // Asks the server each time, so it shows what was stored and not what the form holds.
  const config = async () => (await shop.owner.get('/v1/tenant')).body.receipt_config;
  requestSettingsPanel('receipt');
  renderInTill(
    <SessionContext value={{ session, signOutForKitchen: vi.fn() }}>
      <SettingsView />
    </SessionContext>,
  );
  // There is one outlet only.
  expect(screen.queryByText(/semua outlet/)).toBeNull();
  type('Ucapan penutup', 'Sampai jumpa lagi');
  // The field holds the same words; the selector narrows the match to the sample, which draws them
  // in a div.
  await screen.findByText('Sampai jumpa lagi', { selector: 'div' });
  fireEvent.click(screen.getByRole('switch', { name: 'Nama kasir' }));
  press('Simpan perubahan');
  // Typed while the answer is still on its way.
  type('Baris di bawah nama usaha', 'Sejak 2015 ');
  await screen.findByText('Tersimpan');
  // An exact match: just the two changed settings are stored, and the line typed during the save
  // is not among them.
  expect(await config()).toEqual({ footer_thank_you: 'Sampai jumpa lagi', show_cashier_name: false });

  // With something unsaved, changing the view asks first. "Tutup" closes the question, stays in
  // the settings and keeps the text.
  openView('kasir');
  fireEvent.click(await screen.findByRole('button', { name: 'Tutup' }));
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(getView()).toBe('pengaturan');
  expect(title().value).toBe('Sejak 2015 ');

  // Requests to this path fail until the returned function is called. A failed save must not let
  // the view change, or the text would be lost.
  const mend = server.fail('/v1/tenant', { status: 500 });
  openView('kasir');
  fireEvent.click(await screen.findByRole('button', { name: 'Simpan' }));
  await screen.findByText('Belum tersimpan');
  expect(getView()).toBe('pengaturan');
  mend();

  // The same way out as before, now with a server that answers: the save succeeds and the view
  // that was asked for opens.
  openView('kasir');
  fireEvent.click(await screen.findByRole('button', { name: 'Simpan' }));
  await waitFor(() => expect(getView()).toBe('kasir'));
  // The blank at the end is cut on saving, and the cashier setting saved earlier is still there,
  // so one save does not wipe another.
  expect(await config()).toMatchObject({ title_line: 'Sejak 2015', show_cashier_name: false });

  // A change made by someone else. Nothing unsaved is left here, so the refreshed value may
  // replace what the field shows.
  await (await shop.staff('manager')).patch('/v1/tenant', { receipt_config: { title_line: 'Kopi enak' } });
  await refreshReceiptConfig();
  await waitFor(() => expect(title().value).toBe('Kopi enak'));
});

test('what was typed and not saved is there again after the till was started anew', async () => {
  const { shop } = await openShop(server);
  await Promise.all([refreshOutletsCache(), fetchMeAccess()]);
  const session = enterAsOwner(anAccount(shop));
  requestSettingsPanel('receipt');
  const start = () =>
    renderInTill(
      <SessionContext value={{ session, signOutForKitchen: vi.fn() }}>
        <SettingsView />
      </SessionContext>,
    );
  // Unmounting and rendering again stands in for a restart; the text can come back only if it is
  // kept outside the component.
  const before = start();
  type('Baris di bawah nama usaha', 'Sejak 2015');
  before.unmount();
  const again = start();
  expect(title().value).toBe('Sejak 2015');
  press('Simpan perubahan');
  await screen.findByText('Tersimpan');
  again.unmount();
  start();
  // After a save nothing is left to restore, so the form starts unchanged and offers no button.
  expect(screen.queryByRole('button', { name: 'Simpan perubahan' })).toBeNull();
});

test('a new name of the business is on the next receipt, and one that is missing is not saved', async () => {
  const { shop } = await openShop(server);
  await Promise.all([refreshOutletsCache(), fetchMeAccess()]);
  const session = enterAsOwner(anAccount(shop));
  requestSettingsPanel('outlet');
  renderInTill(
    <SessionContext value={{ session, signOutForKitchen: vi.fn() }}>
      <SettingsView />
    </SessionContext>,
  );
  // A single blank counts as a missing name, so saving is blocked.
  type('Nama usaha', ' ');
  expect(screen.getByRole<HTMLButtonElement>('button', { name: 'Simpan perubahan' }).disabled).toBe(true);
  type('Nama usaha', 'Kopi Senja');
  type('Alamat', 'Jl. Melati 5');
  // Going narrow and wide again must keep both typed fields, as the save that follows still
  // expects them.
  turn(800);
  turn(1280);
  press('Simpan perubahan');
  await screen.findByText('Tersimpan');
  expect(printedBusinessName('')).toBe('Kopi Senja');
  const { body } = await shop.owner.get('/v1/outlets');
  // The business and its outlet have separate names: the new business name leaves the outlet's own
  // untouched, while the address belongs to the outlet.
  expect(body.outlets[0]).toMatchObject({ name: shop.outlet.name, address_line1: 'Jl. Melati 5' });
});

test('the day of an outlet ends when it did, until its owner says that it closes at another hour', async () => {
  const { shop } = await openShop(server);
  // Closing at 23:59 with a day that ends at 00:00 is the starting point, so that an unwanted
  // recalculation of the day's end would show.
  const hall = { opens_at: '10:00', closes_at: '23:59', day_end_cutoff_time: '00:00' };
  await shop.owner.patch(`/v1/outlets/${shop.outlet.id}`, hall);
  await Promise.all([refreshOutletsCache(), fetchMeAccess()]);
  const session = enterAsOwner(anAccount(shop));
  requestSettingsPanel('outlet');
  renderInTill(
    <SessionContext value={{ session, signOutForKitchen: vi.fn() }}>
      <SettingsView />
    </SessionContext>,
  );
  const hours = async () => (await shop.owner.get('/v1/outlets')).body.outlets[0];
  press('Buka lebih lama');
  press('Simpan perubahan');
  await screen.findByText('Tersimpan');
  // One press moves the opening from 10:00 to 10:30. The closing hour was not touched, so the day
  // still ends at 00:00.
  expect(await hours()).toMatchObject({ ...hall, opens_at: '10:30' });
  // One press takes 23:59 to 00:00. Now that the closing hour has changed, the end of the day
  // moves too, to 02:00.
  press('Tutup lebih lama');
  press('Simpan perubahan');
  await waitFor(async () =>
    expect(await hours()).toMatchObject({ closes_at: '00:00', day_end_cutoff_time: '02:00' }),
  );
});

test.each([
  ['what members pay ahead and owe', <MemberMoneyPanel key="money" />],
  ['what a full stamp card is worth', <StampsPanel key="stamps" />],
  ['why money leaves the drawer', <ReasonsCard key="reasons" />],
])('%s is the same at all outlets, and says so', async (_what, panel) => {
  const { shop } = await openShop(server);
  enterAsOwner(anAccount(shop));
  // The copy leaves out the id, as two outlets cannot share one; the note about all outlets needs
  // a second outlet to appear.
  const { id: _, ...like } = shop.outlet;
  shop.db.insert(outlets, { ...like, name: 'Cabang Dua' });
  await refreshOutletsCache();
  renderInTill(panel);
  await screen.findByText(/Berlaku untuk semua outlet/);
});

test('the owner says what cashiers may take off a bill', async () => {
  const { shop } = await openShop(server);
  await Promise.all([refreshOutletsCache(), fetchMeAccess()]);
  const session = enterAsOwner(anAccount(shop));
  requestSettingsPanel('discount');
  renderInTill(
    <SessionContext value={{ session, signOutForKitchen: vi.fn() }}>
      <SettingsView />
    </SessionContext>,
  );
  // Three shapes of one limit: a percentage as a number, 'all' when each discount needs a PIN, and
  // null for no limit.
  for (const [choice, limit] of [
    ['20%', 20],
    ['Selalu PIN', 'all'],
    ['Tanpa batas', null],
  ] as const) {
    press(choice);
    await waitFor(async () =>
      expect(readDiscountLimit((await shop.owner.get('/v1/tenant')).body)).toBe(limit),
    );
    // Until the answer is there, the limit before it stays chosen.
    await screen.findByRole('button', { name: choice, pressed: true });
  }
});

test('the owner says from which difference on a manager has to agree to a count', async () => {
  const { shop } = await openShop(server);
  await Promise.all([refreshOutletsCache(), fetchMeAccess()]);
  const session = enterAsOwner(anAccount(shop));
  requestSettingsPanel('shift');
  renderInTill(
    <SessionContext value={{ session, signOutForKitchen: vi.fn() }}>
      <SettingsView />
    </SessionContext>,
  );
  const limit = async () => (await shop.owner.get('/v1/outlets')).body.outlets[0].variance_threshold_minor;
  const needsManager = () => fireEvent.click(screen.getByRole('switch', { name: /perlu PIN manajer/ }));
  needsManager();
  // The button's full name goes on after these words, so it is found by its beginning and then
  // pressed by the whole name it has now.
  press((await screen.findByRole('button', { name: /^Mulai dari selisih/ })).getAttribute('aria-label')!);
  fireEvent.click(await screen.findByRole('button', { name: '0' }));
  press('Simpan');
  await screen.findByText('Setiap selisih perlu PIN manajer.');
  // Zero is a real limit, under which each difference needs a manager. It must not be mistaken for
  // having none.
  await waitFor(async () => expect(await limit()).toBe(0));
  // An amount that was cleared is none.
  press((await screen.findByRole('button', { name: /^Mulai dari selisih/ })).getAttribute('aria-label')!);
  // Deletes the 0 entered before, which leaves the amount empty.
  press('Hapus satu angka');
  press('Simpan');
  // No limit means that the field is absent from the answer, so undefined is expected here and not
  // 0.
  await waitFor(async () => expect(await limit()).toBeUndefined());
});
