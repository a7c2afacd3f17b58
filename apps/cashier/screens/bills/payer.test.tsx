/*
 * Checks the page of bills for a payer whose month was paid on account and who still owes half of
 * it. Each test starts from `openPayer`, which writes the course, the payment and the debt, signs
 * in, fills the caches and draws the page. From there the tests look at three things: where the
 * debt is paid, when the server is asked about a payer, and what becomes of an order that lies at
 * the till.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { expect, test, vi } from 'vitest';
import { courseEnrolments, coursePayments } from '../../../server/src/courses/rows';
import { debts } from '../../../server/src/customers/debts';
import { aCustomer, aPlan } from '../../../server/src/membership/gym.fixture';
import { outlets } from '../../../server/src/outlet/outlets';
import { saveCachedCustomers } from '../../api/customers/customersCache';
import { refreshCustomersCache } from '../../api/customers/followCustomers';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { emptyCart } from '../../cart/cart';
import { getCart, swapCart } from '../../cart/cartStore';
import { refreshCatalog } from '../../catalog/catalogStore';
import { requestedMember } from '../../customers/book/memberRequest';
import { aCartLine } from '../../order/cartLine.fixture';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { loadParkedOrders } from '../../submit/parkedOrders';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { BillsView } from './BillsView';

const server = await startTillServer();

/** January is paid, and half of it is on account. */
async function openPayer(width = 1280) {
  // Only the date is faked. Timers stay real, because `findBy` and `waitFor` need them to try
  // again.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-01-12T12:00:00+07:00') });
  // The page takes its layout from this width. 1280 is the default, and the test that opens the
  // payer by hand passes 390.
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width, height: 800, scale: 1, fontScale: 1 });
  const { shop, person } = await openShop(server);
  const { db, owner } = shop;
  const outlet = db.update(outlets, shop.outlet.id, { vertical: 'service', modules: ['member_bulanan'] });
  const { id: course_item_id } = aPlan(db, { billing: 'monthly_due', due_day: 10 }, 400_000);
  const rina = aCustomer(db, 'Ibu Rina');
  const row = db.insert(courseEnrolments, {
    outlet_id: outlet.id,
    course_item_id,
    participant_customer_id: rina,
    payer_customer_id: rina,
    joined_on: '2027-01-02',
    first_month: '2027-01',
    stop_month: null,
    skipped_months: [],
  });
  // The customer's id is borrowed as the order's id. The debt names the same one as
  // `source_order_id`, and this ties the debt to the month.
  const sale = { enrolment_id: row.id, order_id: rina, order_item_id: null, amount_minor: 400_000 };
  db.insert(coursePayments, { ...sale, month: '2027-01', paid_on: '2027-01-05' });
  // 400.000 less the 200.000 paid leaves the 'Utang Rp 200.000' that the tests look for.
  db.insert(debts, {
    created_at: '2027-01-05T03:00:00Z',
    source_order_id: rina,
    customer_id: rina,
    outlet_id: outlet.id,
    amount_minor: 400_000,
    paid_minor: 200_000,
    notes: '',
    actor_user_id: owner.user.id,
    over_ceiling: false,
  });
  await signInWith(person, '1234');
  await saveCachedOutlets([outlet]);
  await refreshCatalog();
  await refreshCustomersCache();
  // The cart lives in a store outside the component, so it is emptied before the page is drawn.
  swapCart(emptyCart);
  renderInTill(<BillsView />);
  return { outlet, rina };
}

test('who has paid a month on account isn’t settled, and what they owe is paid on their page, not with the months', async () => {
  const { rina } = await openPayer();
  await screen.findByText('Utang Rp 200.000');
  screen.getByRole('button', { name: /^Bayar Rp 400.000/ });
  fireEvent.click(screen.getByRole('button', { name: 'Bayar utang Rp 200.000' }));
  // The press has to leave a request for the member's page. That page isn't drawn here, so the
  // request is all there is to see.
  expect(requestedMember.get()?.id).toBe(rina);
});

test('the server is asked for a family of long ago once somebody opens it, not for each in the list', async () => {
  const { rina } = await openPayer(390);
  await screen.findByText('Utang Rp 200.000');
  // The spy only records: without an implementation of its own it lets each request through to the
  // server, which the last step needs.
  const asked = vi.spyOn(globalThis, 'fetch');
  // Emptied after the page is drawn, so the list has to go on without the cached customer and
  // still send no request with her id.
  await act(() => saveCachedCustomers([]));
  expect(asked.mock.calls.filter(([address]) => String(address).includes(rina))).toEqual([]);
  fireEvent.click(screen.getByRole('button', { name: /Ibu Rina/ }));
  // The cache is empty by now, so the debt shown here has to come from the server.
  await screen.findByRole('button', { name: 'Bayar utang Rp 200.000' });
});

test('what lies at the till while somebody pays a month is on hold, and the cashier is told so', async () => {
  const { outlet, rina } = await openPayer();
  // Waits until the month is the only line, so the second call also proves that the book has left
  // the cart.
  const pay = async () => {
    fireEvent.click(await screen.findByRole('button', { name: /^Bayar Rp 400.000/ }));
    await waitFor(() => expect(getCart().order.map(({ price }) => price)).toEqual([400_000]));
  };
  await pay();
  // The cart was empty before the first payment, so there was nothing to put on hold and nothing
  // to tell.
  expect(screen.queryByText('Yang belum dikirim disimpan dulu')).toBeNull();
  const book = aCartLine({ name: 'Buku' });
  // The order belongs to the payer herself, and is put aside even so. Only an enrolment may join
  // an order that is there; a month paid by itself starts a new one.
  act(() => swapCart({ ...emptyCart, customer: { id: rina, name: 'Ibu Rina' }, order: [book] }));
  await pay();
  await screen.findByText('Yang belum dikirim disimpan dulu');
  // Just the book is parked. The month from the first payment went when the cart was swapped, and
  // must not turn up here.
  expect(loadParkedOrders(outlet.id).map(({ order }) => order.map(({ name }) => name))).toEqual([['Buku']]);
});
