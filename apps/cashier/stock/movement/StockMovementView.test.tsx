/*
 * Runs the stock movement screen against a till server, to see that a booked loss can be opened
 * and read down to its reason, note and name. The goods and their count are written straight into
 * the shop's database, the loss goes through adjustInventory, and the rest happens on the rendered
 * screen.
 */
import { randomUUID } from 'node:crypto';
import { fireEvent, screen, within } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { expect, test, vi } from 'vitest';
import { addItem, itemVariants } from '../../../server/src/catalog/itemRows';
import { bookCount } from '../../../server/src/stock/ledger';
import { adjustInventory } from '../../api/stock/stockMovements';
import { showsOnlyLost } from '../../reports/stock/stockLosses';
import { SessionContext } from '../../session/SessionContext';
import { anAccount, openShop } from '../../session/shop.fixture';
import { enterAsOwner } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { StockMovementView } from './StockMovementView';

const server = await startTillServer();

test('an owner opens what was lost, and reads who threw it away and what they noted', async () => {
  // Fixes the window size, so the layout does not hang on what the test environment reports.
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
  const { shop } = await openShop(server);
  const bank = { name_localized: { 'id-ID': 'Power Bank' }, kind: 'good', unit_price_minor: 0 };
  const item = addItem(shop.db, { ...bank, is_sellable: true, is_inventory_tracked: true });
  const { id } = shop.db.insert(itemVariants, { item_id: item.id, unit_price_minor: 0 });
  const shelf = { outlet_id: shop.outlet.id, item_variant_id: id };
  bookCount(shop.db, { ...shelf, counted: 7, at: '2026-01-01T00:00:00.000Z' });
  const session = enterAsOwner(anAccount(shop));
  const lost = { ...shelf, movement_type: 'waste', quantity: '-1', reason: 'rusak' } as const;
  await adjustInventory({ ...lost, client_event_id: randomUUID(), note: 'Plastiknya digigit tikus' });

  // Set before rendering: rows can be pressed only while the screen shows losses alone, and the
  // button below is such a row.
  showsOnlyLost.set(true);
  renderInTill(
    <SessionContext value={{ session, signOutForKitchen: vi.fn() }}>
      <StockMovementView />
    </SessionContext>,
  );
  // The label joins the name, the lost quantity and the line. The reason accounts for the whole
  // piece, −1 + 1 = 0, so the waste is not told a second time.
  fireEvent.click(await screen.findByRole('button', { name: /^Power Bank, 1 pcs, Rusak 1 pcs/ }));
  const losses = within(await screen.findByTestId('stock-losses'));
  losses.getByText('Terbuang · Rusak');
  losses.getByText('Plastiknya digigit tikus');
  // The owner acted alone, so one name stands there without the wording for an approval.
  expect(losses.getByText(new RegExp(shop.owner.user.display_name)).textContent).not.toContain('disetujui');
});
