/*
 * Moves the current view back and forth to check which view is remembered and when it is used up.
 */
import { expect, test } from 'vitest';
import { getView, openView } from '../../shell/currentView';
import { beginInTill, leaveTill, visitTill } from './wayBack';

test('after a unit’s guests have ordered or paid, the cashier is back at the units', () => {
  openView('meja');
  visitTill('unit');
  // The way to the payment leads through the till as well.
  visitTill('unit');
  // Another bill's id leaves the memory alone, so 'meja' is still there for the next call.
  leaveTill('other');
  expect(getView()).toBe('kasir');
  leaveTill('unit');
  expect(getView()).toBe('meja');

  visitTill('unit');
  openView('stok');
  leaveTill('unit');
  // Whoever has left the till already stays where they are.
  expect(getView()).toBe('stok');
});

test('an order that was begun for somebody at the door leads back there once it is paid', () => {
  openView('checkin');
  beginInTill(7);
  leaveTill(null, 6);
  expect(getView()).toBe('kasir');
  leaveTill(null, 7);
  expect(getView()).toBe('checkin');
});
