import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { outlets } from '../../../../server/src/outlet/outlets';
import { setForcedOffline } from '../../../api/online/onlineStatus';
import { refreshOutletsCache } from '../../../api/outlet/outlets';
import { refreshTypeSetups } from '../../../api/outlet/typeSetups';
import { refreshCatalog } from '../../../catalog/catalogStore';
import { SessionContext } from '../../../session/SessionContext';
import { anAccount, openShop } from '../../../session/shop.fixture';
import { enterAsOwner } from '../../../session/staffSession';
import { requestSettingsPanel } from '../../../shell/settingsPanel';
import { renderInTill } from '../../../testing/renderInTill';
import { startTillServer } from '../../../testing/startTillServer';
import { SettingsView } from '../SettingsView';

const server = await startTillServer();
const press = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }));

async function openTaxes(about: object) {
  const { shop } = await openShop(server);
  shop.db.update(outlets, shop.outlet.id, about);
  await Promise.all([refreshOutletsCache(), refreshTypeSetups()]);
  requestSettingsPanel('tax');
  renderInTill(
    <SessionContext value={{ session: enterAsOwner(anAccount(shop)), signOutForKitchen: vi.fn() }}>
      <SettingsView />
    </SessionContext>,
  );
  return shop;
}

test('a spa says which categories are entertainment, no region asks for more than 75 %, and only PPN is open then', async () => {
  const shop = await openTaxes({ vertical: 'service', business_type: 'spa_pijat', modules: [] });
  await shop.owner.post('/v1/categories', { name_localized: { 'id-ID': 'Pijat' } });
  await refreshCatalog();
  const rates = async () =>
    (await shop.owner.get(`/v1/outlets/${shop.outlet.id}/hiburan-tax`)).body.rates[0]?.rate_bp;

  screen.getByText('Sekarang belum ada pajak yang dipungut');
  press('Pungut');
  fireEvent.click(await screen.findByRole('button', { name: 'Pijat Tidak dikenakan' }));
  for (const digit of '80') press(digit);
  // The pad takes no more than it may: one digit is there.
  press('Hapus satu angka');
  for (const digit of '40') press(digit);
  press('Pakai');
  press('Simpan perubahan');
  await waitFor(async () => expect(await rates()).toBe(4_000));

  await refreshOutletsCache();
  act(() => requestSettingsPanel('tax'));
  await screen.findByText('Sekarang belum ada PPN yang dipungut');
});

test('a rate that another device has set meanwhile stays beside the one that is saved here', async () => {
  const shop = await openTaxes({ vertical: 'service', business_type: 'spa_pijat', modules: [] });
  const add = async (name: string): Promise<string> =>
    (await shop.owner.post('/v1/categories', { name_localized: { 'id-ID': name } })).body.id;
  const [massage, sauna] = [await add('Pijat'), await add('Sauna')];
  await refreshCatalog();
  press('Pungut');
  fireEvent.click(await screen.findByRole('button', { name: 'Pijat Tidak dikenakan' }));
  for (const digit of '40') press(digit);
  press('Pakai');

  const path = `/v1/outlets/${shop.outlet.id}/hiburan-tax`;
  const theirs = { category_id: sauna, rate_bp: 3_500, bapenda_confirmed_at: null };
  const { version: expected_version } = (await shop.owner.get(path)).body;
  await shop.owner.patch(path, { expected_version, rates: [theirs] });
  press('Simpan perubahan');
  await screen.findByRole('button', { name: 'Sauna 35%' });
  press('Simpan perubahan');
  await waitFor(async () =>
    expect((await shop.owner.get(path)).body.rates).toEqual(
      expect.arrayContaining([theirs, { ...theirs, category_id: massage, rate_bp: 4_000 }]),
    ),
  );
});

test('without a connection taxes can be read, and are free again with it', async () => {
  await openTaxes({ vertical: 'fnb', pb1_rate: '10' });
  const canEdit = () => !screen.getByRole<HTMLButtonElement>('button', { name: 'Rp 100' }).disabled;
  screen.getByRole('button', { name: 'PB1 10%' });
  act(() => setForcedOffline(true));
  expect(screen.queryByRole('button', { name: 'PB1 10%' })).toBeNull();
  expect(canEdit()).toBe(false);
  act(() => setForcedOffline(false));
  await waitFor(() => expect(canEdit()).toBe(true));
});
