import { act, cleanup, fireEvent, screen } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { getCart, swapCart } from '../../cart/cartStore';
import { aCartLine } from '../../order/cartLine.fixture';
import { ParkedNote } from '../../shift/close/bills/ParkedNote';
import { forgetMoneyInHand, idsOf, keepMoneyInHand } from '../../submit/moneyInHand';
import { clearParkedOrders, loadParkedOrders, parkOnSwap, parkOrder } from '../../submit/parkedOrders';
import { renderInTill } from '../../testing/renderInTill';
import { getOpenSheet } from '../sheets';
import { chooseOrderType } from './changeOrderType';
import { Parked } from './Parked';
import { SwitchTypeSheet } from './SwitchTypeSheet';

vi.mock('../../api/outlet/useTillOutlet', () => ({
  useTillPairing: () => ({ outletId: 'shop' }),
  getTillOutlet: () => undefined,
  useTillOutlet: () => undefined,
}));

vi.mock('../../shift/close/bills/useSeatedNow', () => ({ useSeatedNow: () => [{ id: 'visit' }] }));

const tap = async (name: RegExp) => fireEvent.click(await screen.findByRole('button', { name }));
const waiting = () => loadParkedOrders('shop').map(({ order }) => order[0]?.name);

beforeEach(() => {
  clearParkedOrders('shop');
  forgetMoneyInHand('');
  swapCart({
    order: [aCartLine({ id: 'soup', name: 'Soto', price: 32_000 })],
    customerName: 'Budi',
    tip: 2_000,
  });
  parkOrder('shop', parkOnSwap(getCart())!);
  renderInTill(<Parked />);
});

test('an order that was thrown away by mistake comes back', async () => {
  await tap(/^Hapus pesanan/);
  expect(waiting()).toEqual([]);
  await tap(/^Urungkan/);
  expect(waiting()).toEqual(['Soto']);
});

test('the list says what was paid for an order already, and its bin what has to go back', async () => {
  const paid = { method: 'cash', amount: 6_000 };
  // Taken only with a sale, so none of it goes back.
  const balance = { method: 'stored_value', amount: 4_000 };
  const seen = { method: 'qris', amount: 5_000 };
  keepMoneyInHand(idsOf(loadParkedOrders('shop')[0]!), { parts: [paid, balance], seen });
  // Of an open bill, what comes to it isn't what was paid for.
  const tea = [aCartLine({ id: 'tea', name: 'Teh' })];
  keepMoneyInHand(idsOf({ order: tea }), { parts: [paid] });
  act(() =>
    parkOrder('shop', { ...loadParkedOrders('shop')[0]!, order: tea, bill: { orderId: 'b', lineIds: [] } }),
  );
  cleanup();
  renderInTill(<Parked />);
  await screen.findByText(/^Sudah dibayar Rp 10.000 · Sisa Rp 24.000 · /);
  expect(screen.queryAllByText(/^Sudah dibayar/)).toHaveLength(1);
  const bins = await screen.findAllByRole('button', { name: /^Hapus pesanan/ });
  fireEvent.click(bins.at(-1)!);
  await screen.findByText(/Kembalikan Rp 11.000 yang sudah dibayar pelanggan$/);
  await tap(/^Urungkan/);
  await screen.findByText(/^Sudah dibayar Rp 10.000 · Sisa Rp 24.000 · /);
});

test('the list and the end of the shift say what waits there to be paid, beside a full stamp card', async () => {
  swapCart({
    order: [aCartLine({ id: 'cut', name: 'Potong', price: 76_500 })],
    stampReward: {
      lineLocalId: 'cut',
      programId: 'card',
      clientEventId: 'reward',
      value: 20_000,
      cap: 20_000,
    },
  });
  act(() => {
    parkOrder('shop', parkOnSwap(getCart())!);
    swapCart({});
  });
  renderInTill(<ParkedNote outletId="shop" />);
  await screen.findByText(/^2 pesanan senilai Rp 90.500 /);
  for (const total of [/^Rp 34.000 · /, /^Rp 56.500 · /]) await screen.findByText(total);
});

test('the end of the shift also names what stands on the till still, but nobody who is named by their appointment', async () => {
  const cut = { order: [aCartLine({ id: 'cut', name: 'Potong', price: 40_000 })], customerName: 'Yanto' };
  swapCart(cut);
  renderInTill(<ParkedNote outletId="shop" />);
  await screen.findByText(/^1 pesanan senilai Rp 34.000 .* Di kasir masih ada pesanan Rp 40.000, /);
  act(() => swapCart({ ...cut, bookingId: 'visit' }));
  await screen.findByText(/^1 pesanan senilai Rp 34.000 [^.]*\.$/);
});

test('going on with a parked order puts the present one aside', async () => {
  swapCart({ order: [aCartLine({ id: 'tea', name: 'Teh' })] });
  await tap(/^Lanjutkan/);
  expect(getCart()).toMatchObject({ order: [{ name: 'Soto' }], customerName: 'Budi', tip: 2_000 });
  expect(waiting()).toEqual(['Teh']);
});

test('on a phone, an open bill is left for another type of order only after a question', async () => {
  const table = { id: 't4', code: '4' };
  swapCart({ orderId: 'bill', orderNumber: '12', table, order: [aCartLine({ id: 'tea', name: 'Teh' })] });
  act(() => void chooseOrderType('takeaway', 'shop', true));
  expect(getCart()).toMatchObject({ orderId: 'bill', orderType: 'dinein' });
  expect(getOpenSheet()).toEqual({ kind: 'switchType', to: 'takeaway' });
  renderInTill(<SwitchTypeSheet to="takeaway" />);
  await screen.findByRole('button', { name: 'Tetap di meja 4' });
  await tap(/^Pesanan baru/);
  expect(getCart()).toMatchObject({ orderId: null, orderType: 'takeaway', order: [] });
  expect(waiting()).toEqual(['Soto', 'Teh']);
});
