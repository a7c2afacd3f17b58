/*
 * Draws the pick sheet with two goods, one tracked by serial number and one not, and checks that
 * the remark about the missing number stands at the tracked one alone.
 */
import { screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { buildCatalogMaps } from '../../catalog/catalogMaps';
import { catalogLoad } from '../../catalog/catalogStore';
import { projectCatalog } from '../../catalog/projectCatalog';
import { renderInTill } from '../../testing/renderInTill';
import { aMenuItem } from '../../till/menuItem.fixture';
import { PickSheet } from './PickSheet';

test('of what is sold piece by piece, nobody thinks that its number stands on the order', async () => {
  const phone = aMenuItem('HP Bekas', 1_200_000, { kind: 'good', tracks_serials: true });
  const charger = aMenuItem('Charger', 55_000, { kind: 'good' });
  const data = projectCatalog(buildCatalogMaps([phone, charger], []), 'id-ID');
  // Filled before drawing, so that the sheet finds a loaded catalog.
  catalogLoad.set({ status: 'ok', data });
  renderInTill(<PickSheet title="Tambah" onPick={vi.fn()} onOwn={vi.fn()} onClose={vi.fn()} />);
  await screen.findByRole('button', { name: /HP Bekas.*Tanpa nomor/ });
  // Exactly one: the button above shows that it is the phone's, so the charger has none.
  expect(screen.getAllByText('Tanpa nomor')).toHaveLength(1);
});
