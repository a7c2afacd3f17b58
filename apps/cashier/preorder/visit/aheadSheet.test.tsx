/*
 * Clicks through the sheet with two cakes in the cart and checks which deposit is remembered when
 * the way of paying changes. The cart lives in a shared store, so `orderCakes` has to run first in
 * each test to put a fresh one there.
 */
import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import { fireEvent, screen } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { beforeEach, expect, test, vi } from 'vitest';
import { getCart, swapCart } from '../../cart/cartStore';
import { aCartLine } from '../../order/cartLine.fixture';
import { renderInTill } from '../../testing/renderInTill';
import { AheadSheet } from './AheadSheet';
import { visitOf } from './visitOf';

beforeEach(() => {
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
});

const press = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }));
/**
 * Each cake has its own set of tabs, so the index picks the cake by its place in the cart.
 */
const pay = (cake: number, timing: string) =>
  fireEvent.click(screen.getAllByRole('tab', { name: timing })[cake]!);
const deposit = () => screen.getByRole('button', { name: /^DP Rp/ }).getAttribute('aria-label');

function orderCakes() {
  const preorderMark = { readyDate: '2027-01-08', payTiming: 'deposit' } as const;
  const cake = (name: string, price: number) => aCartLine({ id: name, name, price, preorderMark });
  swapCart({ order: [cake('Lapis', 250_000), cake('Tart', 80_000)], ahead: { name: 'Ani', deposit: null } });
  renderInTill(<AheadSheet onDone={() => {}} onClose={() => {}} />);
}

test('the deposit that was agreed on stays, up to what it is for, however each cake is paid', () => {
  orderCakes();
  for (const key of ['1', '0', '0', '000']) press(key);
  pay(1, 'Lunas');
  expect(deposit()).toBe('DP Rp 100.000');
  // Now only the Tart takes a deposit, so 100.000 is cut to its price of 80.000. The cut is not
  // stored: with the Lapis back on DP, 100.000 returns.
  pay(0, 'Lunas');
  pay(1, 'DP');
  expect(deposit()).toBe('DP Rp 80.000');
  pay(0, 'DP');
  expect(deposit()).toBe('DP Rp 100.000');
});

test('who pays all of it in full after all hasn’t agreed on a deposit for the next change of mind', () => {
  orderCakes();
  press('5');
  for (const cake of [0, 1]) pay(cake, 'Lunas');
  fireEvent.click(screen.getByTestId('preorder-go-on'));
  pay(0, 'DP');
  // The value counts hundredths of a percent: 5.000 is 50%, which makes 125.000 of the Lapis at
  // 250.000. Had the typed 5 survived, it would show here instead.
  const half = { dp_default_kind: 'pct', dp_default_value: 5_000 } as TitipanSettings;
  expect(visitOf(getCart(), half)!.figures.deposit).toBe(125_000);
});
