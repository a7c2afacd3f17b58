/*
 * Covers answers that arrive late or not at all. In the first two tests the server stores what was
 * sent but its answer is dropped, and a second save must change that same row instead of adding
 * another. In the third, an offer is pressed while its code is still being fetched, and the code
 * must survive the save.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { discountPresets } from '../../../server/src/promo/discountPresets';
import { promotions } from '../../../server/src/promo/promotionRows';
import { refreshPromotions } from '../../api/promo/promotions';
import { openShop } from '../../session/shop.fixture';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { PresetSheet } from './PresetSheet';
import { PromoView } from './PromoView';

const server = await startTillServer();

const press = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }));
const call = (field: string, value: string) =>
  fireEvent.change(screen.getByRole('textbox', { name: field }), { target: { value } });
/**
 * Opens the number field by its button and types through key events on the body: '10' is sent as
 * 1, 0, Enter.
 */
function enter(field: string, digits: string) {
  press(new RegExp(`^${field}`));
  for (const key of [...digits, 'Enter']) fireEvent.keyDown(document.body, { key });
}

test('a discount that was changed after its answer got lost is the one that was typed last', async () => {
  const { shop } = await openShop(server);
  renderInTill(<PresetSheet preset={null} onClose={() => undefined} />);
  call('Nama', 'Tetanga');
  enter('Berapa persen', '10');
  // Only the first request loses its answer, so the second save gets through.
  server.fail('/v1/discount-presets', { dropAnswer: true }, { times: 1 });
  press('Simpan');
  // The name is corrected only after the failure has been shown.
  await screen.findByRole('alert');
  call('Nama', 'Tetangga');
  press('Simpan');
  await screen.findByText('Tetangga siap dipakai kasir');
  // One row with the corrected name: the retry neither added a second discount nor kept the first
  // spelling.
  expect(shop.db.list(discountPresets)).toMatchObject([{ name: 'Tetangga', value: '10' }]);
});

test('so is an offer', async () => {
  const { shop } = await openShop(server);
  renderInTill(<PromoView />);
  fireEvent.click(screen.getByTestId('promo-create'));
  fireEvent.click(screen.getByTestId('promo-kind-percent_off'));
  enter('Berapa persen', '10');
  call('Nama di struk', 'Promo Sore');
  server.fail('/v1/promotions', { dropAnswer: true }, { times: 1, method: 'POST' });
  press('Simpan');
  // The offer is stored although the till got no answer.
  await waitFor(() => expect(shop.db.list(promotions)).toHaveLength(1));
  // The 15 must be typed after the first save has had its effect on the editor, which shows in
  // this button going away.
  await waitFor(() => expect(screen.queryByRole('button', { name: 'Jenis promo lain' })).toBeNull());
  enter('Berapa persen', '15');
  press('Simpan');
  await waitFor(() => expect(screen.queryByLabelText('Nama di struk')).toBeNull());
  expect(shop.db.list(promotions)).toMatchObject([{ internal_name: 'Promo Sore', value: { percent: 15 } }]);
});

test('an offer that is opened before its code is known keeps it, whatever else is changed', async () => {
  const { shop } = await openShop(server);
  const offer = {
    internal_name: 'Sore sepuluh',
    name_localized: {},
    kind: 'percent_off',
    value: { percent: 10 },
  };
  const coded = {
    ...offer,
    conditions: { day_of_week: [1, 2] },
    requires_coupon_code: true,
    coupon_code: 'SORE10',
  };
  await shop.owner.post('/v1/promotions', coded);
  await refreshPromotions();
  // Set after the refresh, so the row is there at once while the read that brings the code takes
  // 300 ms.
  server.fail('/v1/promotions', { delay: 300 }, { method: 'GET' });
  renderInTill(<PromoView />);
  press(/^Sore sepuluh/);
  // The editor opens only when that read is done, hence the wait.
  fireEvent.click(await screen.findByTestId('promo-times'));
  expect(screen.getByDisplayValue('SORE10')).toBeTruthy();
  press('Jumat');
  press('Simpan');
  await waitFor(() => expect(screen.queryByLabelText('Nama di struk')).toBeNull());
  // Friday joins the two days as 5, and the code is still the one that was stored.
  expect(shop.db.list(promotions)).toMatchObject([
    { conditions: { day_of_week: [1, 2, 5] }, requires_coupon_code: true, coupon_code: 'SORE10' },
  ]);
});
