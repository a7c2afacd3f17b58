/*
 * Drives the item editor through its Indonesian labels against a test server, and checks what was
 * stored and what is left in the queue. The first test covers the hours and a period whose answer
 * is lost, the second one press that saves price and hours together, with and without a
 * connection. Both use one server, so the caches are cleared and the staff session is locked after
 * each.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';
import { clearAllCaches } from '../../../api/clearCaches';
import { drain } from '../../../api/outbox/drain';
import { getLists } from '../../../api/outbox/queue/lists';
import { cutConnection } from '../../../session/shop.fixture';
import { lockStaff } from '../../../session/staffSession';
import { startTillServer } from '../../../testing/startTillServer';
import { openMenuView, press, stored } from '../../menu/menuView.fixture';

const server = await startTillServer();
afterEach(async () => {
  await clearAllCaches();
  await lockStaff();
});

test('an item is sold at its hours, and on its dates once, though the answer got lost', async () => {
  const shop = await openMenuView(server);
  const item = async () => (await stored(shop, 'Kopi Tubruk'))[0]!;
  press(/^Kopi Tubruk/);
  press('Jam & tempat');
  fireEvent.click(screen.getByRole('switch', { name: 'Hanya pada jam tertentu' }));
  // Switching the hours on starts with every block on, so a press on each day's name turns its
  // whole row off and leaves none.
  for (const day of ['Senin', 'Selasa', 'Rabu', 'Kamis', 'Jumat', 'Sabtu', 'Minggu']) press(day);
  // Nobody could buy it any more.
  expect(screen.getByRole('button', { name: /^Pilih setidaknya/ }).getAttribute('aria-disabled')).toBe(
    'true',
  );
  fireEvent.click(screen.getByRole('checkbox', { name: 'Senin 09.00' }));
  press('Simpan jam');
  // Day 0 is Monday and block 1 is the one from 09.00, as block 0 starts at 07.00.
  await waitFor(async () => expect((await item()).availability_schedule?.[0]?.[1]).toBe(true));
  expect((await item()).availability_schedule?.flat().filter(Boolean)).toHaveLength(1);

  // Only the answer is dropped, so the till can't know whether the period was created and keeps
  // the write in its queue.
  const mend = server.fail(/availability-periods$/, { dropAnswer: true });
  press('Tambah tanggal');
  // The form opens with today as first and last day, so it can be saved without picking a date.
  press(/^Jual [A-Z]/);
  await waitFor(() => expect(getLists().queue).toHaveLength(1));
  mend();
  await waitFor(async () => {
    await drain();
    expect(getLists().queue).toEqual([]);
  });
  // The write was sent a second time from the queue; a single period shows that the repeat didn't
  // create another.
  expect((await item()).availability_periods).toHaveLength(1);
});

test('one press saves the price and the hours; without a connection the hours wait, and the price says so', async () => {
  const shop = await openMenuView(server);
  const item = async () => (await stored(shop, 'Kopi Tubruk'))[0]!;
  const change = (digit: string, hour: string) => {
    press('Harga');
    press('Harga jual');
    // The keys 2, 0 and 000 spell 20000.
    for (const key of [digit, '0', '000']) press(key);
    fireEvent.click(screen.getAllByRole('button', { name: 'Lanjut' }).at(-1)!);
    press('Jam & tempat');
    fireEvent.click(screen.getByRole('checkbox', { name: hour }));
    press('Simpan perubahan');
  };
  press(/^Kopi Tubruk/);
  press('Jam & tempat');
  fireEvent.click(screen.getByRole('switch', { name: 'Hanya pada jam tertentu' }));
  change('2', 'Senin 09.00');
  await waitFor(async () => expect(await item()).toMatchObject({ unit_price_minor: 20_000 }));
  // All blocks were on after the switch, so the press on Monday 09.00 took that one out.
  expect((await item()).availability_schedule?.[0]?.[1]).toBe(false);

  const mend = cutConnection(server);
  // The hours are the one write that waits in the queue. The price isn't queued, and an alert
  // tells of it.
  change('3', 'Senin 09.00');
  await waitFor(() => expect(getLists().queue).toHaveLength(1));
  await screen.findByRole('alert');
  mend();
  // The price is still that of the first save; the 30000 typed without a connection was not
  // stored.
  expect(await item()).toMatchObject({ unit_price_minor: 20_000 });
});
