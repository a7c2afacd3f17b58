import { addAmounts } from '@meradin/domain/money/amounts';
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { afterEach, expect, test, vi } from 'vitest';
import { orders, payments } from '../../../server/src/bills/rows';
import { stampMoves } from '../../../server/src/packs/stamps';
import { paymentMethods } from '../../../server/src/payment/paymentMethods';
import { promotions, promotionViews } from '../../../server/src/promo/promotionRows';
import { rentOut } from '../../../server/src/rental/hall.fixture';
import { addPromotion } from '../../../server/src/sample/promotions';
import { floorTables } from '../../../server/src/tables/tables';
import { aLine, anOrder, openTill } from '../../../server/src/testing/bills';
import { fetchActiveTabs } from '../../api/bills/tabsCache';
import { attachTabCustomer } from '../../api/bills/tabsChanges';
import { drain } from '../../api/outbox/drain';
import { refreshOutletsCache } from '../../api/outlet/outlets';
import { refreshPaymentMethodsCache } from '../../api/payment/paymentMethods';
import { reloadRentalConfig } from '../../api/rental/rentalConfig';
import { newClientEventId } from '../../api/write/clientEventId';
import { resumeTab } from '../../bills/resumeTab';
import { addLine } from '../../cart/cart';
import { changeCart, getCart, swapCart } from '../../cart/cartStore';
import { refreshCatalogCache } from '../../catalog/catalogStore';
import { ToastHost } from '../../kit/toast/ToastHost';
import type { NewCartLine } from '../../order/cartLine';
import { refreshRentalBoard, rentalNow } from '../../rental/session/rentalStore';
import { startRental } from '../../rental/session/rentalWrites';
import { SessionContext } from '../../session/SessionContext';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { getStaffSession, lockStaff } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { SellView } from '../SellView';
import { closeSheet, getOpenSheet } from '../sheets';

const server = await startTillServer();
afterEach(async () => {
  act(() => {
    closeSheet();
    swapCart({});
  });
  await lockStaff();
});

const press = async (name: string | RegExp, role = 'button') =>
  fireEvent.click((await screen.findAllByRole(role, { name })).at(-1)!);
const isThere = (name: string | RegExp, role = 'button') => screen.queryAllByRole(role, { name }).length > 0;
const type = async (...keys: string[]) => {
  for (const key of keys) await press(key);
};

/** Whoever plays stops with it. */
const PAY = /^(Stop & b|B)ayar Rp/;

async function openCafe() {
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
  const { shop, person } = await openShop(server, {
    pb1_rate: '10',
    default_service_charge_pct: '5',
    rounding_strategy: 'nearest_500',
  });
  const methods = ['cash', 'qris', 'tab'].map((method, at) => ({ method, enabled: true, display_order: at }));
  shop.db.insert(paymentMethods, { id: shop.outlet.id, methods });
  await refreshOutletsCache();
  await refreshPaymentMethodsCache(shop.outlet.id);
  await openTill(shop);
  await signInWith(person, '1234');
  return { ...shop, add };
}
type Cafe = Awaited<ReturnType<typeof openCafe>>;

const add = (name: string, price: number, more: Partial<NewCartLine> = {}) =>
  changeCart((cart) => {
    const line = { name, price, qty: 1, isOpenItem: true, openTaxable: true, ...more };
    return addLine(cart, line, newClientEventId()).cart;
  });

async function anItem({ owner }: Cafe, name: string, unit_price_minor: number, about: object) {
  const item = { name_localized: { 'id-ID': name }, unit_price_minor, ...about };
  const { id } = (await owner.post('/v1/items', item)).body.item;
  await refreshCatalogCache();
  return { itemId: id as string, isOpenItem: false };
}

async function member({ owner }: Cafe): Promise<string> {
  const { id, name } = (
    await owner.post('/v1/customers', { client_event_id: newClientEventId(), name: 'Budi' })
  ).body;
  const { orderId } = getCart();
  if (orderId) await attachTabCustomer(orderId, id, name);
  changeCart((cart) => ({ ...cart, customer: { id, name } }));
  return id;
}

/** What an order may have that its payment has to know of. */
const ORDERS: Record<string, (cafe: Cafe) => unknown> = {
  'a plain order': () => {},
  'an offer': ({ db }) => {
    const rule = { kind: 'percent_off', value: { percent: 5 } } as const;
    const { id } = addPromotion(db, ['Hemat', '', ''], rule);
    const definition = promotionViews(db)(db.get(promotions, id));
    changeCart((cart) => ({ ...cart, promotions: [{ id, definition }] }));
  },
  'a discount': () => changeCart((cart) => ({ ...cart, discount: { amount: 7_300, reason: 'Tetangga' } })),
  'a tip': () => changeCart((cart) => ({ ...cart, tip: 10_000 })),
  'money paid ahead': async ({ owner, outlet }) => {
    const lines = getCart().order.map(({ name, price }) =>
      aLine({ open_name: name, unit_price_minor: price, open_apply_pb1: true }),
    );
    const { order_id } = (await owner.post('/v1/orders', anOrder(outlet.id, { lines }))).body;
    const ahead = { client_event_id: newClientEventId(), method: 'cash', amount: 20_000 };
    await owner.post(`/v1/orders/${order_id}/partial-pay`, ahead);
    swapCart({});
    resumeTab((await fetchActiveTabs(outlet.id))[0]!);
  },
  'weighed goods': async (cafe) => {
    const kg = { kind: 'weight', weight_unit_label: 'kg' };
    add('Ikan', 120_000, { qty: 0.345, qtyUnitLabel: 'kg', ...(await anItem(cafe, 'Ikan', 120_000, kg)) });
  },
  'a full stamp card': async (cafe) => {
    const customer_id = await member(cafe);
    const at = new Date().toISOString();
    const visits = { kind: 'visit', stamps: 10, order_id: null, payment_id: null } as const;
    cafe.db.insert(stampMoves, { ...visits, customer_id, at });
    // Less than the card would pay, and not in whole coins.
    const massage = await anItem(cafe, 'Pijat', 46_300, { kind: 'service' });
    add('Pijat', 46_300, massage);
    const lineLocalId = getCart().order.at(-1)!.id;
    const stampReward = { lineLocalId, programId: 'card', clientEventId: newClientEventId(), value: 46_300 };
    const discount = { amount: 5_000, reason: 'Tetangga' };
    changeCart((cart) => ({ ...cart, discount, stampReward: { ...stampReward, cap: 50_000 } }));
  },
  'a game that runs': async ({ db, outlet }) => {
    const order = getCart().order;
    const table = db.insert(floorTables, { outlet_id: outlet.id, code: 'M1', cleaning_status: 'clean' });
    const { twoHours } = rentOut(db, outlet.id, [table.id]);
    await reloadRentalConfig();
    await startRental({
      outletId: outlet.id,
      tableId: table.id,
      mode: 'package',
      packageId: twoHours.id,
      nowSec: rentalNow(outlet.id),
    });
    await drain({ sendWhileOffline: true });
    await refreshRentalBoard(outlet.id);
    const [bill] = await fetchActiveTabs(outlet.id);
    resumeTab(bill!);
    changeCart((cart) => ({ ...cart, order: [...cart.order, ...order] }));
  },
};

const takeCash = async () => {
  await press('Uang pas');
  await press('Terima pembayaran');
};
const split = async () => {
  await press('Bagi bon');
  await screen.findByRole('tab', { name: 'Bagi rata' });
};

/** How its guests pay it. */
const WAYS: Record<string, (cafe: Cafe) => Promise<void>> = {
  'all at once': async () => {
    await press(PAY);
    await takeCash();
  },
  'in several ways': async () => {
    await press(PAY);
    await press('Beberapa cara', 'radio');
    await type('1', '0', '000');
    await press(/^Terima Rp/);
    await takeCash();
  },
  'in part, and later the rest': async ({ outlet }) => {
    await press('Bagi bon');
    await press('Tutup');
    await press(PAY);
    await press('Bayar sebagian');
    await type('1', '0', '000');
    await press(/^Terima/);
    await waitFor(() => expect(getOpenSheet()).toBeNull());
    const [bill] = await fetchActiveTabs(outlet.id);
    act(() => void resumeTab(bill!));
    await press(PAY);
    await takeCash();
  },
  'in equal shares': async () => {
    await split();
    if (isThere('Stop & bagi rata')) await press('Stop & bagi rata');
    await press('3 orang', 'radio');
    for (const last of [false, false, true]) {
      await press(last ? /^Bayar & tutup bon/ : PAY);
      await takeCash();
      if (!last) await press('Tamu berikutnya');
    }
  },
  'by item': async () => {
    await split();
    await press('Per item', 'tab');
    // An offer is for the whole order.
    if (isThere(/^Latte/, 'checkbox')) {
      await press(/^Latte/, 'checkbox');
      await press(PAY);
      await takeCash();
      await press('Tamu berikutnya');
    }
    await press('Tutup');
    await press(PAY);
    await takeCash();
  },
  'on account': async (cafe) => {
    if (!getCart().customer) await act(() => member(cafe));
    await press(PAY);
    await press(/^Utang/, 'radio');
    await press('Catat utang');
  },
};

/** Who takes an order up again chooses once more whether a card pays. */
const CASES = Object.keys(ORDERS)
  .flatMap((order) => Object.keys(WAYS).map((way) => [order, way]))
  .filter(([order, way]) => order !== 'a full stamp card' || way !== 'in part, and later the rest');

test.each(CASES)('%s, paid %s: as much as the order says, and all of it', async (order, way) => {
  const cafe = await openCafe();
  add('Latte', 28_300);
  add('Kue', 33_000);
  await ORDERS[order!]!(cafe);
  renderInTill(
    <SessionContext value={{ session: getStaffSession()!, signOutForKitchen: async () => {} }}>
      <SellView />
      <ToastHost />
    </SessionContext>,
  );
  const { db } = cafe;
  const taken = () => addAmounts(db.list(payments).map(({ amount }) => amount));
  const ahead = taken();
  const button = (await screen.findAllByRole('button', { name: PAY })).at(-1)!;
  const due = Number(button.textContent.replace(/\D/g, ''));
  await WAYS[way!]!(cafe);
  await screen.findByText(way === 'on account' ? 'Utang dicatat' : 'Lunas');
  if (way === 'all at once') {
    const shown = screen.getByText('Tanpa kembalian').nextSibling!.textContent!;
    expect(Number(shown.replace(/\D/g, ''))).toBe(due);
  }
  const byCard = db.list(payments, { method: 'stamp_card_reward' }).map(({ amount }) => amount);
  expect(taken() - ahead - addAmounts(byCard)).toBe(due);
  const bills = db.list(orders);
  expect(bills.filter(({ status }) => status !== 'closed')).toEqual([]);
  expect(addAmounts(bills.map(({ grand_total }) => grand_total))).toBe(taken());
});

test.each([{}, { payment_method: ['qris'] }])(
  'what was handed over before there was a bill is off the share of each guest: %o',
  async (conditions) => {
    const { db } = await openCafe();
    add('Makan', 78_000, { openTaxable: false });
    const { id } = addPromotion(db, ['Hemat', '', ''], {
      kind: 'percent_off',
      value: { percent: 5 },
      conditions,
    });
    const definition = promotionViews(db)(db.get(promotions, id));
    changeCart((cart) => ({ ...cart, promotions: [{ id, definition }] }));
    renderInTill(
      <SessionContext value={{ session: getStaffSession()!, signOutForKitchen: async () => {} }}>
        <SellView />
        <ToastHost />
      </SessionContext>,
    );
    await press(PAY);
    await press('Beberapa cara', 'radio');
    await press('Tunai', 'radio');
    await type('3', '0', '000');
    await press(/^Terima Rp/);
    await press('Tutup pembayaran');
    await split();
    const sum = (text: string) => Number(text.replace(/\D/g, ''));
    const left = sum((await screen.findByRole('heading', { name: /^Sisa Rp/ })).textContent);
    await press('2 orang', 'radio');
    await press(PAY);
    await takeCash();
    await press('Tamu berikutnya');
    await press(/^Bayar & tutup bon/);
    await takeCash();
    await screen.findByText('Lunas');
    const [inHand, first, last] = db.list(payments).map(({ amount }) => amount);
    expect({ inHand, left, isFair: Math.abs(first! - last!) <= 500 }).toEqual({
      inHand: 30_000,
      left: first! + last!,
      isFair: true,
    });
  },
);
