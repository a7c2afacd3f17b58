/*
 * Drives the sheet for recurring expenses against a till server, from typed form to stored row,
 * and then checks on which days an edited schedule falls due. The first test reads the server's
 * own database, where a second save that made a second expense would show. The second test runs
 * the hook alone, with a fixed day as today, and hands the old and the new schedule together to
 * recurringDueDates.
 */
import { recurringDueDates } from '@meradin/domain/schedule/recurring';
import { act, fireEvent, renderHook, screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { recurringExpenses } from '../../../server/src/shift/recurringExpenses';
import { refreshOutletsCache } from '../../api/outlet/outlets';
import { openShop } from '../../session/shop.fixture';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { RecurringSheet } from './RecurringSheet';
import { useSchedule } from './useSchedule';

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
  // Offered by the drawer, what was transferred long ago would be paid once more.
  expect(screen.getByTestId<HTMLButtonElement>('recurring-save').disabled).toBe(true);
  fireEvent.click(screen.getByRole('button', { name: 'Rekening bank' }));
  // One request only: the second save gets its answer.
  server.fail('/v1/pengeluaran/recurring', { dropAnswer: true }, { times: 1 });
  fireEvent.click(screen.getByTestId('recurring-save'));
  await screen.findByRole('alert');
  // Name and rhythm change between the two saves, so the stored row shows whether the second save
  // was taken over or merely recognised as a repeat. The form began as monthly.
  fireEvent.change(screen.getByRole('textbox', { name: 'Untuk apa?' }), { target: { value: 'Sewa ruko' } });
  fireEvent.click(screen.getByRole('tab', { name: 'Mingguan' }));
  fireEvent.click(screen.getByTestId('recurring-save'));
  fireEvent.click(await screen.findByRole('button', { name: /Sewa ruko.*1\.500\.000/ }));
  const [rent, ...others] = shop.db.list(recurringExpenses);
  expect(rent).toMatchObject({ amount_minor: 1_500_000, payment_source: 'bank' });
  expect([others, rent!.schedules.map(({ freq }) => freq)]).toEqual([[], ['weekly']]);
  fireEvent.click(screen.getByRole('button', { name: 'Hentikan' }));
  // It never fell due: nothing of it is left.
  await waitFor(() => expect(shop.db.list(recurringExpenses)[0]!.schedules).toEqual([]));
});

// Every 14 days since the 10th means the 24th and then 7 February. A new end keeps that count, so
// the 24th stays. A new rhythm counts from today, the 20th, and adds the 27th. A new start on the
// 22nd next falls due on 5 February, outside the range asked for.
test.each([
  ['gets an end', { until: '2026-01-31' }, ['2026-01-24']],
  ['comes every 7 days from now on', { everyDays: '7' }, ['2026-01-20', '2026-01-27']],
  ['begins anew on the 22nd', { since: '2026-01-22' }, ['2026-01-22']],
])('what comes every 14 days since the 10th and %s is due on its days', (_, typed, due) => {
  const since10th = {
    freq: 'every_n_days',
    every_n_days: 14,
    starts_on: '2026-01-10',
    effective_from: '2026-01-10',
  } as const;
  const { result } = renderHook(() => useSchedule(since10th, '2026-01-20'));
  act(() => result.current.change(typed));
  const { schedule, isChanged } = result.current;
  expect(isChanged).toBe(true);
  expect(recurringDueDates([since10th, schedule], '2026-01-11', '2026-01-31')).toEqual(due);
});
