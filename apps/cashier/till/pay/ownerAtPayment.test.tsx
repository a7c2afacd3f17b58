import { fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { orders } from '../../../server/src/bills/rows';
import { customers } from '../../../server/src/customers/rows';
import { aCustomer, aPlan } from '../../../server/src/membership/gym.fixture';
import { memberships } from '../../../server/src/membership/rows';
import { openTill } from '../../../server/src/testing/bills';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { addItem } from '../../cart/addItem';
import { emptyCart } from '../../cart/cart';
import { changeCart, getCart, swapCart } from '../../cart/cartStore';
import { refreshCatalogCache } from '../../catalog/catalogStore';
import { getCatalog } from '../../catalog/useCatalog';
import { SessionContext } from '../../session/SessionContext';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { getStaffSession } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { openSheet } from '../sheets';
import { TillSheets } from '../TillSheets';
import { prepareToPay } from './beforePay';
import { readDueBill } from './dueBill';

const server = await startTillServer();

const press = async (name: string | RegExp) =>
  fireEvent.click((await screen.findAllByRole('button', { name })).at(-1)!);

test.each([
  ['is asked whose the month is, and it stays that of whoever comes', {}, 'Budi', ['PT Maju', 'Budi']],
  ['can have put a wrong name right', {}, 'PT Maju', ['PT Maju', 'PT Maju']],
  ['closes that question, and it goes along with whoever pays', {}, 'Tutup', ['PT Maju', 'PT Maju']],
  ['is asked nothing for a pass that nobody keeps', { day_pass: true }, null, ['PT Maju', 'PT Maju']],
])('whoever lets another customer pay %s', async (_what, plan, answer, [payer, owner]) => {
  swapCart(emptyCart);
  const { shop, person } = await openShop(server, { vertical: 'service', modules: ['member_bulanan'] });
  await saveCachedOutlets([shop.outlet]);
  await openTill(shop);
  await signInWith(person, '1234');
  const { id: planId } = aPlan(shop.db, plan);
  const id = aCustomer(shop.db, 'Budi');
  aCustomer(shop.db, 'PT Maju');
  await refreshCatalogCache();
  await addItem(getCatalog().knownItemsById.get(planId)!, { qty: 1 });
  const member = { beneficiary: null, claim: null, memberNo: null, begins: 'today' } as const;
  changeCart((cart) => ({
    ...cart,
    customer: { id, name: 'Budi' },
    order: cart.order.map((line) => ({ ...line, member })),
  }));
  await prepareToPay();
  openSheet({ kind: 'pay', bill: (await readDueBill())! });
  renderInTill(
    <SessionContext value={{ session: getStaffSession()!, signOutForKitchen: async () => {} }}>
      <TillSheets />
    </SessionContext>,
  );
  await press(/^Pelanggan/);
  await press(/PT Maju/);
  if (answer) {
    await screen.findByText('Member ini untuk siapa?');
    await press(answer);
    await waitFor(() => expect(screen.queryByText('Member ini untuk siapa?')).toBeNull());
  }
  expect(getCart().order[0]?.member?.begins).toBe('today');
  await press('Uang pas');
  await press('Terima pembayaran');
  await waitFor(() => expect(shop.db.list(memberships)).toHaveLength(1));
  const nameOf = (customer: string | null) => shop.db.get(customers, customer!).name;
  expect([
    nameOf(shop.db.list(orders)[0]!.customer_id),
    nameOf(shop.db.list(memberships)[0]!.customer_id),
  ]).toEqual([payer, owner]);
});
