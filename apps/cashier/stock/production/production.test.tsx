import { fireEvent, screen, waitFor } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { afterEach, expect, test, vi } from 'vitest';
import { items } from '../../../server/src/catalog/itemRows';
import { addIngredients } from '../../../server/src/sample/ingredients';
import { addMenu } from '../../../server/src/sample/menu';
import { addRecipes } from '../../../server/src/sample/recipes';
import { clearAllCaches } from '../../api/clearCaches';
import { ToastHost } from '../../kit/toast/ToastHost';
import { SessionContext } from '../../session/SessionContext';
import { anAccount, openShop } from '../../session/shop.fixture';
import { enterAsOwner, lockStaff } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { ProductionView } from './ProductionView';

const server = await startTillServer();
afterEach(async () => {
  await clearAllCaches();
  await lockStaff();
});

const press = async (name: string | RegExp) =>
  fireEvent.click(await screen.findByRole('button', { name, busy: false }));

async function aKitchen() {
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
  const { shop } = await openShop(server);
  const sample = { db: shop.db, outlet: shop.outlet, owner: shop.owner.user, now: new Date() };
  for (const add of [addMenu, addIngredients, addRecipes]) add(sample);
  return shop;
}

const openProduction = (shop: Awaited<ReturnType<typeof aKitchen>>) =>
  renderInTill(
    <SessionContext value={{ session: enterAsOwner(anAccount(shop)), signOutForKitchen: vi.fn() }}>
      <ProductionView />
      <ToastHost />
    </SessionContext>,
  );

test('what is sold by the kilogram is made by the kilogram', async () => {
  const shop = await aKitchen();
  const syrup = shop.db.list(items).find((item) => item.name_localized['id-ID'] === 'Gula Aren Cair')!;
  const byKilo = { kind: 'weight', weight_unit_label: 'kg', base_unit_label: null };
  shop.db.update(items, syrup.id, byKilo);
  openProduction(shop);
  await press('Gula Aren Cair');
  await screen.findByText('Berapa yang jadi? · 1× resep = 1.000 kg');
  screen.getByRole('button', { name: 'kg' });
});

test('a batch is noted once though the answer got lost, and says first what is missing', async () => {
  openProduction(await aKitchen());
  await press('Gula Aren Cair');
  await screen.findByText('Berapa yang jadi? · 1× resep = 1 L');
  await press('5');
  await screen.findByRole('button', { name: 'Catat, Gula Aren Batok kurang 1,75 kg' });
  await press('3× resep');
  await screen.findByRole('button', { name: 'Catat, Gula Aren Batok kurang 50 g' });
  // Instead of the three batches.
  await press('5');
  await screen.findByRole('button', { name: 'Catat, Gula Aren Batok kurang 1,75 kg' });
  await press('2× resep');
  server.fail('/v1/production-runs', { dropAnswer: true }, { times: 1, method: 'POST' });
  await press('Catat produksi');
  await press('Kirim lagi');
  await screen.findByText('2 L Gula Aren Cair dicatat · Rp 40,8 per ml');
  await waitFor(() =>
    expect(screen.getByRole('button', { name: 'Gula Aren Cair' }).textContent).toContain('6,5 L'),
  );
  await press('Urungkan');
  await waitFor(() =>
    expect(screen.getByRole('button', { name: 'Gula Aren Cair' }).textContent).toContain('4,5 L'),
  );
});
