import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { getCart, swapCart } from '../cart/cartStore';
import { NO_PLATFORM_ORDER } from '../order/salesPlatform';
import { TillRoot } from '../testing/renderInTill';
import { useCustomerOfToday } from './useCustomerOfToday';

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
