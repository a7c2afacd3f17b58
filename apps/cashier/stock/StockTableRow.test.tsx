import { levelsOf } from '@meradin/domain/stock/sizeLevel.fixture';
import { levelsToStockMap } from '@meradin/domain/stock/stockSnapshot';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { cleanup, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { renderInTill } from '../testing/renderInTill';
import { StockPad } from './StockPad';
import { StockTableRow } from './StockTableRow';
import { stockRows } from './stockRows';

const of = (qty: number) => ({ qty: String(qty) });

/** A size of which `kept` pieces lie beside the others, for some of the customers who wait for `wanted`. */
const size = (wanted: number, kept = 0, more: object = {}) => ({
  preorder_demand: of(wanted),
  reserved_for_preorders: of(kept),
  held_in_open_bills: of(kept),
  ...more,
});

function aRow(name: string, quantities: readonly number[], sizes: readonly object[]) {
  const item = { id: 'kopi', kind: 'good', is_sellable: true, is_inventory_tracked: true };
  const named = { ...item, name_localized: { 'id-ID': name } } as unknown as CatalogItem;
  const levels = levelsOf(...quantities).map((level, at) => ({
    ...level,
    last_movement_at: 'x',
    ...sizes[at],
  }));
  return stockRows([named], levelsToStockMap(levels), 'id-ID')[0]!;
}

test.each([
  ['Tisu', [38], [size(72)], ['Tisu, 72 dipesan pelanggan, 38 pcs']],
  ['Tisu', [38], [size(38)], ['Tisu, Cukup · 38 dipesan pelanggan, 38 pcs']],
  [
    'Senter',
    [7],
    [size(10, 1, { reorder_threshold: 2 })],
    ['Senter, 10 dipesan pelanggan, 1 disimpan, 6 pcs'],
  ],
  [
    'Lilin',
    [7],
    [size(7, 2, { reorder_threshold: 2 })],
    ['Lilin, Minimal 2 pcs · 7 dipesan pelanggan, 2 disimpan, 5 pcs'],
  ],
  [
    'Roti',
    [4],
    [size(9, 0, { reorder_threshold: 5 })],
    ['Roti, Menipis · minimal 5 pcs · 9 dipesan pelanggan, 4 pcs'],
  ],
  [
    'Kaos',
    [9, 3],
    [{}, size(5)],
    ['Kaos, 5 dipesan pelanggan, 12 pcs', 'Kaos S, Cukup, 9 pcs', 'Kaos M, 5 dipesan pelanggan, 3 pcs'],
  ],
])('%s with %j pieces says for whom there are too few', (name, quantities, sizes, told) => {
  const row = aRow(name, quantities, sizes);
  const about = { row, selected: false, expanded: false, coming: '', onPress: () => {} };
  renderInTill(
    <>
      <StockTableRow {...about} />
      {row.sizes.length > 1 &&
        row.sizes.map((size) => <StockTableRow key={size.label} {...about} size={size} />)}
    </>,
  );
  expect(screen.getAllByRole('button').map((one) => one.getAttribute('aria-label'))).toEqual(told);
});

test('the pad of a size says who waits for that one, and not for another', () => {
  const row = aRow('Kaos', [9, 3], [{}, size(5)]);
  const typing = { field: null, isTyped: false, turnTo: () => {}, begins: () => true, restore: () => {} };
  const about = { row, typing, onClose: () => {}, onNext: () => {}, onSaved: () => {}, onScan: () => {} };
  const told = row.sizes.map((size) => {
    renderInTill(<StockPad {...about} size={size} />);
    const text = screen.getByText(/^(Cukup|5 dipesan pelanggan)$/).textContent;
    cleanup();
    return text;
  });
  expect(told).toEqual(['Cukup', '5 dipesan pelanggan']);
});
