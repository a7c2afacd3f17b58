import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { aCartLine } from '../../order/cartLine.fixture';
import { renderInTill } from '../../testing/renderInTill';
import { SplitRow } from './SplitRow';
import { EMPTY_PICK } from './splitPick';

test('a line costs what is left of it after its own discount, as it does on the bill', () => {
  const line = aCartLine({ name: 'Kue Sus', price: 4_000, qty: 3, lineDiscount: 2_000 });
  const source = { orderItemId: 'cake', line, mode: 'units' } as const;
  renderInTill(<SplitRow source={source} first pick={EMPTY_PICK} onPick={() => {}} onCut={() => {}} />);
  expect(screen.getByText('10.000')).toBeTruthy();
});
