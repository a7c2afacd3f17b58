/*
 * Renders one line counted in pieces and one sold by weight, and checks that each quantity is
 * written in its own form.
 */
import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { aCartLine } from '../order/cartLine.fixture';
import { renderInTill } from '../testing/renderInTill';
import { CardLines } from './CardLines';

test('tells pieces from weight', () => {
  const fish = { name: 'Ikan', qty: 2.5, qtyUnitLabel: 'ons' };
  renderInTill(<CardLines lines={[aCartLine({ id: 'a', qty: 3 }), aCartLine({ id: 'b', ...fish })]} />);
  expect(screen.getByText('3×')).toBeTruthy();
  expect(screen.getByText('2,5 ons')).toBeTruthy();
});
