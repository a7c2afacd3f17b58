import { fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { recurringExpenses } from '../../../server/src/shift/recurringExpenses';
import { refreshOutletsCache } from '../../api/outlet/outlets';
import { openShop } from '../../session/shop.fixture';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { RecurringSheet } from './RecurringSheet';

const server = await startTillServer();

test('the rent is entered once, though the answer got lost, and can be ended', async () => {
  const { shop } = await openShop(server);
  await refreshOutletsCache();
  renderInTill(<RecurringSheet outletId={shop.outlet.id} onClose={() => undefined} />);
  await screen.findByText(/Belum ada/);
  fireEvent.click(screen.getByTestId('recurring-new'));
  fireEvent.change(screen.getByRole('textbox', { name: 'Untuk apa?' }), { target: { value: 'Sewa kios' } });
  fireEvent.click(await screen.findByRole('button', { name: /^Sewa/ }));
  fireEvent.click(screen.getByRole('button', { name: /^Jumlah/ }));
  for (const key of [...'1500000', 'Enter']) fireEvent.keyDown(document.body, { key });
  server.fail('/v1/pengeluaran/recurring', { dropAnswer: true }, { times: 1 });
  fireEvent.click(screen.getByTestId('recurring-save'));
  await screen.findByRole('alert');
  fireEvent.change(screen.getByRole('textbox', { name: 'Untuk apa?' }), { target: { value: 'Sewa ruko' } });
  fireEvent.click(screen.getByRole('tab', { name: 'Mingguan' }));
  fireEvent.click(screen.getByTestId('recurring-save'));
  fireEvent.click(await screen.findByRole('button', { name: /Sewa ruko.*1\.500\.000/ }));
  const [rent, ...others] = shop.db.list(recurringExpenses);
  expect(rent).toMatchObject({ amount_minor: 1_500_000, payment_source: 'drawer' });
  expect([others, rent!.schedules.map(({ freq }) => freq)]).toEqual([[], ['weekly']]);
  fireEvent.click(screen.getByRole('button', { name: 'Hentikan' }));
  // It never fell due: nothing of it is left.
  await waitFor(() => expect(shop.db.list(recurringExpenses)[0]!.schedules).toEqual([]));
});
