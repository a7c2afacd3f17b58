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
  screen.getByText('Hitung juga 2 pcs yang disimpan atau dipasang untuk pelanggan');
  expect(screen.queryByRole('alert') !== null).toBe(isAlert);
});

test.each([
  ['is new', true, 0, 'Baru dibeli? Pilih “Masuk”'],
  ['has just come in', true, 5, 'Belum dihitung'],
  ['was counted before', false, 5, 'Tercatat 5 pcs'],
])('whoever counts what %s reads what there is to know', (_, neverCounted, quantity, said) => {
  const size = { neverCounted, quantity, putAside: 0 } as StockSize;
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
  expect(screen.queryByText(/^Baru dibeli/) !== null).toBe(quantity === 0);
});
