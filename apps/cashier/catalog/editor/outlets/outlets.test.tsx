import { fireEvent, screen, waitFor } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';
import { clearAllCaches } from '../../../api/clearCaches';
import { refreshOutletsCache } from '../../../api/outlet/outlets';
import { lockStaff } from '../../../session/staffSession';
import { startTillServer } from '../../../testing/startTillServer';
import { openMenuView, press, stored } from '../../menu/menuView.fixture';
import { historyText } from '../history/historyText';

const server = await startTillServer();
afterEach(async () => {
  await clearAllCaches();
  await lockStaff();
});

test('an item leaves the tills of an outlet with one switch, and the history says who did it', async () => {
  const shop = await openMenuView(server);
  await refreshOutletsCache();
  press(/^Bolu Pandan/);
  press('Jam & tempat');
  fireEvent.click(screen.getByRole('switch', { name: shop.outlet.name }));
  await waitFor(async () => {
    const [item] = await stored(shop, 'Bolu Pandan');
    expect(item!.outlet_channels?.map(({ is_active }) => is_active)).toEqual(Array(6).fill(false));
  });
  expect(screen.queryByRole('switch', { name: /^Juga di/ })).toBeNull();
  fireEvent.click(await screen.findByRole('button', { name: /^Diubah .*, baru saja/ }));
  await screen.findByText('Ya → Tidak');
});

test('what doesn’t travel leaves the web page, and stays on the menu of the tables', async () => {
  const shop = await openMenuView(server);
  await refreshOutletsCache();
  press(/^Bolu Pandan/);
  press('Jam & tempat');
  fireEvent.click(screen.getByRole('switch', { name: 'Juga di halaman web' }));
  await waitFor(async () => {
    const [item] = await stored(shop, 'Bolu Pandan');
    expect(item!.outlet_channels).toMatchObject([{ channel: 'takeaway', is_active: false }]);
  });
});

const t = (key: string, params?: object) => key + (params ? JSON.stringify(params) : '');
test.each([
  ['unit_price_minor', {}, 10_000, 12_000, 'Rp 10.000 → Rp 12.000'],
  ['channel_price', { channel: 'gofood' }, '12.5%', '+2000', '+12,5% → +2.000'],
  ['channel_price', { channel: 'gofood' }, '-5%', null, '-5% → —'],
  ['archived_at', {}, null, '2026-12-23T00:00:00.000Z', 'itemHistory.yes → itemHistory.no'],
  ['name_localized', {}, { 'id-ID': 'Teh' }, { 'id-ID': 'Es Teh' }, 'Teh → Es Teh'],
  ['unheard_of', {}, 1, 2, ''],
])('the history shows %s with %o', (field, about, from, to, change) => {
  const entry = { field, about: about as Record<string, string>, from, to, item_variant_id: null };
  expect(historyText(entry, t, []).change.replaceAll('\u00a0', ' ')).toBe(change);
});
