/*
 * Renders the phone's frame, or its tab bar alone, and checks what a cashier can reach from there.
 * Buttons are found by their Indonesian names, as `t` is fixed to that language. The frame gets
 * the full tabs and groups of a kind of business but only a handful of views, and what it draws
 * has to follow from the views. The current view is set from outside the components, so it is put
 * back after each test.
 */
import { act, fireEvent, screen, within } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';
import { translate } from '../../i18n/translate';
import { Text } from '../../kit/text/Text';
import { PT } from '../../kit/theme/phoneTheme';
import { setScheme } from '../../kit/theme/useTheme';
import { createStore } from '../../platform/createStore';
import { renderInTill } from '../../testing/renderInTill';
import { openView, type ShellViews } from '../currentView';
import { fnbGroups, shopGroups } from './moreGroups';
import { PhoneFrame } from './PhoneFrame';
import { PhoneTabBar } from './PhoneTabBar';
import { fnbTabs, shopTabs } from './tabs';

const t = (key: string, params?: Record<string, string | number>) => translate(key, 'ID', params);
const page = (name: string) => () => <Text>{name}</Text>;
const views: ShellViews = {
  kasir: { component: page('Jual') },
  'member-bon': { component: page('Daftar') },
  printer: { component: page('Cari printer') },
};

// Without this a test would begin on the page where the one before it ended.
afterEach(() => act(() => openView('kasir')));

const openPhone = () =>
  renderInTill(<PhoneFrame views={views} tabs={fnbTabs(t)} moreGroups={fnbGroups(t)} />);
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));

test('what has no tab is found under the last one, and leads back there', () => {
  openPhone();
  screen.getByText('Jual');
  press('Lainnya');
  // Of four groups two are left with one row each, Member and Printer, because no other row has a
  // view here. Groups without rows must not be drawn at all.
  expect(screen.getAllByRole('group').map((group) => within(group).getAllByRole('button').length)).toEqual([
    1, 1,
  ]);
  // The row's id is `member` while its view is registered as `member-bon`, so this also covers the
  // way through `viewOfRow`.
  press('Member');
  screen.getByText('Daftar');
  // A page opened from the list keeps the list's tab pressed, though it has no tab of its own.
  screen.getByRole('button', { name: 'Lainnya', pressed: true });
  press('Kembali');
  screen.getByRole('button', { name: 'Printer' });
});

test('another scheme redraws the phone on the page it was on', () => {
  openPhone();
  press('Lainnya');
  press('Printer');
  // The scheme changes under a mounted frame. The page's text shows that the place was kept, and
  // `PT.ink` that the palette read outside of React has changed as well.
  act(() => setScheme('glass-dark'));
  screen.getByText('Cari printer');
  screen.getByTestId('phone-glass-backdrop');
  expect(PT.ink).toBe('#F1F5F9');
  act(() => setScheme('solid-light'));
  expect(screen.queryByTestId('phone-glass-backdrop')).toBeNull();
});

// The columns are the badge, its label, the button's expected name and the text in the badge. A
// zero shows no badge and keeps its label out of the name, 100 is cut to 99+, and a count without
// a label leaves the name alone.
test.each([
  [0, 'baru', 'Pesanan', undefined],
  [100, 'baru', 'Pesanan, baru', '99+'],
  [2, undefined, 'Pesanan', '2'],
])('a tab with %i new orders', (badge, badgeLabel, name, shown) => {
  const tab = { id: 'pesanan', label: 'Pesanan', icon: 'pesanan', badge, badgeLabel };
  renderInTill(<PhoneTabBar tabs={[tab]} active="" onTab={() => {}} />);
  screen.getByRole('button', { name });
  // With no badge the query gives null, which `?.` turns into the `undefined` of the first case.
  expect(screen.queryByTestId('phone-tab-badge-pesanan')?.textContent).toBe(shown);
});

test('where there is more than fits below, stock gives way and is found in the list', () => {
  // Five of these have a tab: kasir, jadwal, titipan, stok and dasbor. That is one more than the
  // four that fit beside the last tab, so `stok` has to go.
  const laundry: ShellViews = Object.fromEntries(
    ['kasir', 'jadwal', 'titipan', 'stok', 'dasbor', 'penjualan', 'laporan'].map((key) => [
      key,
      { component: page(key), waiting: createStore(key === 'titipan' ? 3 : 0) },
    ]),
  );
  // Each word ends the key of a label: `booking` is shown as Jadwal here, `kelas` as Kelas in the
  // test below.
  const words = { jadwal: 'booking', titipan: 'titipan' } as const;
  renderInTill(
    <PhoneFrame views={laundry} tabs={shopTabs(t, words)} moreGroups={shopGroups(t, words, true)} />,
  );
  for (const name of ['Jadwal', 'Titipan', 'Ringkasan']) screen.getByRole('button', { name });
  // `shopTabs` gives this tab no badge; the 3 comes from the `waiting` store of its view.
  expect(screen.getByTestId('phone-tab-badge-titipan').textContent).toBe('3');
  expect(screen.queryByRole('button', { name: 'Stok' })).toBeNull();
  press('Lainnya');
  // Rows are read group by group as they are drawn, so the order counts too: Laporan is among the
  // sales, Stok in the catalogue after them.
  expect(
    screen.getAllByRole('group').flatMap((group) =>
      within(group)
        .getAllByRole('button')
        .map((row) => row.getAttribute('aria-label')),
    ),
  ).toEqual(['Laporan', 'Stok']);
});

test('a gym reaches its door in one tap', () => {
  const gym: ShellViews = Object.fromEntries(
    ['kasir', 'checkin', 'jadwal', 'stok', 'dasbor'].map((key) => [key, { component: page(key) }]),
  );
  const words = { jadwal: 'kelas', titipan: 'titipan' } as const;
  renderInTill(<PhoneFrame views={gym} tabs={shopTabs(t, words)} moreGroups={shopGroups(t, words, true)} />);
  // Again five views have a tab and `stok` is dropped, which leaves four and the one for all else.
  for (const name of ['Kasir', 'Check-in', 'Kelas', 'Ringkasan', 'Lainnya'])
    screen.getByRole('button', { name });
});
