/*
 * Renders the sheet for an order of which nothing is paid, types a smaller sum on its keys, then
 * presses the full one and expects the button to follow.
 */
import { fireEvent, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { renderInTill } from '../../testing/renderInTill';
import { PayAheadSheet } from './PayAheadSheet';

test('all of it is paid after all, though another amount was typed first', async () => {
  const bill = { grand_total_minor: 72_800, balance_minor: 72_800, paid_minor: 0, awaited_minor: 0 };
  const goods = { order_id: 'order', outlet_id: 'outlet', nota_number: 'A-0142', customer_name: 'Rina' };
  renderInTill(<PayAheadSheet goods={{ ...goods, ...bill }} settings={null} onClose={() => {}} />);
  const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));
  for (const key of ['2', '0', '000']) press(key);
  // No `expect` is needed: `getByRole` throws unless exactly one button ends in that sum.
  screen.getByRole('button', { name: /Rp 20\.000$/ });
  press('72.800');
  expect(screen.getByRole('button', { name: /Rp 72\.800$/ })).toBeTruthy();
});
