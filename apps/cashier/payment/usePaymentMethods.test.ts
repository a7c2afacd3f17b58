/*
 * Mounts usePaymentMethods against a started till server and counts its draws. The device's copies
 * are filled first, so a change shows either as a new draw or as different group keys. A sheet
 * that is already open is compared with one that opens after the outlet has switched methods off.
 */
import { renderHook, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { refreshCustomPaymentMethodsCache } from '../api/payment/customPaymentMethods';
import { refreshPaymentMethodsCache } from '../api/payment/paymentMethods';
import { refreshPaymentMethodsCatalogCache } from '../api/payment/paymentMethodsCatalog';
import { openShop } from '../session/shop.fixture';
import { TillRoot } from '../testing/renderInTill';
import { startTillServer } from '../testing/startTillServer';
import { usePaymentMethods } from './usePaymentMethods';

const server = await startTillServer();

test('a sheet that opens is drawn anew only for a change: a way to pay that was switched off goes', async () => {
  const { owner, outlet } = (await openShop(server)).shop;
  const askAll = () =>
    Promise.all([
      refreshPaymentMethodsCache(outlet.id),
      refreshCustomPaymentMethodsCache(outlet.id),
      refreshPaymentMethodsCatalogCache(),
    ]);
  await askAll();
  let draws = 0;
  const open = () =>
    renderHook(
      () => {
        draws++;
        return usePaymentMethods().groups.map(({ key }) => key);
      },
      { wrapper: TillRoot },
    );
  const { result } = open();
  // Brings the same answers as before, so the count below has to stay at 1.
  await askAll();
  expect([draws, result.current]).toEqual([1, expect.arrayContaining(['cash', 'edc_card'])]);

  const path = `/v1/outlets/${outlet.id}`;
  const { methods } = (await owner.get(`${path}/payment-methods`)).body;
  const inCash = methods.map((each: { method: string }) => ({ ...each, enabled: each.method === 'cash' }));
  const switchOff = () => owner.patch(`${path}/payment-methods`, { methods: inCash });
  // The refresh changes the device's copy, yet the open sheet doesn't listen to it: the hook reads
  // configs while drawing, and nothing draws it.
  await switchOff();
  // Whoever has the sheet open may be charging a card.
  await askAll();
  expect([draws, result.current]).toEqual([1, expect.arrayContaining(['edc_card'])]);

  await owner.patch(`${path}/payment-methods`, { methods });
  await askAll();
  // Not followed by askAll: the copy still has the card while the server has cash alone, so the
  // next sheet starts with the card and drops it once its own refresh answers.
  await switchOff();
  const { result: next } = open();
  expect(next.current).toContain('edc_card');
  await waitFor(() => expect(next.current).toEqual(['cash']));
});
