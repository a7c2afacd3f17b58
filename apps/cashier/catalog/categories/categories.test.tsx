import type { CatalogCategory } from '@meradin/wire/catalog/categories';
import { fireEvent, screen, waitFor, within } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';
import { clearAllCaches } from '../../api/clearCaches';
import { lockStaff } from '../../session/staffSession';
import { startTillServer } from '../../testing/startTillServer';
import { openMenuView, press, type } from '../menu/menuView.fixture';
import { getCatalog } from '../useCatalog';

/** The chip above the list has the same name. */
const open = (name: string) =>
  fireEvent.click(within(screen.getByRole('dialog')).getByRole('button', { name }));

const server = await startTillServer();
afterEach(async () => {
  await clearAllCaches();
  await lockStaff();
});

test('the chips of the till follow the names and the order that the owner gives them', async () => {
  const shop = await openMenuView(server);
  const chips = () => getCatalog().cats;
  await waitFor(() => expect(chips()).toContain('Kopi'));
  const [all, first, second, ...others] = chips();

  press('Atur kategori');
  press(`Naikkan ${second}`);
  await waitFor(() => expect(chips()).toEqual([all, second, first, ...others]));

  open(first!);
  type('Nama kategori', ' ');
  expect(screen.getByRole('button', { name: 'Simpan' }).getAttribute('aria-disabled')).toBe('true');
  type('Nama kategori', 'Kopi Nusantara ');
  press('Simpan');
  await waitFor(() => expect(chips()).toEqual([all, second, 'Kopi Nusantara', ...others]));

  open('Kopi Nusantara');
  press('Hapus');
  const putBack = await screen.findByRole('button', { name: /^Urungkan/ });
  const { body } = await shop.owner.get('/v1/categories');
  expect(
    body.categories.find(({ archived_at }: CatalogCategory) => archived_at).name_localized['id-ID'],
  ).toBe('Kopi Nusantara');
  fireEvent.click(putBack);
  await waitFor(() => expect(chips()).toEqual([all, second, 'Kopi Nusantara', ...others]));
});
