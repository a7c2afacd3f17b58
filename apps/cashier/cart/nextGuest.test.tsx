import { act, waitFor } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';
import { setBoolPref } from '../api/outlet/settingsPrefs';
import { renderInTill } from '../testing/renderInTill';
import { changeCart, getCart, swapCart } from './cartStore';
import { useOwnOrderType } from './nextGuest';

const Till = () => {
  useOwnOrderType();
  return null;
};
afterEach(() => act(() => swapCart({})));

test('a till without seats sells to take away from the first order on', async () => {
  setBoolPref('orderType.dinein', false);
  renderInTill(<Till />);
  await waitFor(() => expect(getCart().orderType).toBe('takeaway'));
  // Who has been given a table all the same eats there.
  act(() => changeCart((cart) => ({ ...cart, orderType: 'dinein', table: { id: 't', code: 'T1' } })));
  expect(getCart().orderType).toBe('dinein');
  act(() => swapCart({}));
  await waitFor(() => expect(getCart().orderType).toBe('takeaway'));
});
