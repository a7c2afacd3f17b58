/*
 * Runs pairing against a test server: from a session, by code, with refusals and outages, and with
 * what hangs on it, the renewal of the token and the cursor of sales. The modules keep their state
 * between tests, so a pairing or last error from one test is still there in the next. Each test
 * therefore signs in to a business of its own first.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { startTillServer } from '../../testing/startTillServer';
import { getPairedDeviceId } from '../http/pairedDevice';
import { setSessionToken, setToken } from '../http/tokens';
import { recordFetchOutcome } from '../online/onlineStatus';
import { getActiveTenant, setActiveTenant } from '../storage/activeTenant';
import { fetchDeviceMe } from './fetchDeviceMe';
import { listOutletDevices } from './outletDevices';
import { getLastPairSelfError } from './pairDeviceSelf';
import { forgetPairing, getPairing, pairSelfFromSession, subscribePairing } from './pairing';
import { pairDevice, redeemPairingCode } from './pairingCode';
import { refetchCursor } from './refetchCursor';
import { getCursor, setCursor } from './saleSequence';
import { tillFetch } from './tillFetch';

const server = await startTillServer();
beforeEach(() => {
  setToken(null);
  recordFetchOutcome(true);
});

const PAIR_SELF = '/v1/devices/pair-self';

async function signIn() {
  const shop = await server.business();
  setSessionToken(shop.owner.token);
  setActiveTenant(shop.tenantId);
  return shop;
}

test('a paired till belongs to its outlet, also after a restart', async () => {
  const { tenantId, outlet, staff } = await signIn();
  setToken((await staff('cashier')).token);
  const heard = vi.fn();
  const end = subscribePairing(heard);
  const pairing = await pairSelfFromSession(outlet.id);
  // Ended before the checks, so the one call counted below belongs to this pairing.
  end();
  expect(pairing).toEqual({
    tenantId,
    outletId: outlet.id,
    deviceId: getPairedDeviceId(),
    token: expect.any(String),
  });
  expect([getPairing(), heard.mock.calls.length]).toEqual([pairing, 1]);
  expect(await listOutletDevices(outlet.id)).toMatchObject([{ id: pairing?.deviceId, platform: 'web' }]);

  // Fresh copies of the modules act as the restart: their memory is empty, and only what was
  // stored comes back through `loadPairing`. The functions imported at the top still belong to the
  // old copies.
  vi.resetModules();
  const restarted = await import('./pairing');
  const { getActiveTenant: activeAfterRestart } = await import('../storage/activeTenant');
  expect(restarted.getPairing()).toBeNull();
  await restarted.loadPairing();
  expect([restarted.getPairing(), activeAfterRestart()]).toEqual([pairing, tenantId]);

  // Without an outlet, but with the same install id as before, the server answers with the same
  // device.
  expect((await pairSelfFromSession())?.deviceId).toBe(pairing?.deviceId);
  await forgetPairing();
  expect([getPairing(), getPairedDeviceId(), getActiveTenant()]).toEqual([null, null, null]);
});

test('a tablet that people only clock in at stays paired', async () => {
  // The clock stands 2 × 86,400,000 ms, or 48 hours, back while the till pairs, so the token is
  // that old once real time returns. Only `Date` is faked, so timers go on running.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() - 2 * 86_400_000 });
  const { outlet } = await signIn();
  // The string is taken out at once: `renewPairing` changes the pairing object in place, and a
  // kept object would be compared with itself.
  const old = (await pairSelfFromSession(outlet.id))?.token;
  vi.useRealTimers();
  // `tillFetch` takes over the token from the answer's header before it resolves, so the next line
  // can check it straight away.
  await tillFetch('/v1/users', { method: 'GET' });
  expect(getPairing()?.token).not.toBe(old);
  expect(await tillFetch('/v1/users', { method: 'GET' })).toMatchObject({ kind: 'ok' });
});

test('moves to another business of the account than the active one', async () => {
  const there = await server.business();
  const here = await signIn();
  // The session is now the other owner's while the active business is still `here`, so the tenant
  // has to be named in the call.
  setSessionToken(there.owner.token);
  expect((await pairSelfFromSession(there.outlet.id, there.tenantId))?.tenantId).toBe(there.tenantId);
  expect(getActiveTenant()).not.toBe(here.tenantId);
});

test('knows why it could not pair', async () => {
  const { ownerElsewhere } = await signIn();
  // Compared by identity further down: a failed attempt must leave the very same object in place.
  const before = getPairing();
  // The elements are evaluated in order, so the attempt is over before its error is read.
  const reason = async () => [await pairSelfFromSession(), getLastPairSelfError()];
  server.fail(PAIR_SELF, { status: 503 }, { times: 1 });
  expect(await reason()).toEqual([null, 'http_503']);
  server.fail(PAIR_SELF, { dropAnswer: true }, { times: 1 });
  expect(await reason()).toEqual([null, 'network']);
  expect(getPairing()).toBe(before);

  const pairing = await pairSelfFromSession();
  expect(getLastPairSelfError()).toBeNull();
  // Removed on the server only; the till still sends its install id and is refused. That refusal
  // has a status below 500, so its code is reported instead of "http_" and the status.
  await ownerElsewhere().delete(`/v1/devices/${pairing?.deviceId}`);
  expect(await reason()).toEqual([null, 'device_revoked']);
});

test('redeems a code once, and says what is wrong with others', async () => {
  const { owner, outlet } = await signIn();
  const about = { outlet_id: outlet.id, device_kind: 'kds' };
  const { code } = (await owner.post('/v1/devices/pairing-codes', about)).body;
  // A 200 whose body is not the API's JSON: reading it throws, which ends as "network". The code
  // is not used up, so the next call can still pair with it.
  server.fail('/v1/devices/pair', { portal: 200 }, { times: 1 });
  expect(await redeemPairingCode(code)).toEqual({ ok: false, reason: 'network' });
  expect(await pairDevice(code, { printCapable: true })).toMatchObject({
    outlet_id: outlet.id,
    device_kind: 'kds',
  });
  expect(await redeemPairingCode(code)).toEqual({ ok: false, reason: 'not_found' });
  const tries = [];
  // Only the last of the ten tries has to be limited; when the limit sets in is left open.
  for (let i = 0; i < 10; i++) tries.push(await redeemPairingCode('NEVER1'));
  expect(tries.at(-1)).toEqual({ ok: false, reason: 'rate_limited' });
});

test('tells a server that refuses from one that is out of reach', async () => {
  const { device } = await signIn();
  const { token, deviceId } = device();
  const onUnreachable = vi.fn();
  const ask = (bearer?: string) => fetchDeviceMe(bearer, { onUnreachable });
  expect(await ask(token)).toMatchObject({ device_id: deviceId, uses_kds: false });
  // A refused token and a missing one both give null without the callback; for the missing one no
  // request is sent at all.
  expect([await ask('a.b.c'), await ask()]).toEqual([null, null]);
  expect(onUnreachable).not.toHaveBeenCalled();
  // The 403 would be a refusal if it came from the API. Here it doesn't, so it counts as out of
  // reach like the other three, which makes four calls in all.
  for (const fault of [{ portal: 200 }, { portal: 403 }, { status: 503 }, { dropAnswer: true }] as const) {
    server.fail('/v1/devices/me', fault, { times: 1 });
    expect(await ask(token)).toBeNull();
  }
  expect(onUnreachable).toHaveBeenCalledTimes(4);
});

test('the numbers of sales never run backwards', async () => {
  await signIn();
  await pairSelfFromSession();
  await setCursor(7);
  // The server has taken no sale yet and answers 0. As 0 is not above 7, `raiseCursor` leaves the
  // 7 alone.
  expect([await refetchCursor(), await getCursor()]).toEqual([0, 7]);
});
