import { randomUUID } from 'node:crypto';
import { fireEvent, renderHook, screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { reservations } from '../../../server/src/booking/rows';
import { aClose, aLine, anOrder, openTill } from '../../../server/src/testing/bills';
import { fetchActiveTabs } from '../../api/bills/tabsCache';
import { refreshReservationsCache } from '../../api/booking/reservations';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { refreshTablesCache } from '../../api/tables/tables';
import { LeftDepositsBanner } from '../../booking/deposit/LeftDepositsBanner';
import { emptyCart } from '../../cart/cart';
import { I18nProvider } from '../../i18n/I18nProvider';
import { SessionContext } from '../../session/SessionContext';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { getStaffSession } from '../../session/staffSession';
import { cartOfTab } from '../../submit/cartOfTab';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { doubtfulAhead } from '../place/paidAhead';
import { AheadAtTableSheet } from './AheadAtTableSheet';
import { usePartyOwes } from './usePartyOwes';

const server = await startTillServer();

/** Ratna has paid 50.000 ahead and sits at table 7, where a bill is open in the name of Andi. */
async function sitDown() {
  const { shop, person } = await openShop(server);
  const till = await openTill(shop);
  await signInWith(person, '1234');
  await saveCachedOutlets([shop.outlet]);
  const outlet_id = shop.outlet.id as string;
  const { id: table_id } = (await shop.owner.post('/v1/tables', { outlet_id, code: '7' })).body;
  const event = () => ({ client_event_id: randomUUID() });
  const { id } = (
    await till.post('/v1/reservations', {
      ...event(),
      outlet_id,
      table_id,
      contact_name: 'Ratna',
      party_size: 2,
      reserved_for: new Date().toISOString(),
      payment: { method: 'cash', amount: 50_000 },
    })
  ).body;
  await till.post(`/v1/reservations/${id}/status`, { ...event(), status: 'seated' });
  const order = async (customer_name: string) =>
    (await till.post('/v1/orders', anOrder(outlet_id, { table_id, customer_name }))).body.order_id as string;
  const bill = await order('Andi');
  const bills = async () => {
    const open = await fetchActiveTabs(outlet_id);
    return open.map(({ id, paid_to_date_minor }) => [id, paid_to_date_minor]);
  };
  await refreshReservationsCache(outlet_id);
  await refreshTablesCache(outlet_id);
  return { shop, till, outlet_id, id, bill, bills, order };
}

test('before a bill in another name is paid, somebody says whether those who have paid ahead have it', async () => {
  const { outlet_id, bill, bills } = await sitDown();
  const [tab] = await fetchActiveTabs(outlet_id);
  const cart = { ...emptyCart, ...cartOfTab(tab!, 'id-ID') };
  const doubt = await doubtfulAhead(cart, outlet_id);
  expect(doubt).toMatchObject({ billId: bill, row: { contact_name: 'Ratna' } });
  let isGoingOn = false;
  renderInTill(
    <AheadAtTableSheet
      {...doubt!}
      goOn={() => {
        isGoingOn = true;
      }}
    />,
  );
  await screen.findByText('Ratna sudah bayar DP Rp 50.000');
  // Pressed again, it is the same.
  server.fail(/\/deposit$/, { dropAnswer: true }, { times: 1 });
  await waitFor(() => {
    fireEvent.click(screen.getByRole('button', { name: 'Pakai untuk bon ini' }));
    expect(isGoingOn).toBe(true);
  });
  expect(await bills()).toEqual([[bill, 50_000]]);
  expect(await doubtfulAhead(cart, outlet_id)).toBeNull();
});

test('money that was paid ahead and not used is named at the tills until somebody has decided', async () => {
  const { shop, till, id, bill, bills, order } = await sitDown();
  await till.post(`/v1/orders/${bill}/close-and-pay`, aClose([aLine()]));
  expect(shop.db.get(reservations, id).status).toBe('completed');
  const theirs = await order('Citra');
  await bills();
  renderInTill(
    <SessionContext value={{ session: getStaffSession()!, signOutForKitchen: async () => {} }}>
      <LeftDepositsBanner />
    </SessionContext>,
  );
  fireEvent.click(await screen.findByText('DP Ratna Rp 50.000 belum dipakai'));
  fireEvent.click(await screen.findByText('Meja 7 · Citra'));
  await waitFor(() => expect(screen.queryByText('DP Ratna Rp 50.000 belum dipakai')).toBeNull());
  expect(await bills()).toEqual([[theirs, 50_000]]);
});

test('who would give back the deposit of a large party reads what is still owed at its other table', async () => {
  const { shop, outlet_id, id, till, bill } = await sitDown();
  await till.post(`/v1/orders/${bill}/close-and-pay`, aClose([aLine()]));
  const { id: second } = (await shop.owner.post('/v1/tables', { outlet_id, code: '8' })).body;
  const party = shop.db.update(reservations, id, { status: 'seated', more_table_ids: [second] });
  const atTable = { customer_name: party.contact_name };
  await till.post('/v1/orders', anOrder(outlet_id, { ...atTable, table_id: party.table_id! }));
  await till.post('/v1/orders', anOrder(outlet_id, { ...atTable, table_id: second }));
  await till.post('/v1/orders', anOrder(outlet_id, { customer_name: 'Andi', table_id: second }));
  await refreshReservationsCache(outlet_id);
  const open = await fetchActiveTabs(outlet_id);
  const cartAt = (code: string, name = party.contact_name) => {
    const tab = open.find(({ table_code, customer_name }) => table_code === code && customer_name === name)!;
    return { ...emptyCart, ...cartOfTab(tab, 'id-ID') };
  };
  const { result } = renderHook(() => usePartyOwes(outlet_id), { wrapper: I18nProvider });
  await waitFor(() => expect(result.current).toBeTruthy());
  const owes = 'Rombongan ini masih punya bon di Meja 8: Rp 28.000. Gabungkan dulu bonnya.';
  expect([cartAt('7'), cartAt('8', 'Andi')].map(result.current)).toEqual([owes, undefined]);
});
