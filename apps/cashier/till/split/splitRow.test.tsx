/*
 * Renders single rows of the split page and checks what can be read on them: the price after the
 * line's own discount, and what a package contains. The row gets just its own line, so the
 * package's contents have to be in the cart store before it renders.
 */
import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { swapCart } from '../../cart/cartStore';
import { aCartLine } from '../../order/cartLine.fixture';
import { renderInTill } from '../../testing/renderInTill';
import { SplitRow } from './SplitRow';
import { EMPTY_PICK } from './splitPick';

test('a line costs what is left of it after its own discount, as it does on the bill', () => {
  const line = aCartLine({ name: 'Kue Sus', price: 4_000, qty: 3, lineDiscount: 2_000 });
  const source = { orderItemId: 'cake', line, mode: 'units' } as const;
  renderInTill(<SplitRow source={source} first pick={EMPTY_PICK} onPick={() => {}} onCut={() => {}} />);
  // 3 × 4.000 is 12.000, less 2.000.
  expect(screen.getByText('10.000')).toBeTruthy();
});

test('two packages of one kind are told apart by what is in them', () => {
  const line = aCartLine({ id: 'pair', localId: 'pair', name: 'Paket Berdua', price: 40_000 });
  // Its parentLocalId is the localId of the package, which ties the two together.
  const drink = aCartLine({ id: 'tea', name: 'Es Teh', price: 0, parentLocalId: 'pair' });
  swapCart({ order: [line, drink] });
  const source = { orderItemId: 'pair', line, mode: 'units' } as const;
  renderInTill(<SplitRow source={source} first pick={EMPTY_PICK} onPick={() => {}} onCut={() => {}} />);
  expect(screen.getByText('Es Teh')).toBeTruthy();
});
