/*
 * Plays two ways into a course against a real till server: from the page of bills, and from a sale
 * in which the course was tapped first. Both write a shop with a monthly course into the database,
 * sign in and fill the till's caches before they draw anything. The first test then goes on with
 * one cart through several enrolments, so each step counts on what the step before has left.
 */
import { fireEvent, screen, waitFor, within } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { addItem, itemVariants } from '../../../server/src/catalog/itemRows';
import { aCustomer, aPlan } from '../../../server/src/membership/gym.fixture';
import { changeMemberSettings } from '../../../server/src/membership/memberSettings';
import { outlets } from '../../../server/src/outlet/outlets';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { changeCart, getCart } from '../../cart/cartStore';
import { refreshCatalog } from '../../catalog/catalogStore';
import { aCartLine } from '../../order/cartLine.fixture';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { loadParkedOrders } from '../../submit/parkedOrders';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { CourseForSheet } from '../../till/pay/CourseForSheet';
import { BillsView } from './BillsView';

/**
 * One server serves both tests, and each opens its shop through `openShop`.
 */
const server = await startTillServer();

test('whoever joins a course pays the first month and the registration, without a late fee', async () => {
  // In the last days of a month, the fees of the next one stand in the list as well.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-07-15T12:00:00+07:00') });
  const { shop, person } = await openShop(server);
  const outlet = shop.db.update(outlets, shop.outlet.id, {
    vertical: 'service',
    modules: ['member_bulanan'],
  });
  // Due on the 1st while today is the 15th, so this month is past its day when somebody joins. A
  // late fee of 25.000 would show as a third price in the cart below.
  aPlan(shop.db, { billing: 'monthly_due', due_day: 1, late_fee_minor: 25_000 }, 400_000);
  const fee = addItem(shop.db, {
    name_localized: { 'id-ID': 'Pendaftaran' },
    kind: 'service',
    is_sellable: true,
    unit_price_minor: 100_000,
  });
  shop.db.insert(itemVariants, { item_id: fee.id, unit_price_minor: 100_000 });
  // Names the item that is charged for joining. The expected 100.000 beside the month comes from
  // here.
  changeMemberSettings(shop.db, outlet.id, { expected_version: 0, kursus_registration_item_id: fee.id });
  aCustomer(shop.db, 'Ibu Rina');
  await signInWith(person, '1234');
  await saveCachedOutlets([outlet]);
  // Has to follow the rows and the sign-in, so that the catalogue the till reads holds both the
  // course and the registration.
  await refreshCatalog();
  renderInTill(<BillsView />);
  fireEvent.click(await screen.findByText('Peserta baru'));
  fireEvent.change(await screen.findByRole('textbox'), { target: { value: 'Ibu Rina' } });
  fireEvent.click(await screen.findByText('Ibu Rina'));
  await screen.findByText('Biaya pendaftaran');
  fireEvent.click(screen.getByRole('button', { name: /^Daftar/ }));
  // `sort()` without a comparator orders numbers as text. That gives the right order here because
  // both prices have six digits.
  await waitFor(() =>
    expect(
      getCart()
        .order.map(({ price }) => price)
        .sort(),
    ).toEqual([100_000, 400_000]),
  );
  expect(getCart().customer?.name).toBe('Ibu Rina');

  // Enrols a child of the same payer. It waits for the last dialog to go before it taps again, and
  // searches within the new sheet only, since the payer's name may stand on the page behind it too
  // and a query for one element fails on two.
  const enrolAgain = async (child: string) => {
    await waitFor(() => expect(screen.queryByRole('dialog', { name: 'Peserta baru' })).toBeNull());
    fireEvent.click(screen.getByText('Peserta baru'));
    const sheet = within(await screen.findByRole('dialog', { name: 'Siapa yang membayar?' }));
    fireEvent.change(await sheet.findByRole('textbox'), { target: { value: 'Ibu Rina' } });
    fireEvent.click(await sheet.findByText('Ibu Rina'));
    fireEvent.change(await sheet.findByRole('textbox'), { target: { value: child } });
    fireEvent.click(await sheet.findByRole('button', { name: /^Daftar Rp/ }));
  };
  const total = () => getCart().order.reduce((sum, { price, qty }) => sum + price * qty, 0);
  // Somebody serves the order from here on, so that the check on `people` means something: lines
  // for a month must stay without staff all the same.
  changeCart((cart) => ({ ...cart, servedBy: { staffId: 'rina', name: 'Rina', kind: 'utama' } }));
  await enrolAgain('Bima');
  // The same payer's new order is added to, not replaced: two months and two registrations, 2 ×
  // (400.000 + 100.000) = 1.000.000.
  await waitFor(() => expect(total()).toBe(1_000_000));
  expect(getCart().order.filter(({ kursus, people }) => kursus && people?.length)).toEqual([]);
  // Nothing was put aside for it, so there is neither a parked order nor a message.
  expect(loadParkedOrders(outlet.id)).toEqual([]);
  expect(screen.queryByText('Yang belum dikirim disimpan dulu')).toBeNull();
  // Somebody else's order, or a bill, is put aside.
  changeCart((cart) => ({ ...cart, customer: { id: 'other', name: 'Ibu Sinta' } }));
  // The cart now belongs to another customer, so this enrolment starts one of its own.
  await enrolAgain('Citra');
  // One month and one registration, 400.000 + 100.000. The 1.000.000 from before has left the cart
  // and is parked under the other name.
  await waitFor(() => expect(total()).toBe(500_000));
  expect(loadParkedOrders(outlet.id).map(({ customer }) => customer?.name)).toEqual(['Ibu Sinta']);
  await screen.findByText('Yang belum dikirim disimpan dulu');
  // Who pays what is ticked is asked for nothing else.
  fireEvent.click(await screen.findByRole('button', { name: /^Bayar Rp 1.200.000/ }));
  // The months of three enrolments, 3 × 400.000, and no registration. They take the place of the
  // 500.000 and aren't added to it, or the total would be 1.700.000.
  await waitFor(() => expect(total()).toBe(1_200_000));
});

test('a course that is tapped before anybody takes it is paid for who is enrolled on the spot', async () => {
  const { shop, person } = await openShop(server);
  const outlet = shop.db.update(outlets, shop.outlet.id, {
    vertical: 'service',
    modules: ['member_bulanan'],
  });
  const course = aPlan(shop.db, { billing: 'monthly_due', due_day: 1 }, 400_000);
  aCustomer(shop.db, 'Ibu Rina');
  await signInWith(person, '1234');
  await saveCachedOutlets([outlet]);
  await refreshCatalog();
  // The line is put in by hand and tied to the course by `itemId`. The sheet finds it again by the
  // line's id, 'fee'.
  changeCart((cart) => ({ ...cart, customer: null, order: [aCartLine({ id: 'fee', itemId: course.id })] }));
  // The sheet is drawn without the payment around it, so a mock takes the call that would lead on.
  const goOn = vi.fn();
  renderInTill(<CourseForSheet lineId="fee" goOn={goOn} />);
  fireEvent.click(await screen.findByText('Peserta baru'));
  fireEvent.change(await screen.findByRole('textbox'), { target: { value: 'Ibu Rina' } });
  fireEvent.click(await screen.findByText('Ibu Rina'));
  fireEvent.change(await screen.findByRole('textbox'), { target: { value: 'Alya' } });
  fireEvent.click(screen.getByRole('button', { name: 'Daftar' }));
  fireEvent.click(await screen.findByRole('button', { name: /^Untuk / }));
  // Checked without waiting: `goOn` has to be called within the press itself.
  expect(goOn).toHaveBeenCalled();
  // Still a single line, now with its participant. A second line beside the tapped one would
  // charge the course twice.
  expect(getCart().order.map(({ kursus }) => kursus?.participant?.name)).toEqual(['Alya']);
});
