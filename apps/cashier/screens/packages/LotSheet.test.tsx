/*
 * Drives the package sheet through `PackagesCard` against a till server that both tests share.
 * `openPackage` sets up a shop, sells a package, fetches it, draws the card and stops where the
 * refund can be pressed. The tests then check that a lost answer doesn't lead to a second refund,
 * and that a debt from another sale is mentioned after the money is given back.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { expect, test, vi } from 'vitest';
import { refunds } from '../../../server/src/bills/rows';
import { debts } from '../../../server/src/customers/debts';
import { aCustomer } from '../../../server/src/membership/gym.fixture';
import { aPackage } from '../../../server/src/packs/packages.fixture';
import { aSale, openTill } from '../../../server/src/testing/bills';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { refreshPackages } from '../../api/packs/packages';
import { SessionContext } from '../../session/SessionContext';
import { anAccount, openShop } from '../../session/shop.fixture';
import { enterAsOwner } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { PackagesCard } from './PackagesCard';

const server = await startTillServer();
const press = async (name: string | RegExp) => fireEvent.click(await screen.findByRole('button', { name }));

/** Rina has bought ten trainings, and somebody looks at them. */
async function openPackage(onAccount = false) {
  // Pins the window to 1280 by 800, so the layout doesn't depend on what the test environment
  // reports.
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
  const { shop } = await openShop(server, { vertical: 'service', modules: ['paket_sesi'] });
  await saveCachedOutlets([shop.outlet]);
  const till = await openTill(shop);
  const customer_id = aCustomer(shop.db);
  const lines = [aPackage(shop.db).thePackage()];
  const payment = { method: 'tab', amount: 1_000_000 };
  // Without `onAccount` this is `false`, and spreading `false` adds nothing, so the sale keeps the
  // payment that `aSale` gives it. With it, 1,000,000 goes on the customer's tab.
  const owed = onAccount && { payment, bon: { customer_id } };
  await till.post('/v1/sales', aSale(shop.outlet.id, { vertical: 'service', customer_id, lines, ...owed }));
  // The sale was posted directly and not through the screens, so the packages are fetched here,
  // before the card is drawn.
  await refreshPackages(shop.outlet.id);
  const member = { id: customer_id, name: 'Rina Sari' } as Parameters<typeof PackagesCard>[0]['member'];
  renderInTill(
    <SessionContext value={{ session: enterAsOwner(anAccount(shop)), signOutForKitchen: vi.fn() }}>
      <PackagesCard member={member} outletId={shop.outlet.id} onChanged={() => {}} />
    </SessionContext>,
  );
  await press('Perpanjang, pindahkan, atau uangkan');
  fireEvent.click(await screen.findByText('Uangkan'));
  return { shop, till, customer_id };
}

test('a package is given back once, also when the answer is lost and the list says that it is gone', async () => {
  const { shop } = await openPackage();
  // The refund is booked but its answer is dropped, once. The till sees a failure although the
  // money is already accounted for.
  server.fail(/\/refund$/, { dropAnswer: true }, { times: 1 });
  await press('Uangkan Rp 900.000');
  await screen.findByRole('alert');
  // Now the list no longer has the package while the sheet is still open. The second press has to
  // find the same sheet and the same amount.
  await refreshPackages(shop.outlet.id);
  await press('Uangkan Rp 900.000');
  await screen.findByText('Rp 900.000 dikembalikan.');
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  // Two presses, one row: the second was taken as a repeat of the first.
  expect(shop.db.list(refunds).map(({ amount }) => amount)).toEqual([900_000]);
});

test('who gets notes for a package that was on account is reminded of what they owe for others', async () => {
  const { shop, till, customer_id } = await openPackage(true);
  // Pays off the package's own debt of 1,000,000, so the 28,000 of the next sale is what remains
  // to be mentioned.
  shop.db.update(debts, shop.db.first(debts, { customer_id })!.id, { paid_minor: 1_000_000 });
  const other = { customer_id, bon: { customer_id }, payment: { method: 'tab', amount: 28_000 } };
  await till.post('/v1/sales', aSale(shop.outlet.id, { vertical: 'service', ...other }));
  await press('Uangkan Rp 900.000');
  await screen.findByText(/^Masih ada utang Rp 28.000 dari belanja lain/);
});
