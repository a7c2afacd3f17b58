/*
 * Renders the till's order header and the parked view in turn and checks that the unpaid-bills
 * button in each opens the `openBills` sheet.
 */
import { fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { renderInTill } from '../../testing/renderInTill';
import { getOpenSheet } from '../sheets';
import { ParkedView } from './ParkedView';
import { ShopHeader } from './ShopHeader';

vi.mock('../../api/bills/tabs', async (original) => ({
  ...(await original<object>()),
  // A single tab with nothing but an id; the rest of the module stays real.
  useActiveTabs: () => [{ id: 'bill' }],
}));

test.each([
  ['the order', () => <ShopHeader compact />],
  ['what was put aside', () => <ParkedView />],
])('in a shop, %s leads to bills of which a rest is due', async (_, View) => {
  renderInTill(<View />);
  fireEvent.click(await screen.findByRole('button', { name: /^Belum dibayar/ }));
  expect(getOpenSheet()).toEqual({ kind: 'openBills' });
});
