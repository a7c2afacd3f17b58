import type { NewOrder } from '@meradin/wire/bills/orders';
import { act, fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { orders } from '../../../server/src/bills/rows';
import { customers } from '../../../server/src/customers/rows';
import { aLine, anOrder } from '../../../server/src/testing/bills';
import { fetchActiveTabs } from '../../api/bills/tabsCache';
import { refreshOutletsCache, saveCachedOutlets } from '../../api/outlet/outlets';
import { resumeTab } from '../../bills/resumeTab';
import { getCart, swapCart } from '../../cart/cartStore';
import { getTotals } from '../../cart/useTotals';
import { aCartLine } from '../../order/cartLine.fixture';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { readDueBill } from '../pay/dueBill';
import { DeliverySheet } from '../place/DeliverySheet';
import { MemberSheet } from '../place/MemberSheet';
import { changeOrderType } from './changeOrderType';
import { GuestNameSheet } from './GuestNameSheet';

const server = await startTillServer();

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

test.each([
  ['a barber’s with members', ['antrian', 'member_bulanan'], ['Pakai nama “Rina”', 'Pilih Rina Sari']],
  ['a gym, where members come', ['member_bulanan'], ['Pilih Rina Sari', 'Pakai nama “Rina”']],
])('who is listed first at %s', async (_, modules, rows) => {
  const { shop } = await openShop(server, { vertical: 'service', modules });
  shop.db.insert(customers, { name: 'Rina Sari', tier: '', loyalty_points: 0, notes: '' });
  await refreshOutletsCache();
  renderInTill(<MemberSheet takesName />);
  search('Rina');
  await screen.findByRole('button', { name: /Rina Sari/ });
  const shown = screen.getAllByRole('button', { name: /^(Pilih|Pakai nama)/ });
  expect(shown.map((row) => row.getAttribute('aria-label'))).toEqual(rows);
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
  fireEvent.click(screen.getAllByRole('button', { name: 'Lanjut' }).at(-1)!);
  fireEvent.click(screen.getAllByRole('button', { name: 'Simpan' })[0]!);
  expect(getCart()).toMatchObject({ customerName: '', delivery: { recipient: 'Ibu Sari', fee: '8000' } });
  expect(getTotals().totalRounded).toBe(28_000);

  changeOrderType('takeaway');
  expect(getCart().customerName).toBe('Ibu Sari');
  expect(getTotals().totalRounded).toBe(20_000);
});

test('nobody types a fee for bringing what is all for another day, since none is charged', () => {
  const preorderMark = { readyDate: '2027-01-09', payTiming: 'pickup' } as const;
  const boxes = aCartLine({ name: 'Nasi Kotak', qty: 150, preorderMark });
  swapCart({ orderType: 'delivery', order: [boxes] });
  renderInTill(<DeliverySheet />);
  const fee = () => screen.queryByRole('button', { name: 'Ongkir' });
  expect(fee()).toBeNull();
  act(() => swapCart({ orderType: 'delivery', order: [boxes, aCartLine()] }));
  expect(fee()).not.toBeNull();
});

test('what the app of a platform shows can be put right while the kitchen cooks, and the discount follows', async () => {
  const { shop, person } = await openShop(server, { sales_platforms: ['gofood'] });
  await saveCachedOutlets([shop.outlet]);
  await signInWith(person, '1234');
  const ordered = {
    lines: [aLine({ unit_price_minor: 22_000 })],
    fulfillment_type: 'takeaway',
    sales_platform: 'gofood',
    platform_order_ref: 'F-5512',
    platform_app_total_minor: 2_000,
  } satisfies Partial<NewOrder>;
  const { order_id } = (await shop.owner.post('/v1/orders', anOrder(shop.outlet.id, ordered))).body;
  const [bill] = await fetchActiveTabs(shop.outlet.id);
  resumeTab(bill!);
  expect((await readDueBill())?.due).toBe(2_000);

  renderInTill(<GuestNameSheet />);
  fireEvent.change(screen.getByLabelText('No. pesanan'), { target: { value: '5521' } });
  for (const key of [/Total di aplikasi/, '2', '0', '000', 'Lanjut'])
    fireEvent.click((await screen.findAllByRole('button', { name: key })).at(-1)!);
  fireEvent.click(screen.getAllByRole('button', { name: 'Simpan' })[0]!);
  await vi.waitFor(() =>
    expect(shop.db.get(orders, order_id)).toMatchObject({
      sales_platform: 'gofood',
      platform_order_ref: 'F-5521',
      platform_app_total_minor: 20_000,
    }),
  );
  expect((await readDueBill())?.due).toBe(20_000);
});
