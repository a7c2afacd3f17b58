/*
 * Drives the real gate through its screens against a till server started for this run. A test
 * usually puts a business on the server, signs its owner in on the device, opens the gate and then
 * chooses people and types PINs as a person would. A small `Till` behind the gate shows who has
 * come in. Session, pairing, stored values and connection status outlive a single test, so they
 * are set back around each one.
 */
import { aSale } from '@meradin/server/testing/bills';
import { act, cleanup, fireEvent, renderHook, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { accounts, pins, users } from '../../../server/src/core/identity';
import { outlets } from '../../../server/src/outlet/outlets';
import { forgetPairing, getPairing, pairSelfFromSession } from '../../api/device/pairing';
import { apiFetch } from '../../api/http/client';
import { getSessionToken } from '../../api/http/tokens';
import { recordFetchOutcome } from '../../api/online/onlineStatus';
import { enqueue } from '../../api/outbox/queue/queue';
import { deleteSync, flush } from '../../api/storage/fastStorage';
import { cacheStaff, getCachedStaff, listStaff, type StaffMember } from '../../api/team/staff';
import { newWrite } from '../../api/write/newWrite';
import { Text } from '../../kit/text/Text';
import { currentPhase, enterPhase } from '../../shell/boot/rootState';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { learnOwnId } from '../account/ownIdHere';
import { useOwnAccount } from '../account/useOwnAccount';
import { stampActivityNow, writeLastActivityMs } from '../lastActivity';
import { getSession, setSession } from '../merchantSession';
import { hasLiveCachedPin } from '../pinCache';
import { useSession } from '../SessionContext';
import { anAccount, cutConnection } from '../shop.fixture';
import { getStaffSession, lockStaff, signOut } from '../staffSession';
import { loadRememberedWorkplace, WORKPLACE_KEY } from '../workplace/rememberedWorkplace';
import { switchWorkplace } from '../workplace/switchWorkplace';
import { AuthGate } from './AuthGate';
import { gateSlots } from './gateSlots';
import { clearPinAskAfterSignIn, markPinAskAfterSignIn } from './pinAsk';
import { SessionEnd } from './SessionEnd';

// The library moves nothing without a browser that draws.
vi.mock('../../kit/motion/useShake', () => ({ useShake: () => ({ shake: () => {} }) }));

const server = await startTillServer();
// A test may end with the connection counted as lost, and the next one must start online.
beforeEach(() => recordFetchOutcome(true));
// The real clock comes back first, as a test may have left a false date. The screen goes before
// the session does, so no mounted gate reacts to the clearing up.
afterEach(async () => {
  vi.useRealTimers();
  cleanup();
  await signOut();
  await forgetPairing();
  await clearPinAskAfterSignIn();
  deleteSync(WORKPLACE_KEY);
});

/**
 * Reads the name from the session context, so its text appears only once the gate has let somebody
 * in.
 */
const Till = () => <Text>{`${useSession().session.staffName} sells`}</Text>;
const openGate = () =>
  renderInTill(
    <AuthGate>
      <Till />
    </AuthGate>,
  );

/**
 * Looks each key up afresh, since the keypad may be drawn anew between two digits.
 */
async function type(digits: string) {
  for (const digit of digits) fireEvent.click(await screen.findByRole('button', { name: digit }));
}
const choose = async (name: string) => fireEvent.click(await screen.findByRole('radio', { name }));
const press = async (name: string | RegExp) => fireEvent.click(await screen.findByRole('button', { name }));
const sells = (name: string) => screen.findByText(`${name} sells`);

/** A business whose owner has signed in on a new device. */
async function newDevice({ ownerPin = false } = {}) {
  // Without `ownerPin` the business has no PIN for its owner, which leads the gate to have one
  // made. With it, the hash is stored before the sign-in, so the gate's first question already
  // finds it.
  const shop = await server.business();
  if (ownerPin) {
    const hash = await server.hasher.pin.hash('2468');
    shop.db.insert(pins, { id: shop.owner.user.id, hash });
  }
  await setSession(anAccount(shop));
  return shop;
}

test('a new owner makes a PIN, typed twice, and stands in the till', async () => {
  const { outlet } = await newDevice();
  // Fails one request only, so that the second press can succeed.
  server.fail('/v1/auth/pin', { status: 503 }, { times: 1 });
  openGate();
  // The first four digits are kept as 1357; the next four make 1358, which differs, so both
  // entries are dropped and the typing starts from nothing.
  await type('13571358');
  await screen.findByText('PIN tidak sama. Mulai lagi dari awal.');
  await type('13571357');
  await press('Simpan PIN dan buka kasir');
  // It is stored by now: a second try must not store it again.
  await screen.findByText('Server belum menjawab. Coba lagi sebentar lagi.');
  await press('Simpan PIN dan buka kasir');
  await sells('Ibu Uji');
  expect(getPairing()?.outletId).toBe(outlet.id);
});

test('who came with an account from an earlier job is known by it, and makes a PIN as well', async () => {
  const shop = await server.business();
  const { id, display_name } = shop.owner.user;
  // Gives the user an account with an id of its own. From here on the account's id and the user's
  // id differ, which is what this test is about.
  const account = server.store.server.insert(accounts, { display_name, session_version: 1 });
  shop.db.update(users, id, { account_id: account.id });
  const { token = '' } = server.signIn(account.id, shop.tenantId);
  const session = anAccount(shop);
  // The session carries the account's id, while the staff session further down must carry the
  // user's.
  await setSession({ ...session, token, user: { ...session.user, userID: account.id } });
  openGate();
  await type('13571357');
  fireEvent.keyDown(document.body, { key: 'Enter' });
  await sells('Ibu Uji');
  expect(getStaffSession()?.staffId).toBe(id);
  const { result } = renderHook(useOwnAccount);
  await waitFor(() => expect(result.current?.userID).toBe(account.id));
  // Each later start is as quick as anybody's: nobody has to be asked who they are.
  await listStaff();
  // Watches `fetch` from here only, after the staff list has been loaded, so an earlier request
  // doesn't count.
  const asked = vi.spyOn(globalThis, 'fetch');
  onTestFinished(() => asked.mockRestore());
  await learnOwnId({ userID: account.id }, shop.tenantId);
  expect(asked).not.toHaveBeenCalled();
});

test('a cashier comes in with her PIN, and after her the next, also without a connection', async () => {
  const shop = await newDevice();
  const { user } = await shop.staff('cashier', { display_name: 'Sari' });
  openGate();
  await choose('Sari');
  await type('9999');
  await screen.findByText('PIN salah. Coba lagi.');
  await type('1234');
  await sells('Sari');
  // The PIN has to be in the cache before the connection is cut, or the offline entry would have
  // nothing to compare with.
  await waitFor(async () => expect(await hasLiveCachedPin(user.id)).toBe(true));

  const mend = cutConnection(server);
  await act(lockStaff);
  // Nobody is chosen again after the lock: the gate still has the same person selected and takes
  // the digits at once.
  await type('9999');
  await screen.findByText(/PIN salah \(1 kali\)/);
  await type('1234');
  await sells('Sari');
  mend();
});

test('a till that stood at the gate over a closed day lists everybody, and keeps the names until then', async () => {
  const shop = await newDevice();
  await shop.staff('cashier', { display_name: 'Sari' });
  openGate();
  await screen.findByRole('radio', { name: 'Sari' });
  await shop.staff('cashier', { display_name: 'Budi' });
  // An answer to what was asked before may still come, and counts for a day: so the computer may have to sleep twice.
  await vi.waitFor(() => {
    const staff = getCachedStaff();
    // Dates the cached list 26 hours back, more than the day for which an answer counts. This is
    // repeated on each attempt, since a late answer could renew the list.
    if (staff) keepSince(staff, Date.now() - 26 * 3_600_000);
    // The cashier comes last, and so is the one expected to be checked.
    for (const name of ['Ibu Uji', 'Sari']) fireEvent.click(screen.getByRole('radio', { name }));
    expect(screen.getByRole('radio', { name: 'Sari', checked: true })).toBeTruthy();
    expect(screen.getByRole('radio', { name: 'Budi' })).toBeTruthy();
  });
});

/**
 * Only `Date` is replaced, and only until `cacheStaff` returns its promise. This works as long as
 * the time is read before its first wait.
 */
function keepSince(staff: StaffMember[], now: number) {
  vi.useFakeTimers({ toFake: ['Date'], now });
  void cacheStaff(staff);
  vi.useRealTimers();
}

test('an owner without a PIN makes one though colleagues have theirs', async () => {
  const shop = await newDevice();
  await shop.staff('cashier', { display_name: 'Sari' });
  // The second cashier belongs to another outlet, so the gate of this one must not list him.
  const elsewhere = shop.db.insert(outlets, { name: 'Kemang', vertical: 'fnb' });
  await shop.staff('cashier', { display_name: 'Budi', outlet_ids: [elsewhere.id] });
  await pairSelfFromSession(shop.outlet.id);
  openGate();
  await choose('Ibu Uji');
  expect(screen.queryByRole('radio', { name: 'Budi' })).toBeNull();
  await press('Buat PIN');
  await type('13571357');
  await press('Simpan PIN dan buka kasir');
  await sells('Ibu Uji');
  // After the lock the gate asks for the PIN instead of offering to make one, which shows that the
  // new PIN was stored.
  await act(lockStaff);
  await screen.findByText('Masukkan PIN');
});

test('guests who hold the device can’t make themselves a PIN in the owner’s name, nor sign the business out', async () => {
  const shop = await newDevice();
  await shop.staff('cashier', { display_name: 'Sari' });
  openGate();
  await choose('Ibu Uji');
  await screen.findByRole('button', { name: 'Buat PIN' });
  expect(screen.getByText('Keluar dari akun')).toBeTruthy();
  // Replacing the hook draws nothing by itself. Choosing the cashier and then the owner again
  // makes the gate render with the new answer.
  vi.spyOn(gateSlots, 'useHandBack').mockReturnValue({ title: 'Kembali dari Meja 5', summary: '' });
  await choose('Sari');
  await choose('Ibu Uji');
  await screen.findByText('Kembali dari Meja 5');
  expect(screen.queryByRole('button', { name: 'Buat PIN' })).toBeNull();
  expect(screen.queryByText('Keluar dari akun')).toBeNull();
});

test('an owner who works alone may put the PIN off, but not at a till that was locked', async () => {
  await newDevice({ ownerPin: true });
  await markPinAskAfterSignIn();
  const first = openGate();
  await press('Nanti saja, buka kasir');
  await sells('Ibu Uji');
  first.unmount();
  await signOut();

  // Counts as recent use, so the long absence that would also ask for a PIN plays no part, and
  // this start can go straight to the till.
  stampActivityNow();
  const second = openGate();
  await sells('Ibu Uji');
  await act(lockStaff);
  await screen.findByText('Masukkan PIN');
  expect(screen.queryByRole('button', { name: 'Nanti saja, buka kasir' })).toBeNull();
  second.unmount();

  // The till was locked when the last gate was unmounted. Recent use must not undo that: the PIN
  // is needed again.
  stampActivityNow();
  openGate();
  await type('2468');
  await sells('Ibu Uji');
});

test('a till that was taken away by somebody else is shut, and only signing in anew opens it', async () => {
  const shop = await newDevice();
  await shop.staff('cashier', { display_name: 'Sari' });
  // `SessionEnd` is rendered beside the gate, and the phase is set to what it would be in a
  // running till.
  act(() => enterPhase('in'));
  renderInTill(<SessionEnd />);
  openGate();
  await choose('Sari');
  await type('1234');
  await sells('Sari');
  // The manager removes the device on the server, and the till hears nothing of it yet. The next
  // request is the one that tells it, and its own failure is of no interest here.
  const away = await (await shop.staff('manager')).delete(`/v1/devices/${getPairing()?.deviceId}`);
  expect(away.status).toBe(204);
  await act(() => apiFetch('/v1/users').catch(() => undefined));
  await screen.findByText('Perangkat ini sudah dilepas');
  // The pairing and the cached names must both be gone, so that the old staff can't come in again.
  expect([getPairing(), getCachedStaff()]).toEqual([null, undefined]);
  expect(screen.getByRole('button', { name: 'Masuk ulang' })).toBeTruthy();
});

test('a till that comes back from a long holiday opens with a PIN, though its account’s session has ended', async () => {
  const shop = await newDevice();
  await shop.staff('cashier', { display_name: 'Sari' });
  act(() => enterPhase('in'));
  renderInTill(<SessionEnd />);
  openGate();
  await choose('Sari');
  await type('1234');
  await sells('Sari');
  // Moves only the date, by nine days; timers keep running, so waiting for the screen still works.
  // The clean-up after each test restores it.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 9 * 86_400_000 });
  // Many screens ask whose account it is; from then on no request carries it, and none can be refused for it.
  await act(async () => {
    await getSession();
    await lockStaff();
  });
  // The token is gone but the phase is still `in`: the end of the account's session must not throw
  // the till back to the sign-in.
  expect([currentPhase(), getSessionToken()]).toEqual(['in', null]);
  const body = aSale(shop.outlet.id);
  // A sale made now has to stay on the device. The gate counts it and says that somebody must come
  // in to send it.
  await act(() => enqueue({ kind: 'sale', ...newWrite(body.client_event_id), body }));
  await screen.findByText('1 belum terkirim, masuk untuk mengirim');
  await choose('Sari');
  await type('1234');
  await sells('Sari');
});

test('nobody is let in offline whom the device does not know', async () => {
  const shop = await newDevice();
  await shop.staff('cashier', { display_name: 'Sari' });
  // The device knows its outlet but has not loaded any staff yet. Offline it therefore has nobody
  // to show, and once the connection is back the list appears without opening the gate again.
  await pairSelfFromSession(shop.outlet.id);
  const mend = cutConnection(server);
  openGate();
  await screen.findByText('Belum bisa masuk tanpa internet');
  mend();
  await choose('Sari');
});

test('the owner chooses among outlets, and hears why one can not be entered', async () => {
  const shop = await newDevice();
  const second = shop.db.insert(outlets, { name: 'Kemang', vertical: 'fnb' });
  // The first pairing fails, so the alert must appear while the choice of outlet stays open for
  // another press.
  server.fail('/v1/devices/pair-self', { status: 503 }, { times: 1 });
  openGate();
  await choose('Kemang');
  await press('Lanjut');
  await screen.findByRole('alert');
  await press('Lanjut');
  await screen.findByText('Buat PIN Anda');
  expect(getPairing()?.outletId).toBe(second.id);

  // Switching must change the pairing and the remembered workplace together, or a later start
  // could go to the old outlet.
  await act(() => switchWorkplace(shop.tenantId, shop.outlet.id));
  expect([getPairing()?.outletId, loadRememberedWorkplace()?.outletId]).toEqual([
    shop.outlet.id,
    shop.outlet.id,
  ]);
});

// The last, since the store of this run is closed by the next.
test('after half an hour away, a restarted till asks for the PIN', async () => {
  const shop = await newDevice();
  await shop.staff('cashier', { display_name: 'Sari' });
  const before = openGate();
  await choose('Sari');
  await type('1234');
  await sells('Sari');
  before.unmount();
  // One minute more than the half hour after which the till counts as left.
  writeLastActivityMs(Date.now() - 31 * 60_000);
  await flush();

  // Fresh modules stand in for a restart: what was held in memory is lost and only stored values
  // remain. The storage is therefore read first, then the pairing, and then the gate is opened
  // with it.
  vi.resetModules();
  await (await import('../../api/storage/fastStorage')).hydrateFastStorage();
  const device = await import('../../api/device/pairing');
  await device.loadPairing();
  await (await import('./openGate')).openGate(device.getPairing()!);
  // Has to be imported again, because the import at the top still belongs to the modules from
  // before the restart.
  const restarted = await import('../staffSession');
  expect(restarted.getStaffSession()).toBeNull();
});
