/*
 * Renders the size sheet for a shirt in two sizes, one counted at 0 and one at 7, and checks what
 * each button says. The counts are booked on the server and read into the stock cache, while the
 * item goes straight into the catalog store; both have to be there before the sheet is drawn.
 */
import { screen } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';
import { addItem, itemVariants } from '../../../server/src/catalog/itemRows';
import { bookCount } from '../../../server/src/stock/ledger';
import { clearAllCaches } from '../../api/clearCaches';
import { refreshInventoryLevelsCache } from '../../api/stock/inventoryLevels';
import { buildCatalogMaps } from '../../catalog/catalogMaps';
import { catalogLoad } from '../../catalog/catalogStore';
import { projectCatalog } from '../../catalog/projectCatalog';
import { openShop } from '../../session/shop.fixture';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { SizeSheet } from './SizeSheet';

const server = await startTillServer();
afterEach(clearAllCaches);

test('guests hear which size is gone before they choose it', async () => {
  const { shop } = await openShop(server);
  const { db, outlet } = shop;
  const name = { name_localized: { 'id-ID': 'Kaus' }, unit_price_minor: 90_000 };
  const { id: item_id } = addItem(db, {
    ...name,
    kind: 'good',
    is_sellable: true,
    is_inventory_tracked: true,
  });
  // The 0 is booked as a real count. A size that nobody has counted would get no stock label at
  // all.
  for (const [size, counted] of Object.entries({ Kecil: 0, Besar: 7 })) {
    const { id: item_variant_id } = db.insert(itemVariants, {
      item_id,
      unit_price_minor: 90_000,
      name_localized: { 'id-ID': size },
    });
    bookCount(db, { outlet_id: outlet.id, item_variant_id, counted, at: new Date().toISOString() });
  }
  await refreshInventoryLevelsCache(outlet.id);
  const { item } = (await shop.owner.get(`/v1/items/${item_id}`)).body;
  catalogLoad.set({ status: 'ok', data: projectCatalog(buildCatalogMaps([item], []), 'id-ID') });

  renderInTill(<SizeSheet item={item} name="Kaus" />);
  const choices = screen.getAllByRole('button', { name: /^(Kecil|Besar)/ });
  // Only the empty size speaks of stock: 7 is above its minimum, so nothing is said. Non-breaking
  // spaces become plain ones to keep the expected texts readable.
  expect(choices.map(({ textContent }) => textContent!.replaceAll('\u00a0', ' '))).toEqual([
    'KecilStok 0Rp 90.000',
    'BesarRp 90.000',
  ]);
});
