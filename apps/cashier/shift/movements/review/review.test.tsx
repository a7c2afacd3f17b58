/*
 * Runs the note and the review sheet against a till server and checks both the texts on screen and
 * the rows in its database. Each test begins with a new shop, a signed-in manager, an open shift
 * and three pay-outs that nobody has explained, with the sheet already open. One test goes
 * straight through, the other loses an answer on the way and then lets someone else be faster.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { beforeEach, expect, test } from 'vitest';
import { expenseCategories } from '../../../../server/src/shift/expenseCategories';
import { tillMovements } from '../../../../server/src/shift/shiftRows';
import { getPairedDeviceId } from '../../../api/http/pairedDevice';
import type { Shift } from '../../../api/shift/shifts';
import { SessionContext } from '../../../session/SessionContext';
import { openShop } from '../../../session/shop.fixture';
import { signInWith } from '../../../session/signInWith';
import type { StaffPinSession } from '../../../session/types';
import { renderInTill } from '../../../testing/renderInTill';
import { startTillServer } from '../../../testing/startTillServer';
import { UnclearNote } from './UnclearNote';

/**
 * Shared by both tests. What they change stays apart because each opens a shop of its own.
 */
const server = await startTillServer();

let opened: Awaited<ReturnType<typeof openShop>>;
let shift: Shift;
/**
 * Turns ids into keys, so that what is expected can be read. A movement without a category gives
 * undefined.
 */
const keyOf = (id?: string) => expenseCategories.find((category) => category.id === id)?.key;
const explained = () =>
  opened.shop.db.list(tillMovements, {}).map(({ reason, purpose }) => [reason, keyOf(purpose?.category_id)]);

/**
 * Needs the shift to be open already, since its id is part of the path. Each call has a new event
 * id, so equal pay-outs would still be two.
 */
async function spend(reason: string, amount: number) {
  const body = { client_event_id: crypto.randomUUID(), type: 'pay_out', actor_user_id: '', reason, amount };
  return (await opened.shop.owner.post(`/v1/shifts/${shift.id}/till-movements`, body)).body.id as string;
}

// The order matters: the shift needs the id of the signed-in manager, the pay-outs need the shift,
// and the note is drawn last so that it finds all three.
beforeEach(async () => {
  opened = await openShop(server);
  const { user } = await opened.shop.staff('manager', { display_name: 'Maya' });
  const maya = { ...opened.person, id: user.id, userId: user.id, name: user.display_name };
  const session = (await signInWith(maya, '1234')) as StaffPinSession;
  const body = {
    client_event_id: crypto.randomUUID(),
    outlet_id: opened.shop.outlet.id,
    device_id: getPairedDeviceId(),
    cashier_user_id: session.staffId,
    opening_float: 200_000,
  };
  shift = (await opened.shop.owner.post('/v1/shifts', body)).body;
  await spend('Es batu', 20_000);
  await spend('es batu ', 25_000);
  await spend('Parkir', 5_000);
  renderInTill(
    <SessionContext value={{ session, signOutForKitchen: async () => {} }}>
      <UnclearNote shift={shift} />
    </SessionContext>,
  );
  fireEvent.click(await screen.findByRole('button', { name: 'Jelaskan' }));
});

/**
 * Waits until the button is there, and fails if several match.
 */
const press = (name: string | RegExp) => screen.findByRole('button', { name }).then(fireEvent.click);

test('the same note is one question, and a tap books all of it', async () => {
  // Three pay-outs make two questions, as 'Es batu' and 'es batu ' differ only in case and a space
  // at the end: 20,000 + 25,000 + 5,000 = 50,000.
  await screen.findByText(/Tinggal 2, Rp.50\.000$/);
  await press('Bahan baku');
  // The next question comes by itself, with an answer ready.
  await press(/^Parkir dan retribusi, karena ada/);
  // Looks for all matches because the sheet says this twice, under its title and above the sums.
  await screen.findAllByText('Semua sudah jelas');
  await press('Selesai');
  await screen.findByText('Semua kas keluar sudah jelas');
  // The notes are still as they were typed; only the category was added.
  expect(explained()).toEqual([
    ['Es batu', 'bahan'],
    ['es batu ', 'bahan'],
    ['Parkir', 'retribusi'],
  ]);
});

test('an answer that got lost is sent again as it was, and whoever was faster stays', async () => {
  // The request gets through and its answer is dropped, so the till sees a failure although the
  // booking was made.
  const mend = server.fail(/classify$/, { dropAnswer: true });
  await press('Bahan baku');
  await screen.findByRole('alert');
  mend();
  await press('Bahan baku');
  await waitFor(() => expect(explained()[0]).toEqual(['Es batu', 'bahan']));
  // Still 1 after two sends, so the second one didn't count as another change.
  expect(opened.shop.db.list(tillMovements, {})[0]!.seq).toBe(1);

  const [, , parking] = opened.shop.db.list(tillMovements, {});
  const gas = { kind: 'expense' as const, category_id: expenseCategories[1]!.id };
  // Books the parking as something else while the sheet still has it open. The till's own answer
  // then comes too late and is turned down.
  await opened.shop.owner.post('/v1/pengeluaran/classify', {
    client_event_id: crypto.randomUUID(),
    purpose: gas,
    items: [{ till_movement_id: parking!.id, expected_seq: 0 }],
  });
  await press(/^Parkir dan retribusi, karena ada/);
  await screen.findByText(/^Orang lain baru saja menjelaskannya/);
  await press('Lanjut');
  await screen.findAllByText('Semua sudah jelas');
  // What the owner booked is still there, not the category that was tapped in the till.
  expect(explained()[2]).toEqual(['Parkir', 'gas_air']);
});
