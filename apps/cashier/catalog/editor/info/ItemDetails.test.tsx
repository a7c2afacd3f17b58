/*
 * Checks that the reorder reminder in ItemDetails names the right unit beside its number. Each
 * case puts an item in the editor store, renders the details and reads the text of the tile's
 * button.
 */
import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { renderInTill } from '../../../testing/renderInTill';
import { aMenuItem } from '../../../till/menuItem.fixture';
import { editItem } from '../editorStore';
import { ItemDetails } from './ItemDetails';

test.each([
  ['an ingredient that is kept in grams', { is_sellable: false, base_unit_label: 'gram' }, '1 gram'],
  ['rice that is sold by the kilogram', { kind: 'weight', weight_unit_label: 'kg' }, '1 kg'],
  ['what is sold by the piece', {}, '1'],
] as const)('a reminder of one says one of what, for %s', (_, about, shown) => {
  // The case's own fields are spread last, so that 'weight' for the rice replaces the kind 'good'.
  // The store is filled before rendering, because ItemDetails takes its draft from there.
  editItem(
    aMenuItem('Gula', 0, { kind: 'good', is_inventory_tracked: true, reorder_threshold: 1, ...about }),
  );
  renderInTill(<ItemDetails />);
  expect(screen.getByRole('button', { name: 'Ingatkan kalau tinggal' }).textContent).toBe(shown);
});
