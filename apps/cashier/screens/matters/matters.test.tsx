/*
 * Follows three matters from the server's rows to the drawn list and on to what a press does: a
 * double check-in is ticked off, an overdrawn package is charged, and a member let in as inactive
 * gets their plan on the order. Each test opens a shop on the one shared server, writes its matter
 * into that shop's database, signs a person in and renders the list. Where amounts or plans
 * matter, the till's own outlets, catalogue and memberships are filled before the render, because
 * texts and buttons are worked out from them.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { items } from '../../../server/src/catalog/itemRows';
import { aCustomer, aPlan } from '../../../server/src/membership/gym.fixture';
import { noteMemberMatter } from '../../../server/src/membership/memberAttention';
import { outlets } from '../../../server/src/outlet/outlets';
import { aPackage } from '../../../server/src/packs/packages.fixture';
import { paketLots, paketMatters } from '../../../server/src/packs/rows';
import { aSale, openTill } from '../../../server/src/testing/bills';
import { refreshMemberships } from '../../api/membership/memberships';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { getCart } from '../../cart/cartStore';
import { getTotals } from '../../cart/useTotals';
import { refreshCatalog } from '../../catalog/catalogStore';
import { SessionContext } from '../../session/SessionContext';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { getStaffSession } from '../../session/staffSession';
import { serviceLineFields } from '../../submit/serviceFields';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { Matters, MattersList } from './MattersList';
import type { Matter } from './useMatters';

const server = await startTillServer();

test('what no till could decide waits at the counter until somebody has seen it', async () => {
  const { shop, person } = await openShop(server);
  // Members and classes are both switched on: the class list is to fail while the member list
  // still arrives.
  const outlet = shop.db.update(outlets, shop.outlet.id, { modules: ['member_bulanan', 'jadwal_kelas'] });
  // One list that can't be read keeps none of the others away.
  server.fail('/v1/classes/attention', { status: 403 });
  const customer_id = aCustomer(shop.db, 'Rina Sari');
  const about = { outlet_id: outlet.id, customer_id, membership_id: null, reviewed_at: null };
  noteMemberMatter(shop.db, {
    kind: 'checkin_duplicate',
    ref_id: customer_id,
    at: new Date().toISOString(),
    ...about,
  });
  await signInWith(person, '1234');
  renderInTill(
    <SessionContext value={{ session: getStaffSession()!, signOutForKitchen: async () => {} }}>
      <Matters outlet={outlet} />
    </SessionContext>,
  );
  expect(await screen.findByText('Masuk dua kali')).toBeTruthy();
  // The second line is the name followed by day and time, since a kind that begins with checkin_
  // also tells when.
  expect(screen.getByText(/^Rina Sari, \d+ \D+ \d\d\.\d\d$/)).toBeTruthy();
  // The press writes the review and then has the list read anew; the row goes once the server no
  // longer returns it.
  fireEvent.click(screen.getByText('Sudah dilihat'));
  await waitFor(() => expect(screen.queryByText('Masuk dua kali')).toBeNull());
});

test('a session beyond a package is charged once, with all that the bill adds: on an order, it isn’t offered again', async () => {
  const { shop, person } = await openShop(server);
  // With 10 percent service charge, the amounts shown differ from the bare prices: 100,000 becomes
  // 110,000 and 125,000 becomes 137,500.
  const outlet = shop.db.update(outlets, shop.outlet.id, {
    vertical: 'service',
    modules: ['paket_sesi'],
    default_service_charge_pct: '10',
  });
  const { thePackage, training } = aPackage(shop.db);
  // The item has to take part in the service charge, or its button would show the bare price.
  shop.db.update(items, training, { apply_service_charge: true });
  const till = await openTill(shop);
  const customer_id = aCustomer(shop.db, 'Rina Sari');
  // The package is sold first because the matter below points to the lot that this sale creates.
  await till.post('/v1/sales', aSale(outlet.id, { vertical: 'service', customer_id, lines: [thePackage()] }));
  const { id: ref } = shop.db.insert(paketMatters, {
    outlet_id: outlet.id,
    kind: 'overdrawn',
    item_id: training,
    reason: '',
    lot_id: shop.db.first(paketLots, {})!.id,
  });
  const unpaid = { kind: 'class_dropin_unpaid', names: ['Dewi'], class_name: 'Yoga', date: '2027-01-01' };
  const starts_at = '2027-01-01T10:00:00Z';
  // Handed straight to MattersList, without the server. The cast covers the fields of a class row
  // that this test doesn't fill in.
  const aClass = {
    of: 'kelas',
    ...unpaid,
    starts_at,
    amount_minor: 100_000,
    class_item_id: training,
  } as Matter;
  await signInWith(person, '1234');
  await saveCachedOutlets([outlet]);
  await refreshCatalog();
  renderInTill(
    <SessionContext value={{ session: getStaffSession()!, signOutForKitchen: async () => {} }}>
      <Matters outlet={outlet} />
      <MattersList outlet={outlet} matters={[aClass]} reload={() => {}} />
    </SessionContext>,
  );
  // The sum starts from the row's own amount_minor, not from the item's price; the item only
  // decides what is added to it.
  expect(screen.getByText(/^Dewi, Yoga, .*, Rp 110\.000$/)).toBeTruthy();
  // Nobody is asked for it again.
  expect(screen.queryByText('Sudah dilihat')).toBeNull();
  // The press puts a line with the matter's ref on the order, and useChargedMatters then hides the
  // row without any answer from the server.
  fireEvent.click(await screen.findByText('Tagih 137.500'));
  await waitFor(() => expect(screen.queryByText('Tagih 137.500')).toBeNull());
  const { customer, order } = getCart();
  // The line keeps the bare price of 125,000; the total below adds the 12,500 of service charge.
  expect([customer?.name, order[0]?.price]).toEqual(['Rina Sari', 125_000]);
  expect(getTotals().totalRounded).toBe(137_500);
  // The ref travels with the sale, too, so the matter stays hidden while the sale waits in the
  // outbox.
  expect(serviceLineFields(order[0]!).paket_charge_ref).toBe(ref);
});

test('whoever was let in although their month was over renews the plan that they had', async () => {
  const { shop, person } = await openShop(server);
  const outlet = shop.db.update(outlets, shop.outlet.id, {
    vertical: 'service',
    modules: ['member_bulanan'],
  });
  const customer_id = aCustomer(shop.db, 'Rina Sari');
  const plan = aPlan(shop.db);
  const till = await openTill(shop);
  // This sale gives the customer a membership, from which the button later finds the plan to
  // renew.
  await till.post('/v1/sales', aSale(outlet.id, { vertical: 'service', customer_id, lines: [plan.line()] }));
  const about = { outlet_id: outlet.id, customer_id, membership_id: null, reviewed_at: null };
  const at = new Date().toISOString();
  noteMemberMatter(shop.db, { kind: 'checkin_inactive', ref_id: customer_id, at, ...about });
  await saveCachedOutlets([outlet]);
  await refreshCatalog();
  // planOf only peeks at memberships already held; without this it would find no plan.
  await refreshMemberships(outlet.id);
  await signInWith(person, '1234');
  renderInTill(
    <SessionContext value={{ session: getStaffSession()!, signOutForKitchen: async () => {} }}>
      <Matters outlet={outlet} />
    </SessionContext>,
  );
  fireEvent.click(await screen.findByText('Perpanjang'));
  // toMatchObject compares the length of arrays as well, so the order must hold this one line and
  // no other.
  await waitFor(() => expect(getCart()).toMatchObject({ order: [{ itemId: plan.id }] }));
});
