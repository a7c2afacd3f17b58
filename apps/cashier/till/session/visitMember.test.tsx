/*
 * Puts visits with different phone numbers into the cart and checks when a known customer is
 * offered as the member. An offer alone leaves the cart's customer empty; pressing it fills the
 * customer in, keeps the visit's other fields and removes the button.
 */
import type { ListedCustomer } from '@meradin/wire/customers/customers';
import { act, fireEvent, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { saveCachedCustomers } from '../../api/customers/customersCache';
import { getCart, swapCart } from '../../cart/cartStore';
import { renderInTill } from '../../testing/renderInTill';
import { newDropOff } from '../../titipan/intake/dropOff';
import { VisitMember } from './VisitMember';

const dewi = { id: 'dewi', name: 'Bu Dewi', phone: '+6281234567890' } as ListedCustomer;

test('a number that was given for a visit asks for its member, and only a press takes her', async () => {
  await saveCachedCustomers([dewi]);
  const visit = { bookingId: 'visit', customerName: 'Doni', paidToDate: 18_000 };
  // Each call replaces the whole cart, so no customer carries over from the number before.
  const come = (phone: string) => act(() => swapCart({ ...visit, leftDropOff: { ...newDropOff(), phone } }));
  renderInTill(<VisitMember />);
  come('081234567899');
  expect(screen.queryByRole('button')).toBeNull();
  // The same number as the stored +6281234567890, written with a leading 0 and dashes, so the
  // match can't be one of plain text.
  come('0812-3456-7890');
  expect(getCart().customer).toBeNull();
  fireEvent.click(screen.getByRole('button', { name: /Bu Dewi/ }));
  // What he has paid ahead still comes off the bill.
  expect(getCart()).toMatchObject({ ...visit, customer: { id: 'dewi' } });
  expect(screen.queryByRole('button')).toBeNull();
});
