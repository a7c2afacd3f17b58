import { fireEvent, screen, waitFor } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { beforeEach, expect, test, vi } from 'vitest';
import { orders, payments } from '../../../server/src/bills/rows';
import { paymentMethods } from '../../../server/src/payment/paymentMethods';
import { qrisCharges } from '../../../server/src/payment/qrisCharges';
import { aClose, aLine, anOrder, openTill } from '../../../server/src/testing/bills';
import { fetchActiveTabs } from '../../api/bills/tabsCache';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { refreshPaymentMethodsCache } from '../../api/payment/paymentMethods';
import { BillRow } from '../../bills/BillRow';
import { resumeTab } from '../../bills/resumeTab';
import { emptyCart } from '../../cart/cart';
import { swapCart } from '../../cart/cartStore';
import { decideCode } from '../../payment/qris/qris.fixture';
import { SessionContext } from '../../session/SessionContext';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { getStaffSession } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { closeSheet, getOpenSheet, openSheet } from '../sheets';
import { TillSheets } from '../TillSheets';
import { readDueBill } from './dueBill';
import { PaidSale } from './PaidSale';

const server = await startTillServer();
beforeEach(() => {
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
  closeSheet();
  swapCart(emptyCart);
});

const press = async (name: string | RegExp, role = 'button') =>
  fireEvent.click((await screen.findAllByRole(role, { name })).at(-1)!);
const coffee = aLine({ unit_price_minor: 45_000 });
const tea = aLine({ unit_price_minor: 15_000 });

/** A bill of 45.000 for which another till has made a code. */
async function billWithCode(takes = ['cash', 'qris_dynamic']) {
  const { shop, person } = await openShop(server);
  await saveCachedOutlets([shop.outlet]);
  await openTill(shop);
  await signInWith(person, '1234');
  const methods = takes.map((method, at) => ({
    method,
    enabled: true,
    display_order: at,
  }));
  shop.db.insert(paymentMethods, { id: shop.outlet.id, methods });
  await refreshPaymentMethodsCache(shop.outlet.id);
  const { owner } = shop;
  const { order_id } = (await owner.post('/v1/orders', anOrder(shop.outlet.id, { lines: [coffee] }))).body;
  const code = await owner.post('/v1/payments/midtrans/qris/charge', { order_id, amount: 45_000 });
  return {
    owner,
    path: `/v1/orders/${order_id}`,
    grow: () =>
      owner.post(`/v1/orders/${order_id}/lines`, { client_event_id: `more ${order_id}`, lines: [tea] }),
    async payCode() {
      server.gateway.decide(code.body.charge_id, 'settled');
      await vi.waitFor(async () =>
        expect((await owner.get(`/v1/orders/${order_id}`)).body.qris_arrived_minor).toBe(45_000),
      );
    },
    async endCodes() {
      const others = methods.filter(({ method }) => method !== 'qris_dynamic');
      shop.db.update(paymentMethods, shop.outlet.id, { methods: others });
      await refreshPaymentMethodsCache(shop.outlet.id);
    },
    bill: async () => (await fetchActiveTabs(shop.outlet.id))[0]!,
    async askForMoney() {
      resumeTab((await fetchActiveTabs(shop.outlet.id))[0]!);
      openSheet({ kind: 'pay', bill: (await readDueBill())! });
      return renderInTill(
        <SessionContext value={{ session: getStaffSession()!, signOutForKitchen: async () => {} }}>
          <TillSheets />
          <PaidSale width={480} />
        </SessionContext>,
      );
    },
    paid: () => shop.db.list(payments).map(({ method, amount }) => `${method} ${amount}`),
    heard: () => shop.db.first(qrisCharges, { order_id })!.status,
    status: () => shop.db.get(orders, order_id).status,
    toReturn: async () =>
      (await owner.get(`/v1/payments/qris-to-return?outlet_id=${shop.outlet.id}`)).body.rows,
  };
}

test('who has paid a code of another till owes only what came to the bill since', async () => {
  const { grow, payCode, bill, askForMoney, paid, toReturn } = await billWithCode();
  await payCode();
  await grow();
  const list = renderInTill(<BillRow bill={await bill()} isFirst onPress={() => {}} />);
  expect(list.container.textContent).toMatch(/QRIS Rp\s45\.000 sudah masuk.*Rp\s15\.000$/);
  list.unmount();

  await askForMoney();
  await screen.findByText(/QRIS Rp\s45\.000 sudah masuk/);
  await press('20.000');
  await press('Terima pembayaran');
  await screen.findByText('Lunas');
  expect(screen.getByTestId('paid-sale').textContent).toMatch(/Rp\s5\.000/);
  expect(paid()).toEqual(['qris_dynamic 45000', 'cash 15000']);
  expect(await toReturn()).toEqual([]);
});

test.each([
  ['closes as soon as anybody asks for money', true],
  ['does so, too, where no more codes are taken', false],
])('a bill that was paid in full by the code of another till %s', async (_, isCodeTaken) => {
  const { payCode, endCodes, askForMoney, paid, status } = await billWithCode([
    'cash',
    'qris',
    'qris_dynamic',
  ]);
  await payCode();
  if (!isCodeTaken) await endCodes();
  await askForMoney();
  await screen.findByText('Lunas');
  expect([status(), paid()]).toEqual(['closed', ['qris_dynamic 45000']]);
});

test('cash beside the open code of another till: one question, which ends the code', async () => {
  const { askForMoney, paid } = await billWithCode();
  await askForMoney();
  await press('Uang pas');
  await press('Terima pembayaran');
  await screen.findByText(/Masih ada QRIS/);
  expect(paid()).toEqual([]);
  await press('Akhiri QRIS, terima uangnya');
  await screen.findByText('Lunas');
  expect(paid()).toEqual(['cash 45000']);
  expect(server.gateway.list()[0]!.status).toBe('cancelled');
});

test('money seen beside the code of another till, of which nobody can hear, was paid by it', async () => {
  const { askForMoney, paid, toReturn, heard } = await billWithCode(['cash', 'qris', 'qris_dynamic']);
  await askForMoney();
  server.gateway.mood = { delaySeconds: 0, isDown: true };
  await press(/^QRIS/, 'radio');
  await press('Uang sudah masuk', 'checkbox');
  await press('Terima pembayaran');
  await press('Akhiri QRIS, terima uangnya');
  await screen.findByText('Lunas');
  server.gateway.mood = { delaySeconds: 0, isDown: false };
  server.gateway.decide(server.gateway.list()[0]!.id, 'settled');
  await waitFor(() => expect(heard()).toBe('settled'));
  expect([paid(), await toReturn()]).toEqual([['qris 45000'], []]);
});

test('a guest who pays the code while the cashier counts the cash gets the cash back', async () => {
  const { grow, payCode, askForMoney, paid } = await billWithCode();
  await grow();
  await askForMoney();
  await press('Uang pas');
  await payCode();
  await press('Terima pembayaran');
  await screen.findByText(/QRIS Rp\s45\.000 sudah masuk/);
  await press('Uang pas');
  await press('Terima pembayaran');
  await screen.findByText('Lunas');
  expect(paid()).toEqual(['qris_dynamic 45000', 'cash 15000']);
});

test('nobody is asked for money any more once another till has taken it', async () => {
  const { owner, path, askForMoney, bill } = await billWithCode();
  await askForMoney();
  await press(/^QRIS/, 'radio');
  await screen.findByRole('img', { name: /^Kode QRIS/ });
  await decideCode(async () => {
    server.gateway.decide(server.gateway.list()[0]!.id, 'cancelled');
    await vi.waitFor(async () => expect((await owner.get(`${path}/live-charge`)).status).toBe(404));
  });
  await screen.findByText(/diakhiri di kasir lain/);
  expect(screen.queryByRole('img', { name: /^Kode QRIS/ })).toBeNull();

  expect((await owner.post(`${path}/close-and-pay`, aClose([coffee]))).status).toBe(200);
  await bill();
  await waitFor(() => expect(getOpenSheet()).toBeNull());
});
