import { waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { customers } from '../../../server/src/customers/rows';
import { outlets } from '../../../server/src/outlet/outlets';
import { getCachedCustomers } from '../../api/customers/customersCache';
import { startTillServer } from '../../testing/startTillServer';
import { openShop } from '../shop.fixture';
import { switchWorkplace } from './switchWorkplace';

const server = await startTillServer();

test('a till that goes to another outlet and back still knows the members', async () => {
  const { shop } = await openShop(server);
  shop.db.insert(customers, { name: 'Ani', tier: 'reguler', loyalty_points: 431, notes: '' });
  const second = shop.db.insert(outlets, { name: 'Kemang', vertical: 'fnb' });
  for (const { id } of [second, shop.outlet]) {
    expect(await switchWorkplace(shop.tenantId, id)).toEqual({ ok: true });
    await waitFor(() => expect(getCachedCustomers()).toMatchObject([{ name: 'Ani', loyalty_points: 431 }]));
  }
});
