import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { renderInTill } from '../testing/renderInTill';
import { PutAsideNote, StockReadouts } from './StockReadouts';
import type { StockEntry } from './stockDraft';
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

test.each([
  ['has never been counted', true, 'Baru dibeli? Pilih “Masuk”', 'Tercatat 5 pcs'],
  ['was counted before', false, 'Tercatat 5 pcs', 'Baru dibeli? Pilih “Masuk”'],
])('whoever counts what %s reads what to do with what is new', (_, neverCounted, said, other) => {
  const size = { neverCounted, quantity: 5, putAside: 0 } as StockSize;
  const entry = {
    intent: 'count',
    text: '',
    price: '',
    unit: { label: 'pcs', factor: 1 },
  } as never as StockEntry;
  renderInTill(
    <StockReadouts row={{} as StockRow} size={size} entry={entry} active="quantity" onField={() => {}} />,
  );
  screen.getByText(said);
  expect(screen.queryByText(other)).toBeNull();
});
