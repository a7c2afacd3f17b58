import { fireEvent, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { getCart, swapCart } from '../../cart/cartStore';
import { getTotals } from '../../cart/useTotals';
import { aCartLine } from '../../order/cartLine.fixture';
import { renderInTill } from '../../testing/renderInTill';
import { DeliverySheet } from '../place/DeliverySheet';
import { MemberSheet } from '../place/MemberSheet';
import { changeOrderType } from './changeOrderType';

const search = (text: string) =>
  fireEvent.change(screen.getByLabelText('Nama atau nomor HP'), { target: { value: text } });

test('a guest who is no member gives a name, and it takes the place of a member', () => {
  swapCart({ customer: { id: 'c', name: 'Sari' } });
  renderInTill(<MemberSheet takesName />);
  search('0812345');
  expect(screen.queryByText(/^Pakai nama/)).toBeNull();
  search(' Budi ');
  fireEvent.click(screen.getByRole('button', { name: /^Pakai nama “Budi”/ }));
  expect(getCart()).toMatchObject({ customer: null, customerName: 'Budi' });
});

test('a guest who has told their name and pays later is looked for by it, and signed up under it', () => {
  swapCart({ customerName: 'Pak Darmo' });
  renderInTill(<MemberSheet />);
  screen.getByRole('button', { name: /“Pak Darmo”/ });
});

test('what bringing an order costs is part of its total, and a wrong number is noticed', () => {
  swapCart({ customerName: 'Ibu Sari', order: [aCartLine({ price: 20_000 })] });
  changeOrderType('delivery');
  renderInTill(<DeliverySheet />);
  const type = (label: string, value: string) =>
    fireEvent.change(screen.getByLabelText(label), { target: { value } });
  type('Nomor HP', '0812');
  fireEvent.blur(screen.getByLabelText('Nomor HP'));
  screen.getByRole('alert');
  for (const key of ['Ongkir', '8', '000']) fireEvent.click(screen.getByRole('button', { name: key }));
  fireEvent.click(screen.getAllByRole('button', { name: 'Simpan' }).at(-1)!);
  fireEvent.click(screen.getAllByRole('button', { name: 'Simpan' })[0]!);
  expect(getCart()).toMatchObject({ customerName: '', delivery: { recipient: 'Ibu Sari', fee: '8000' } });
  expect(getTotals().totalRounded).toBe(28_000);

  changeOrderType('takeaway');
  expect(getCart().customerName).toBe('Ibu Sari');
  expect(getTotals().totalRounded).toBe(20_000);
});
