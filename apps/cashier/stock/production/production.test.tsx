import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import type { ReactNode } from 'react';
import { Dimensions } from 'react-native';
import { afterEach, expect, test, vi } from 'vitest';
import { addIngredients } from '../../../server/src/sample/ingredients';
import { addMenu } from '../../../server/src/sample/menu';
import { addRecipes } from '../../../server/src/sample/recipes';
import { addOrder } from '../../../server/src/stock/purchaseOrders';
import { productionRuns } from '../../../server/src/stock/recipes/productionRows';
import { suppliers } from '../../../server/src/stock/suppliers';
import { clearAllCaches } from '../../api/clearCaches';
import { refreshOpenOrders } from '../../api/stock/purchaseOrders';
import { ToastHost } from '../../kit/toast/ToastHost';
import { SessionContext } from '../../session/SessionContext';
import { anAccount, openShop } from '../../session/shop.fixture';
import { enterAsOwner, lockStaff } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { StockView } from '../StockView';
import { openStockPlace } from '../stockPlace';
import { ProductionView } from './ProductionView';

const server = await startTillServer();
afterEach(async () => {
  await clearAllCaches();
  await lockStaff();
});

const press = async (name: string | RegExp) =>
  fireEvent.click(await screen.findByRole('button', { name, busy: false }));

/** A café that boils its own syrup. */
async function openCafe(view: ReactNode) {
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
  const { shop } = await openShop(server);
  const sample = { db: shop.db, outlet: shop.outlet, owner: shop.owner.user, now: new Date() };
  for (const add of [addMenu, addIngredients, addRecipes]) add(sample);
  renderInTill(
    <SessionContext value={{ session: enterAsOwner(anAccount(shop)), signOutForKitchen: vi.fn() }}>
      {view}
      <ToastHost />
    </SessionContext>,
  );
  return shop;
}

test('a batch is noted once though the answer got lost, and says first what is missing', async () => {
  await openCafe(<ProductionView />);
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

test('syrup that comes to the shelf was cooked, unless it was ordered', async () => {
  const shop = await openCafe(<StockView />);
  await press(/^Krim Kental, /);
  await press('Masuk');
  await screen.findByRole('button', { name: 'Yang masuk, 0 L' });
  await press(/^Gula Aren Cair, /);
  // Nor does its pad go on with what came before.
  await screen.findByRole('button', { name: 'Ada di rak, 0 L' });
  await press('3');
  await press('Masuk');
  await press('2');
  await press('Catat produksi');
  await screen.findByText(/^2 L Gula Aren Cair dicatat/);

  const { id: supplier_id } = shop.db.insert(suppliers, { name: 'Pasar Senen' });
  const { item_variant_id } = shop.db.first(productionRuns, {})!;
  const lines = [{ item_variant_id, quantity_ordered: '4000' }];
  addOrder(shop.db, { outlet_id: shop.outlet.id, supplier_id, lines });
  await act(() => refreshOpenOrders(shop.outlet.id));
  act(() => openStockPlace('shelf'));
  await press(/^Gula Aren Cair, .*4 L sudah dipesan, 6,5 L$/);
  // The count that was typed before is gone.
  await screen.findByRole('button', { name: 'Ada di rak, 0 L' });
  await press('Masuk');
  await screen.findByRole('button', { name: 'Diterima, 0 L' });
});
