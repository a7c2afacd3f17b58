/*
 * Runs PersonPane as the owner against a till server started for these tests, and checks what the
 * server holds after a save and what the archive sheet says. Every test makes its own business and
 * sets the session before it renders. Page stands in for the parent and fetches the employee again
 * after each change, which the form needs in order to see that its edits are saved.
 */
import type { Employee } from '@meradin/wire/hr/employees';
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { recordFetchOutcome } from '../../api/online/onlineStatus';
import { getCachedStaff } from '../../api/team/staff';
import { setSession } from '../../session/merchantSession';
import { SessionContext } from '../../session/SessionContext';
import { anAccount } from '../../session/shop.fixture';
import { enterAsOwner } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { PersonPane } from './PersonPane';

/**
 * One server serves all the tests. They stay apart because each makes a new business, so the first
 * employee in its list is the one the test has posted.
 */
const server = await startTillServer();

/** As the panel does it: what was saved comes back from the server. */
function Page({ first, fetch }: { first: Employee; fetch: () => Promise<Employee> }) {
  // Replaced by what fetch brings. With the old employee still passed down, the typed values would
  // go on differing from the saved ones and the save button would stay.
  const [employee, setEmployee] = useState(first);
  return (
    <PersonPane
      employee={employee}
      outletId={first.outlet_ids[0]!}
      today={'2026-12-24'}
      opener={() => null}
      onChanged={() => void fetch().then(setEmployee)}
    />
  );
}

test('a number is saved with its country, and then there is nothing left to save', async () => {
  const shop = await server.business({ outlet: { modules: ['absensi'] } });
  const rani = { client_event_id: crypto.randomUUID(), name: 'Rani', outlet_ids: [shop.outlet.id] };
  const { body } = await shop.owner.post('/v1/employees', rani);
  const fetchRani = async (): Promise<Employee> => (await shop.owner.get('/v1/employees')).body.employees[0];
  recordFetchOutcome(true);
  await setSession(anAccount(shop));

  renderInTill(
    <SessionContext value={{ session: enterAsOwner(anAccount(shop)), signOutForKitchen: vi.fn() }}>
      <Page first={body} fetch={fetchRani} />
    </SessionContext>,
  );
  // Typed the local way, with a leading 0 and spaces; it is expected back as +6281234567890, the 0
  // having given way to 62.
  fireEvent.change(await screen.findByLabelText('Nomor HP'), { target: { value: '0812 3456 7890' } });
  fireEvent.click(await screen.findByText('Simpan'));
  // The button goes once the fetched number equals the tidied form of the typed one, although the
  // two are written differently.
  await waitFor(() => expect(screen.queryByText('Simpan')).toBeNull());
  // The nickname wasn't touched, so it has to be null still.
  expect(await fetchRani()).toMatchObject({ phone_e164: '+6281234567890', nickname: null });
});

test('what was typed is saved, and what another device has changed meanwhile stays', async () => {
  const shop = await server.business({ outlet: { modules: ['absensi'] } });
  const budi = { client_event_id: crypto.randomUUID(), name: 'Budi', outlet_ids: [shop.outlet.id] };
  const { body } = await shop.owner.post('/v1/employees', budi);
  const fetchBudi = async (): Promise<Employee> => (await shop.owner.get('/v1/employees')).body.employees[0];
  recordFetchOutcome(true);
  await setSession(anAccount(shop));
  renderInTill(
    <SessionContext value={{ session: enterAsOwner(anAccount(shop)), signOutForKitchen: vi.fn() }}>
      <Page first={body} fetch={fetchBudi} />
    </SessionContext>,
  );
  const nickname = await screen.findByLabelText('Nama panggilan');
  // Sent after the pane is drawn, which therefore still holds an employee without a job title. A
  // save that sent every field would overwrite 'Barista' with an empty one.
  await shop.owner.patch(`/v1/employees/${body.id}`, { job_title: 'Barista' });
  const type = (text: string) => fireEvent.change(nickname, { target: { value: text } });
  type('Bud');
  fireEvent.click(await screen.findByText('Simpan'));
  // Waits until the page has the saved nickname, so that emptying the field next is a change from
  // 'Bud'.
  await waitFor(() => expect(screen.queryByText('Simpan')).toBeNull());
  expect(await fetchBudi()).toMatchObject({ nickname: 'Bud', job_title: 'Barista' });
  // An emptied field has to be saved as well, and comes back as null rather than as an empty
  // string.
  type('');
  fireEvent.click(await screen.findByText('Simpan'));
  await waitFor(async () =>
    expect(await fetchBudi()).toMatchObject({ nickname: null, job_title: 'Barista' }),
  );
});

test('whoever stops working here and has a PIN is said to open the till still', async () => {
  const shop = await server.business({ outlet: { modules: ['absensi'] } });
  // Without a user_id the employee isn't tied to anyone on the till's staff.
  const add = async (name: string, user_id?: string): Promise<Employee> => {
    const person = { client_event_id: crypto.randomUUID(), name, outlet_ids: [shop.outlet.id], user_id };
    return (await shop.owner.post('/v1/employees', person)).body;
  };
  const { user: bagus } = await shop.staff('cashier');
  recordFetchOutcome(true);
  await setSession(anAccount(shop));
  // Opens the archive sheet without confirming it and tells whether the PIN warning is in it. It
  // unmounts at the end, so that the next call doesn't find two panes on the screen.
  const ask = async (employee: Employee) => {
    const { unmount } = renderInTill(
      <SessionContext value={{ session: enterAsOwner(anAccount(shop)), signOutForKitchen: vi.fn() }}>
        <Page first={employee} fetch={async () => employee} />
      </SessionContext>,
    );
    // The warning depends on the cached staff, and queryByText doesn't wait. Asked too early, it
    // would find no warning for anybody.
    await waitFor(() => expect(getCachedStaff()).toBeTruthy());
    fireEvent.click(await screen.findByText('Sudah tidak bekerja'));
    // Waits for the sheet's own text first, so a missing warning can't just mean that the sheet
    // isn't drawn yet.
    await screen.findByText(/tidak bisa absen lagi/);
    const warning = screen.queryByText(/^PIN kasirnya masih berlaku/);
    unmount();
    return warning !== null;
  };
  expect(await ask(await add('Eko'))).toBe(false);
  expect(await ask(await add('Bagus', bagus.id))).toBe(true);
});
