/*
 * Opens a stored percentage with a fraction, saves it under another name and checks that the value
 * comes through unchanged.
 */
import type { DiscountPreset } from '@meradin/wire/promo/discountPresets';
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { discountPresets } from '../../../server/src/promo/discountPresets';
import { openShop } from '../../session/shop.fixture';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { PresetSheet } from './PresetSheet';

const server = await startTillServer();

test('a discount of 12,5 % reads so when it is opened again, and stays so', async () => {
  const { shop } = await openShop(server);
  // The value is stored as text with a decimal point.
  const about = { name: 'Tetangga', kind: 'percent', value: '12.5', max_discount_minor: null };
  await shop.owner.post('/v1/discount-presets', about);
  const [preset] = shop.db.list(discountPresets);
  renderInTill(<PresetSheet preset={preset as DiscountPreset} onClose={() => undefined} />);
  // On the screen the same value has a comma.
  screen.getByText(/^12,5/);
  fireEvent.change(screen.getByRole('textbox', { name: 'Nama' }), { target: { value: 'Warga' } });
  fireEvent.click(screen.getByRole('button', { name: 'Simpan' }));
  // Only the name differs. Were the shown text saved instead, the value would now be "12,5".
  await waitFor(() =>
    expect(shop.db.list(discountPresets)).toMatchObject([{ name: 'Warga', value: '12.5' }]),
  );
});
