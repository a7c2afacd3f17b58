/*
 * Renders the detail sheet for one round with two packages of the same name, one of them split
 * over two stations, and checks the order of the words on screen.
 */
import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { renderInTill } from '../../testing/renderInTill';
import { groupRounds } from '../board/rounds';
import { aRow } from '../board/rows.fixture';
import { KitchenRoundDetailSheet } from './KitchenRoundDetailSheet';

const nothing = () => {};
/**
 * Rows with the same parent belong to one package; the name alone can't tell them apart.
 */
const part = (item_id: string, parent_order_item_id: string, kitchen_station?: string) =>
  aRow({ item_id, parent_order_item_id, parent_bundle_name: 'Paket Hemat', kitchen_station });

test('a package has its name above its dishes, and the same number at each station', () => {
  const rows = [
    part('Soto', 'a'),
    part('Sate', 'b'),
    aRow({ item_id: 'Lumpia' }),
    part('Es Teh', 'b', 'Bar'),
  ];
  renderInTill(
    <KitchenRoundDetailSheet
      round={groupRounds(rows, '')[0]!}
      changes={new Map()}
      offline={false}
      isWaiting={() => false}
      onSiap={nothing}
      onReprint={undefined}
      onClose={nothing}
    />,
  );
  // Matches whole texts only, in document order. Sate and Es Teh share parent 'b', so "Paket Hemat
  // 2" has to come back under Bar.
  const shown = screen.getAllByText(/^(Paket Hemat \d|Soto|Sate|Lumpia|Es Teh|Bar)$/);
  expect(shown.map(({ textContent }) => textContent)).toEqual([
    'Paket Hemat 1',
    'Soto',
    'Paket Hemat 2',
    'Sate',
    'Lumpia',
    'Bar',
    'Paket Hemat 2',
    'Es Teh',
  ]);
});
