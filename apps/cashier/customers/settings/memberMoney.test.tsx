/*
 * Drives MemberMoneyPanel by its Indonesian button names against one server shared by all the
 * tests here. Each test opens a shop of its own, then checks either what that shop's database
 * holds or what the screen says. Saves are answered later, so results are waited for.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { tenants } from '../../../server/src/core/identity';
import { settingsOf } from '../../../server/src/customers/storedValueRows';
import { openShop } from '../../session/shop.fixture';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { MemberMoneyPanel } from './MemberMoneyPanel';

const server = await startTillServer();

/**
 * Waits for a match, then takes the last one in the document, which matters when a name appears
 * more than once. A string must match the whole name, so 'Tambah' doesn't find 'Tambah tingkat'; a
 * pattern may match a part.
 */
const press = async (name: string | RegExp) =>
  fireEvent.click((await screen.findAllByRole('button', { name })).at(-1)!);
/**
 * Each character is a key on the pad, so '500000' is six presses before saving.
 */
const type = async (digits: string) => {
  for (const digit of digits) await press(digit);
  await press('Simpan');
};

test('an owner gives a bonus on top-ups, but none that rewards paying less, and limits debts', async () => {
  const { shop } = await openShop(server);
  renderInTill(<MemberMoneyPanel />);
  await press('Tambah');
  await waitFor(() => expect(settingsOf(shop.db).tiers).toEqual([{ from_minor: 100_000, percent: 5 }]));
  // The second press suggests 10%, above the 5% already stored.
  await press('Tambah');
  await screen.findByRole('button', { name: /persen 10%/ });
  await press(/persen 10%/);
  // 3% for the larger top-up would be below the 5% of the smaller one: it is refused with a
  // message, and the database still holds 5 and 10.
  await type('3');
  await screen.findByText('Isi yang lebih besar harus dapat bonus yang lebih besar');
  await waitFor(() =>
    expect(settingsOf(shop.db)).toMatchObject({
      bonus_enabled: true,
      tiers: [{ percent: 5 }, { percent: 10 }],
    }),
  );

  await press(/Batas utang/);
  await type('500000');
  await waitFor(() => expect(shop.db.get(tenants, shop.tenantId).member_debt_ceiling_minor).toBe(500_000));
});

test('a change made before the last one is answered is kept with it', async () => {
  const { shop } = await openShop(server);
  renderInTill(<MemberMoneyPanel />);
  await press('Tambah');
  // Clicked without waiting for the first save to be stored. Getting [5, 10] shows that the second
  // change built on the first and didn't overwrite it.
  fireEvent.click(screen.getByRole('button', { name: 'Tambah' }));
  await waitFor(() => expect(settingsOf(shop.db).tiers.map(({ percent }) => percent)).toEqual([5, 10]));
});

test('an owner reads what a purchase earns by a point’s value before it is saved', async () => {
  const { shop } = await openShop(server);
  await shop.owner.put('/v1/loyalty-programs', { per_idr: 10_000, idr_per_point: 100 });
  renderInTill(<MemberMoneyPanel />);
  await press(/^Nilai 1 poin/);
  await screen.findByText('Belanja Rp 10.000 dapat poin senilai Rp 100');
  // The pad has a '000' key, so three presses make 10000. Simpan isn't pressed: the sentence has
  // to follow the typing alone.
  for (const digits of ['1', '0', '000']) await press(digits);
  screen.getByText('Belanja Rp 10.000 dapat poin senilai Rp 10.000');
});

test('an owner adds a level at which points come faster, and takes it away again', async () => {
  const { shop } = await openShop(server);
  await shop.owner.put('/v1/loyalty-programs', { per_idr: 10_000 });
  renderInTill(<MemberMoneyPanel />);
  await press('Tambah tingkat');
  // Saving without a name must stop at the message. The later save uses the sheet's defaults,
  // 1,000,000 and 1.5, which the row then shows.
  await press('Simpan');
  await screen.findByText('Isi nama tingkatnya dulu');
  fireEvent.change(screen.getByRole('textbox', { name: 'Nama tingkat' }), { target: { value: 'Emas' } });
  await press('Simpan');
  await screen.findByText('Sudah belanja Rp 1.000.000 · poin 1,5×');
  await press(/^Emas/);
  await press('Hapus tingkat');
  await screen.findByText('Hapus tingkat Emas?');
  // The same words name two buttons in turn: the first press, in the sheet, opens the question,
  // and this one confirms it.
  await press('Hapus tingkat');
  await waitFor(() => expect(screen.queryByText('Emas')).toBeNull());
});
