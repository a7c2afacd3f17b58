import { randomUUID } from 'node:crypto';
import { aSale, openTill } from '@meradin/server/testing/bills';
import { fireEvent, screen, within } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { listStaff } from '../../api/team/staff';
import { SessionContext } from '../../session/SessionContext';
import { anAccount, cutConnection, openShop } from '../../session/shop.fixture';
import { currentSignOutEpoch, enterAsOwner, keepStaffSession } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { chooseReportMonth } from '../frame/openReport';
import { filterAccounts } from './accountNames';
import { byCaption } from './CashFlowPane';
import { PlPane } from './PlPane';

const server = await startTillServer();

test('an account of the profit leads to what is behind it, and all of it stays without a connection', async () => {
  const { shop } = await openShop(server);
  const till = await openTill(shop);
  await till.post('/v1/sales', aSale(shop.outlet.id));
  chooseReportMonth('month');
  const session = enterAsOwner(anAccount(shop));
  const show = () =>
    renderInTill(
      <SessionContext value={{ session, signOutForKitchen: vi.fn() }}>
        <PlPane />
      </SessionContext>,
    );
  const { unmount } = show();
  expect((await screen.findByTestId('report-sum')).textContent).toContain('28.000');
  fireEvent.click(await screen.findByText('41001'));
  const ledger = await screen.findByTestId('ledger');
  expect(await within(ledger).findByText('Saldo akhir')).toBeTruthy();
  expect(ledger.textContent).toContain('28.000');
  unmount();

  const { user } = await shop.staff('manager', { outlet_ids: [randomUUID()] });
  await listStaff();
  const mend = cutConnection(server);
  const again = show();
  expect((await screen.findByTestId('report-sum')).textContent).toContain('28.000');
  again.unmount();

  // Whoever takes over the tablet and works at another outlet must not read them.
  await keepStaffSession({ ...session, staffId: user.id, roleKey: 'manager' }, currentSignOutEpoch());
  show();
  expect(await screen.findByText(/Data ini belum tersimpan/)).toBeTruthy();
  expect(screen.queryByTestId('report-sum')).toBeNull();
  mend();
});

test('accounts are found by any part of code or name', () => {
  const entries = [
    { code: '11001', name: 'Kas di laci' },
    { code: '63001', name: 'Listrik' },
  ];
  expect(filterAccounts(entries, ' KAS ')).toEqual([entries[0]]);
  expect(filterAccounts(entries, '630')).toEqual([entries[1]]);
  expect(filterAccounts(entries, ' ')).toBe(entries);
});

test('money of one kind stands in one line, with all its accounts', () => {
  const line = (caption: 'customers' | 'staff', code: string) => ({ caption, code, amount_minor: 5 });
  expect(byCaption([line('customers', '22001'), line('staff', '61001'), line('customers', '12001')])).toEqual(
    [
      { caption: 'customers', codes: '22001, 12001', amount: 10 },
      { caption: 'staff', codes: '61001', amount: 5 },
    ],
  );
});
