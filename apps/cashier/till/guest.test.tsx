/*
 * Types into the member search and checks when the typed text is offered as a plain name.
 */
import { fireEvent, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { renderInTill } from '../testing/renderInTill';
import { getCart, swapCart } from './cartStore';
import { MemberSheet } from './MemberSheet';

const search = (text: string) =>
  fireEvent.change(screen.getByLabelText('Nama atau nomor HP'), { target: { value: text } });

test('a guest who is no member gives a name, and it takes the place of a member', () => {
  swapCart({ customer: { id: 'c', name: 'Sari' } });
  renderInTill(<MemberSheet takesName />);
  // A phone number must not be offered as a name.
  search('0812345');
  expect(screen.queryByText(/^Pakai nama/)).toBeNull();
  search(' Budi ');
  fireEvent.click(screen.getByRole('button', { name: /^Pakai nama “Budi”/ }));
  // The spaces around Budi are gone, and Sari is no longer the customer: a cart has one or the
  // other.
  expect(getCart()).toMatchObject({ customer: null, customerName: 'Budi' });
});
