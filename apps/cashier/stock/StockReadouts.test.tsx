import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { renderInTill } from '../testing/renderInTill';
import { PutAsideNote } from './StockReadouts';
import type { StockRow, StockSize } from './stockRows';

test.each([
  ['before anything is typed', null, false],
  ['with fewer than are kept', 1, true],
  ['with all that are kept', 2, false],
])('goods that are kept for customers are asked for %s', (_, counted, isAlert) => {
  const size = { putAside: 2 } as StockSize;
  renderInTill(<PutAsideNote row={{} as StockRow} size={size} counted={counted} />);
  screen.getByText('Hitung juga 2 pcs yang disimpan untuk pelanggan');
  expect(screen.queryByRole('alert') !== null).toBe(isAlert);
});
