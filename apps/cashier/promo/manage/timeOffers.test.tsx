import { fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { promotions } from '../../../server/src/promo/promotionRows';
import { rentOut } from '../../../server/src/rental/hall.fixture';
import { floorTables } from '../../../server/src/tables/tables';
import { refreshPromotions } from '../../api/promo/promotions';
import { reloadRentalConfig } from '../../api/rental/rentalConfig';
import { openShop } from '../../session/shop.fixture';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { PromoView } from './PromoView';

const server = await startTillServer();

async function openHall() {
  const { shop } = await openShop(server);
  const { db, outlet } = shop;
  const { id } = db.insert(floorTables, { outlet_id: outlet.id, code: 'M1', cleaning_status: 'clean' });
  rentOut(db, outlet.id, [id]);
  await shop.owner.patch('/v1/tenant/rental-feature', { rental_feature_enabled: true });
  await reloadRentalConfig();
  return shop;
}

const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));
const code = () => screen.queryByRole('textbox', { name: 'Kode' });

test('an offer on played time asks for no code, and takes none along that was typed for an order', async () => {
  const { db } = await openHall();
  renderInTill(<PromoView />);
  fireEvent.click(screen.getByTestId('promo-create'));
  fireEvent.click(screen.getByTestId('promo-kind-percent_off'));
  fireEvent.click(screen.getByTestId('promo-times'));
  fireEvent.change(code()!, { target: { value: 'MALAM20' } });
  expect(screen.queryByText('Cara bayar')).toBeTruthy();
  press('Jenis promo lain');
  fireEvent.click(await screen.findByTestId('promo-kind-time_percent_off'));
  fireEvent.click(screen.getByTestId('promo-times'));
  expect(code()).toBeNull();
  expect(screen.queryByText('Cara bayar')).toBeNull();
  fireEvent.click(screen.getByRole('button', { name: /^Berapa persen/ }));
  for (const key of ['2', '0', 'Enter']) fireEvent.keyDown(document.body, { key });
  fireEvent.change(screen.getByRole('textbox', { name: 'Nama di struk' }), { target: { value: 'Malam' } });
  press('Simpan');
  await waitFor(() =>
    expect(db.list(promotions)).toMatchObject([
      { scope: 'rental_time', requires_coupon_code: false, conditions: {} },
    ]),
  );
});

test('one that has a code already can lose it', async () => {
  const { db, owner } = await openHall();
  const offer = { internal_name: 'Malam', name_localized: {}, scope: 'rental_time', kind: 'percent_off' };
  const coded = { ...offer, value: { percent: 20 }, requires_coupon_code: true, coupon_code: 'MALAM20' };
  await owner.post('/v1/promotions', coded);
  await refreshPromotions();
  renderInTill(<PromoView />);
  fireEvent.click(await screen.findByText('Malam'));
  fireEvent.click(await screen.findByTestId('promo-times'));
  fireEvent.change(code()!, { target: { value: '' } });
  press('Simpan');
  await waitFor(() => expect(db.list(promotions)).toMatchObject([{ requires_coupon_code: false }]));
});
