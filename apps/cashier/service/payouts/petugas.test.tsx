/*
 * Drives the staff panel by its buttons against a till server with a sample barber shop, and
 * checks both the screen and the rows in the server's database. One server serves all tests, while
 * each test makes its own shop. Whatever a test needs from the start, such as an earlier payout,
 * days off or an open till, is written before openPanel, because the panel reads when it is
 * rendered. Later changes come from presses, or from a request followed by a stream signal.
 */
import { addDays } from '@meradin/domain/schedule/businessDay';
import { openDayAt, openDaysOf } from '@meradin/domain/schedule/openDay';
import { workingOn } from '@meradin/domain/service/workingOn';
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { expect, test, vi } from 'vitest';
import { addPeople } from '../../../server/src/sample/barber/people';
import { addServices } from '../../../server/src/sample/barber/services';
import { staffPayouts } from '../../../server/src/service/commissionRows';
import { serviceStaff } from '../../../server/src/service/serviceStaff';
import { openTill } from '../../../server/src/testing/bills';
import { refreshOutletsCache } from '../../api/outlet/outlets';
import { emitStreamSignal } from '../../api/stream/streamSignals';
import { dayLabel } from '../../kit/dates/dayLabel';
import { SessionContext } from '../../session/SessionContext';
import { anAccount, openShop } from '../../session/shop.fixture';
import { enterAsOwner } from '../../session/staffSession';
import { ShiftContext } from '../../shift/ShiftContext';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { PetugasPanel } from './PetugasPanel';

const server = await startTillServer();

/**
 * The tests find people by name, so they rely on the sample containing Andi and Candra.
 */
async function aBarber() {
  const { shop } = await openShop(server, { vertical: 'service', modules: [] });
  const sample = { db: shop.db, outlet: shop.outlet, owner: shop.owner.user, now: new Date() };
  addServices(sample);
  addPeople(sample);
  return shop;
}

/**
 * The outlets are read again first, since the shop was made just now. The shift is null, so a
 * drawer can be paid from only through the drawerShiftId that comes with the balances.
 */
async function openPanel(shop: Awaited<ReturnType<typeof aBarber>>) {
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
  await refreshOutletsCache();
  renderInTill(
    <SessionContext value={{ session: enterAsOwner(anAccount(shop)), signOutForKitchen: vi.fn() }}>
      <ShiftContext value={{ shift: null, shiftPendingSync: false, closeAndExit: vi.fn() }}>
        <PetugasPanel />
      </ShiftContext>
    </SessionContext>,
  );
}

/**
 * Waits for a match and clicks the last one, as the same name can be on screen more than once. A
 * string has to match the whole name: 'Andi' does not hit 'Ubah Andi'.
 */
const press = async (name: string | RegExp) =>
  fireEvent.click((await screen.findAllByRole('button', { name })).at(-1)!);

// The number is what was paid ahead. With 200_000 and nothing earned, the balance is −200.000, and
// it must still be there after Andi has left.
test.each([
  ['whoever has left can come back', 0],
  ['what they were paid ahead waits with them', 200_000],
])('nobody leaves by one press, and %s', async (_, ahead) => {
  const shop = await aBarber();
  if (ahead > 0)
    shop.db.insert(staffPayouts, {
      outlet_id: shop.outlet.id,
      service_staff_id: shop.db.first(serviceStaff, { name: 'Andi' })!.id,
      commission_minor: ahead,
      tips_minor: 0,
      source: 'outside',
      paid_at: new Date().toISOString(),
      shift_id: null,
      actor_user_id: shop.owner.user.id,
      approver_user_id: null,
    });
  await openPanel(shop);
  await press('Andi');
  await press('Ubah Andi');
  // The first press only asks, and Batal withdraws the question. The next press therefore asks
  // anew, and only the one after it makes Andi leave.
  await press('Sudah keluar');
  await press('Batal');
  await press('Sudah keluar');
  expect(screen.queryByRole('button', { name: 'Andi' })).not.toBeNull();
  await press('Sudah keluar');
  // The check after this one does not wait, so the question has to be gone before it looks for
  // Andi.
  await waitFor(() => expect(screen.queryByRole('button', { name: 'Batal' })).toBeNull());
  expect(screen.queryByRole('button', { name: 'Andi' })).toBeNull();
  await press('Sudah keluar (1)');
  await press('Andi');
  if (ahead > 0) {
    // With money still open, the way back takes one more press: the balance is shown first, and
    // 'Kerja lagi' comes after 'Ubah Andi'.
    await screen.findAllByText('−200.000');
    await press('Ubah Andi');
  }
  await press('Kerja lagi');
  await waitFor(() => expect(screen.queryByText(/^Sudah keluar/)).toBeNull());
  expect(screen.queryByRole('button', { name: 'Andi' })).not.toBeNull();
});

// The turns start with the opposite of what tomorrow would be. Without days off Andi would work,
// so Libur comes first and Masuk takes it back; with all seven days off it is the other way round.
test.each([
  ['works every day', [], ['Libur', 'Masuk']],
  ['is off every week on that one', [1, 2, 3, 4, 5, 6, 7], ['Masuk', 'Libur']],
] as const)('who %s changes tomorrow ahead, and takes it back the same way', async (_, off, turns) => {
  const shop = await aBarber();
  const { id } = shop.db.first(serviceStaff, { name: 'Andi' })!;
  shop.db.update(serviceStaff, id, { regular_days_off: [...off] });
  await openPanel(shop);
  // Counted from the outlet's open business day, which need not be the calendar day of the machine
  // that runs the test.
  const tomorrow = addDays(openDayAt(openDaysOf(shop.outlet), Date.now()), 1);
  const day = dayLabel(tomorrow, 'id-ID');
  await press('Andi');
  for (const says of turns) {
    await press('Ubah Andi');
    await press('Hari lain');
    await press(`${says} ${day}`);
    await screen.findByText(`Andi ${says.toLowerCase()} ${day}`);
    // The button has to be gone before the next turn starts, or its presses could land in the
    // sheet that is still closing.
    await waitFor(() => expect(screen.queryByRole('button', { name: `${says} ${day}` })).toBeNull());
    // Reads the person from the database again, since the text on screen alone does not prove that
    // the change was stored.
    expect(workingOn(shop.db.get(serviceStaff, id), tomorrow)).toBe(says === 'Masuk');
  }
});

test('whoever paid the wrong person takes it back, at once or later', async () => {
  const shop = await aBarber();
  await openPanel(shop);
  const pay = async () => {
    await press('Jumlah lain');
    // The keys append: 8, 5 and 000 make 85.000. Each press is awaited, so the order holds.
    for (const key of ['8', '5', '000']) await press(key);
    await press('Bayar');
    await screen.findByRole('button', { name: /^Dibayar/ });
  };
  // An undone payout stays as a row with voided_at set, so the count adds up over the test: 1
  // after the first undo, 2 after the second.
  const undone = async (count: number) => {
    await waitFor(() => expect(screen.queryByRole('button', { name: /^Dibayar/ })).toBeNull());
    expect(shop.db.list(staffPayouts).filter(({ voided_at }) => voided_at)).toHaveLength(count);
  };
  await press('Andi');
  await pay();
  await press('Urungkan');
  await undone(1);
  // The same amount to the same person is a new payout here, because usePayOne takes a new event
  // id after each success.
  await pay();
  await press(/^Dibayar/);
  await press('Tandai tidak jadi');
  await undone(2);
});

test('whoever pays somebody reads what they still have of an advance', async () => {
  const shop = await aBarber();
  const andi = shop.db.first(serviceStaff, { name: 'Andi' })!;
  const { shiftId } = await openTill(shop);
  // Posts straight to the server, past the panel. Each call has its own event id, so the advance
  // and its repayment are two movements.
  const move = (type: string, amount: number, kind: string) =>
    shop.owner.post(`/v1/shifts/${shiftId}/till-movements`, {
      client_event_id: crypto.randomUUID(),
      type,
      amount,
      reason: 'Kasbon Andi',
      actor_user_id: '',
      purpose: { kind, service_staff_id: andi.id, person_name: 'Andi' },
    });
  expect((await move('pay_out', 100_000, 'staff_advance')).status).toBe(200);
  await openPanel(shop);
  await press('Andi');
  await screen.findByText('Kasbonnya Rp 100.000 belum dikembalikan');
  await move('pay_in', 100_000, 'staff_advance_repayment');
  // The repayment did not go through the panel, so the signal is sent by hand; it makes
  // useAdvanceOf read again and arrive at 0.
  emitStreamSignal(shop.outlet.id, { kind: 'drawer_changed' });
  await waitFor(() => expect(screen.queryByText(/^Kasbonnya/)).toBeNull());
});

test('whoever takes what one barber gets out of the drawer does so for the next one, too', async () => {
  const shop = await aBarber();
  await openTill(shop);
  await openPanel(shop);
  await press('Andi');
  fireEvent.click(await screen.findByRole('tab', { name: /^Dari laci/ }));
  await press('Candra');
  await press('Jumlah lain');
  for (const key of ['5', '0', '000']) await press(key);
  await press('Bayar');
  // The list must hold exactly this one row: Candra was paid from the drawer although the tab was
  // pressed while Andi was open.
  await waitFor(() => expect(shop.db.list(staffPayouts)).toMatchObject([{ source: 'drawer' }]));
});
