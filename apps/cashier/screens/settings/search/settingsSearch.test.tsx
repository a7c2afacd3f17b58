/*
 * Drives the search of the settings screen in a rendered till that talks to a test server. Each
 * case opens its own shop on the one shared server, brings the outlet into the state it needs, and
 * refreshes the outlets cache before rendering, since the results show values read from that
 * outlet. An empty panel choice makes the screen start on its list, where the search field is.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { users } from '../../../../server/src/core/identity';
import { refreshOutletsCache } from '../../../api/outlet/outlets';
import { SessionContext } from '../../../session/SessionContext';
import { anAccount, openShop } from '../../../session/shop.fixture';
import { signInWith } from '../../../session/signInWith';
import { enterAsOwner, getStaffSession } from '../../../session/staffSession';
import { chooseSettingsPanel } from '../../../shell/settingsPanel';
import { renderInTill } from '../../../testing/renderInTill';
import { startTillServer } from '../../../testing/startTillServer';
import { SettingsView } from '../SettingsView';

const server = await startTillServer();

/**
 * Replaces the whole text of the field, so each call is a new query and not an addition to the
 * last one.
 */
const search = (query: string) =>
  fireEvent.change(screen.getByLabelText(/^Cari:/), { target: { value: query } });

test('a setting is found by parts of its name, with how it is set, and its row shows itself', async () => {
  const { shop } = await openShop(server);
  // Has to come before the refresh below, or the result would not read "Rp 500".
  await shop.owner.patch(`/v1/outlets/${shop.outlet.id}`, { rounding_strategy: 'nearest_500' });
  await refreshOutletsCache();
  chooseSettingsPanel('');
  renderInTill(
    <SessionContext value={{ session: enterAsOwner(anAccount(shop)), signOutForKitchen: vi.fn() }}>
      <SettingsView />
    </SessionContext>,
  );
  search('xyz');
  screen.getByText('Tidak ditemukan. Coba kata lain.');
  // Blanks trim to nothing, which counts as not searching, so the list of panels is back.
  search('  ');
  screen.getByText('Usaha & outlet');
  // Tables are also rented by the hour, and most cafés mean their own.
  search('tambah meja');
  screen.getByRole('button', { name: 'Meja' });
  // Neither order nor whole words matter: "bulat" sits inside "Pembulatan", which stands before
  // "total".
  search('total bulat');
  fireEvent.click(screen.getByRole('button', { name: 'Pembulatan total, di Pajak & layanan, Rp 500' }));
  // Three levels up from the label is the element that gets tinted; another wrapper inside the row
  // would break this climb.
  const row = screen.getByText('Pembulatan total').parentElement!.parentElement!.parentElement!;
  expect(row.style.backgroundColor).not.toBe('');
  await waitFor(() => expect(row.style.backgroundColor).toBe(''));
});

test.each([
  ['owner', true],
  ['manager', false],
] as const)('the tax number is found by whom its page shows it: %s', async (role, isFound) => {
  const { shop, person } = await openShop(server);
  // Written before signing in, so that the session starts with the role under test.
  shop.db.update(users, person.id, { role });
  await refreshOutletsCache();
  if (role === 'owner') enterAsOwner(anAccount(shop));
  else await signInWith(person, '1234');
  chooseSettingsPanel('');
  renderInTill(
    <SessionContext value={{ session: getStaffSession()!, signOutForKitchen: vi.fn() }}>
      <SettingsView />
    </SessionContext>,
  );
  search('zona');
  // Proves for both roles that the search answers at all, before one of them is expected to find
  // nothing.
  await screen.findByRole('button', { name: 'Zona waktu, di Usaha & outlet, WIB' });
  search('npwp');
  // Results lag behind the typing, so the old ones must be gone before a missing tax number means
  // anything.
  await waitFor(() => expect(screen.queryByText('Zona waktu')).toBeNull());
  expect(screen.queryByRole('button', { name: /NPWP/ }) !== null).toBe(isFound);
});
