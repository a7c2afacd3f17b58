/*
 * Draws the whole door view against a till server and checks the Indonesian words that staff would
 * read. The first test goes in by the search field, with the connection cut; the second puts its
 * people straight into doorCases and saves their debts in the customer cache.
 */
import type { ListedCustomer } from '@meradin/wire/customers/customers';
import { act, fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { saveCachedCustomers } from '../../api/customers/customersCache';
import { SessionContext } from '../../session/SessionContext';
import { anAccount, cutConnection, openShop } from '../../session/shop.fixture';
import { enterAsOwner } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { DoorView } from './DoorView';
import { doorCases } from './doorCases';

/**
 * One server for both tests; each opens a shop of its own on it.
 */
const server = await startTillServer();

test('whoever isn’t found without a connection can be added at the door', async () => {
  const { shop } = await openShop(server, { vertical: 'service', modules: ['member_bulanan'] });
  const session = enterAsOwner(anAccount(shop));
  // Cut only after the shop is open, and before the view is drawn, so that its search meets no
  // server.
  cutConnection(server);
  const roads = { onRenew: vi.fn(), onSell: vi.fn(), onDayPass: vi.fn(), onView: vi.fn() };
  renderInTill(
    <SessionContext value={{ session, signOutForKitchen: vi.fn() }}>
      <DoorView outlet={shop.outlet} roads={roads} />
    </SessionContext>,
  );
  fireEvent.change(screen.getByTestId('door-search'), { target: { value: 'Tini' } });
  // This wait matters for the next line: the button for a new member is drawn only once the search
  // has ended.
  await screen.findByText(/^Belum bisa mencari di server/);
  fireEvent.click(screen.getByRole('button', { name: 'Member baru' }));
  expect(screen.getByRole('dialog')).toBeDefined();
});

test('what somebody owes is said where they wait, and not before those who stand behind them', async () => {
  const { shop } = await openShop(server, { vertical: 'service', modules: ['member_bulanan'] });
  const session = enterAsOwner(anAccount(shop));
  const [sari, tini] = ['Sari', 'Tini'].map((name) => ({ customerId: name, name, fromScan: false }));
  const owes = (id: string, open_debt_amount_minor: number) => ({ id, open_debt_amount_minor });
  await saveCachedCustomers([owes('Sari', 50_000), owes('Tini', 70_000)] as ListedCustomer[]);
  const roads = { onRenew: vi.fn(), onSell: vi.fn(), onDayPass: vi.fn(), onView: vi.fn() };
  renderInTill(
    <SessionContext value={{ session, signOutForKitchen: vi.fn() }}>
      <DoorView outlet={shop.outlet} roads={roads} />
    </SessionContext>,
  );
  // Tini has the verdict and Sari waits aside, so only Sari's card may name a debt.
  act(() => doorCases.set((cases) => ({ ...cases, shown: tini!, aside: [sari!] })));
  await screen.findByText('Utang Rp 50.000');
  // Checked after Sari's debt has appeared: before that, no debt would be on the screen and this
  // would prove nothing.
  expect(screen.queryByText(/70\.000/)).toBeNull();
});
