/*
 * Runs the till against a started server and checks that the members are in its cache after it has
 * changed its outlet or got its first one. In both cases the data is read again in the background,
 * after the awaited call has gone on, so the tests wait for the cache instead of reading it once.
 */
import { waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { customers } from '../../../server/src/customers/rows';
import { outlets } from '../../../server/src/outlet/outlets';
import { getCachedCustomers } from '../../api/customers/customersCache';
import { forgetPairing } from '../../api/device/pairing';
import { preloadCashierData } from '../../api/preload';
import { startTillServer } from '../../testing/startTillServer';
import { setSession } from '../merchantSession';
import { anAccount, openShop } from '../shop.fixture';
import { findWorkplace } from './findWorkplace';
import { switchWorkplace } from './switchWorkplace';

const server = await startTillServer();

test('a till that goes to another outlet and back still knows the members', async () => {
  const { shop } = await openShop(server);
  shop.db.insert(customers, { name: 'Ani', tier: 'reguler', loyalty_points: 431, notes: '' });
  const second = shop.db.insert(outlets, { name: 'Kemang', vertical: 'fnb' });
  // The way back matters too: each switch clears the caches, so the members have to be fetched
  // anew both times.
  for (const { id } of [second, shop.outlet]) {
    expect(await switchWorkplace(shop.tenantId, id)).toEqual({ ok: true });
    await waitFor(() => expect(getCachedCustomers()).toMatchObject([{ name: 'Ani', loyalty_points: 431 }]));
  }
});

test('a new till knows them, too, though it was signed in before it had an outlet', async () => {
  const shop = await server.business({});
  shop.db.insert(customers, { name: 'Budi', tier: 'reguler', loyalty_points: 12, notes: '' });
  // findWorkplace returns at once for a paired device, so a leftover pairing would skip what is
  // tested here.
  await forgetPairing();
  await setSession(anAccount(shop));
  // This load comes before there is an outlet; the one that findWorkplace starts after pairing has
  // to make up for it.
  await preloadCashierData();
  await findWorkplace();
  await waitFor(() => expect(getCachedCustomers()).toMatchObject([{ name: 'Budi' }]));
});
