import { expect, test } from 'vitest';
import { getView, openView } from '../../shell/currentView';
import { leaveTill, visitTill } from './wayBack';

test('after a unit’s guests have ordered or paid, the cashier is back at the units', () => {
  openView('meja');
  visitTill('unit');
  // The way to the payment leads through the till as well.
  visitTill('unit');
  leaveTill('other');
  expect(getView()).toBe('kasir');
  leaveTill('unit');
  expect(getView()).toBe('meja');

  visitTill('unit');
  openView('stok');
  leaveTill('unit');
  expect(getView()).toBe('stok');
});
