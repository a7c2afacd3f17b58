import { act, fireEvent, renderHook, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { addPeople } from '../../server/src/sample/barber/people';
import { refreshOutletsCache } from '../api/outlet/outlets';
import { changeCart, getCart, swapCart } from '../cart/cartStore';
import { aCartLine } from '../order/cartLine.fixture';
import { NO_PLATFORM_ORDER } from '../order/salesPlatform';
import { openShop } from '../session/shop.fixture';
import { renderInTill, TillRoot } from '../testing/renderInTill';
import { startTillServer } from '../testing/startTillServer';
import { newDropOff } from '../titipan/intake/dropOff';
import { resetCartAfterPay } from './pay/resetCartAfterPay';
import { ChairsOfDay } from './queue/ChairsOfDay';
import { useCustomerOfToday } from './useCustomerOfToday';

const server = await startTillServer();

const gofood = { platform: 'gofood', platformOrder: { digits: '300', appTotal: null } } as const;
test.each([
  ['an hour later', 1, gofood],
  ['the next morning', 22, { platform: null, platformOrder: NO_PLATFORM_ORDER }],
])('an order of a platform without a dish, %s', (_, hours, left) => {
  const day = 86_400_000;
  // Ten in the morning in Jakarta.
  const begun = Math.ceil(Date.now() / day) * day + 3 * 3_600_000;
  vi.useFakeTimers({ toFake: ['Date'], now: begun });
  const first = renderHook(useCustomerOfToday, { wrapper: TillRoot });
  act(() => swapCart({ orderType: 'takeaway', ...gofood }));
  first.unmount();
  vi.setSystemTime(begun + hours * 3_600_000);
  renderHook(useCustomerOfToday, { wrapper: TillRoot });
  expect(getCart()).toMatchObject(left);
});

const budi = { id: 'budi', name: 'Budi' };
const dimas = { staffId: 'dimas', name: 'Dimas', kind: 'utama' } as const;
test.each([
  ['nothing', {}, null],
  ['a table', { table: { id: 'm1', code: 'M1' } }, budi],
  ['a barber whose chair was tapped', { servedBy: dimas, pickedOn: '2025-11-26' }, budi],
  [
    'a barber who only stayed chosen',
    { servedBy: dimas, pickedOn: '2025-11-26', stayedSince: '2025-11-26T10:00:00Z' },
    budi,
  ],
  ['a barber who works alone', { servedBy: dimas }, budi],
  ['an order', { order: [aCartLine()] }, budi],
  ['something that stays here', { dropOff: newDropOff() }, budi],
])('a member with %s, ten minutes later', (_, has, left) => {
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() });
  const wait = (minutes: number) => vi.setSystemTime(Date.now() + minutes * 60_000);
  act(() => swapCart({}));
  const { rerender } = renderHook(useCustomerOfToday, { wrapper: TillRoot });
  act(() => swapCart({ orderType: 'takeaway', customer: budi, ...has }));
  wait(9);
  rerender();
  expect(getCart().customer).toEqual(budi);
  wait(1);
  rerender();
  expect(getCart().customer).toEqual(left);
});

test.each([
  ['a barber', ['antrian', 'booking'], budi],
  ['a gym', ['member_bulanan'], null],
])('a member at %s who has written down nobody who serves, ten minutes later', async (_, modules, left) => {
  await openShop(server, { vertical: 'service', modules });
  await refreshOutletsCache();
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() });
  act(() => swapCart({}));
  const { rerender } = renderHook(useCustomerOfToday, { wrapper: TillRoot });
  act(() => swapCart({ customer: budi }));
  vi.setSystemTime(Date.now() + 10 * 60_000);
  rerender();
  expect(getCart().customer).toEqual(left);
});

function Chairs() {
  useCustomerOfToday();
  return <ChairsOfDay />;
}

test.each([
  ['a gym where a trainer stayed chosen', ['member_bulanan'], false, null],
  ['a gym where a trainer was chosen for them', ['member_bulanan'], true, budi],
  ['a barber who stayed chosen and sells memberships', ['antrian', 'member_bulanan'], false, budi],
])('a member at %s, ten minutes later', async (_, modules, isForThem, left) => {
  const { shop } = await openShop(server, { vertical: 'service', modules });
  addPeople({ ...shop, owner: shop.owner.user, now: new Date() });
  await refreshOutletsCache();
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() });
  const { rerender } = renderInTill(<Chairs />);
  const tapChair = async () => fireEvent.click(await screen.findByRole('button', { name: /^Tempat Andi/ }));
  await tapChair();
  const membership = aCartLine({ cls: 'member' });
  act(() => resetCartAfterPay({ ...getCart(), order: [membership] }));
  act(() => changeCart((cart) => ({ ...cart, customer: budi })));
  if (isForThem) await tapChair();
  vi.setSystemTime(Date.now() + 10 * 60_000);
  rerender(<Chairs />);
  expect(getCart()).toMatchObject({ customer: left, servedBy: { name: 'Andi' } });
});
