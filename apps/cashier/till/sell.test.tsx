import { fireEvent, screen } from '@testing-library/react';
import { beforeEach, expect, test } from 'vitest';
import { renderInTill } from '../testing/renderInTill';
import { swapCart } from './cartStore';
import { setMenu } from './menu';
import { SellView } from './SellView';

const product = (id: string, name: string, price: number, more = {}) => ({
  ...{ id, name, price, searchText: name.toLowerCase(), a: '#fff', b: '#eee' },
  ...more,
});

beforeEach(() => {
  swapCart({});
  setMenu({
    products: [
      product('latte', 'Kafe Latte', 28_000),
      product('donut', 'Donat Gula', 22_500),
      product('cake', 'Bolu Pandan', 20_000, { tempOutUntil: '2999-01-01T00:00:00Z' }),
    ],
    cats: ['Kopi', 'Kue'],
    categoryById: new Map([
      ['latte', 'Kopi'],
      ['donut', 'Kue'],
      ['cake', 'Kue'],
    ]),
  });
  renderInTill(<SellView />);
});

const tap = (name: RegExp) => fireEvent.click(screen.getByRole('button', { name }));
const order = () => screen.getByTestId('order-pane').textContent;

test('taps add up on one line, steps change it, and the total follows', () => {
  for (const name of [/^Kafe Latte/, /^Kafe Latte/, /^Donat Gula/, /^Kafe Latte/]) tap(name);
  expect(order()).toContain('84.000');
  expect(order()).toContain('TotalRp 106.500');

  fireEvent.click(screen.getAllByRole('button', { name: 'Kurangi satu' })[1]!);
  expect(order()).not.toContain('Donat Gula');
  expect(order()).toContain('TotalRp 84.000');
});

test('what is sold out stays in its place and says so', () => {
  tap(/^Bolu Pandan.*Habis/);
  expect(screen.getByText('Bolu Pandan sedang habis')).toBeTruthy();
  expect(order()).toContain('TotalRp 0');
});

test('a cleared order can be taken back, but not into the next one', () => {
  tap(/^Kafe Latte/);
  tap(/^Kosongkan/);
  tap(/^Urungkan/);
  expect(order()).toContain('TotalRp 28.000');

  tap(/^Kosongkan/);
  tap(/^Donat Gula/);
  tap(/^Urungkan/);
  expect(order()).toContain('TotalRp 22.500');
});
