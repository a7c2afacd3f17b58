import { afterEach, beforeEach, expect, type MockInstance, test, vi } from 'vitest';
import { fastStore } from '../../platform/storage/fastStore';
import { authRequest } from '../../session/signin/authRequest';
import { startTillServer } from '../../testing/startTillServer';
import { bumpCacheEpoch } from '../cache/cacheEpoch';
import { sendNetworkSlip } from '../device/networkPrinters';
import { currentStatus, recordFetchOutcome, setForcedOffline } from '../online/onlineStatus';
import { uploadTenantLogo } from '../outlet/tenantLogo';
import { setActiveTenant } from '../storage/activeTenant';
import { emitStreamSignal } from '../stream/streamSignals';
import type { ApiError } from './apiError';
import { apiFetch, apiFetchRaw } from './client';
import { gotNoAnswer, isNotFromApi, isTransient, wasNotSent } from './errors';
import { armBootGetReuse } from './readSharing';
import { requestTenantFor } from './requestTenants';
import { fetchWithTimeout } from './timeLimits';
import { setKitchenModeToken, setSessionToken, setToken } from './tokens';

const server = await startTillServer();
const send = globalThis.fetch;
let sent: MockInstance<typeof fetch>;

interface Person {
  token?: string;
  tenantId?: string;
}

function signIn({ token, tenantId }: Person) {
  setSessionToken(token);
  setActiveTenant(tenantId);
}

const A_PICTURE = { uri: '', file: new Blob(), fileName: 'logo.png', mimeType: 'image/png' };
const A_SLIP = { id: 'slip-1', address: '10.0.0.7', run: 'run-1', asked_at: '2026-12-31T12:00:00.000Z' };

const failureOf = (request: Promise<unknown>): Promise<ApiError> =>
  request.then(
    () => {
      throw new Error('it succeeded');
    },
    (error) => error,
  );

const outletNames = async () => {
  const { outlets } = await apiFetch<{ outlets: { name: string }[] }>('/v1/outlets');
  return outlets.map(({ name }) => name);
};

beforeEach(async () => {
  const { owner } = await server.business();
  signIn(owner);
  sent = vi.spyOn(globalThis, 'fetch');
});
afterEach(() => {
  setToken(null);
  setKitchenModeToken(null, null);
  recordFetchOutcome(true);
  armBootGetReuse(0);
});

test('a device without space still gets its answers', async () => {
  // Long after the last answer, so that the clock of the next one is to be kept.
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 3_600_000);
  const full = vi.spyOn(fastStore, 'setString').mockImplementation(() => {
    throw new Error('no space left');
  });
  expect(await outletNames()).toHaveLength(1);
  expect(full).toHaveBeenCalled();
  vi.mocked(Date.now).mockRestore();
  full.mockRestore();
});

test('asks once for what several screens want at the same time', async () => {
  const [one, other] = await Promise.all([apiFetch('/v1/outlets'), apiFetch('/v1/outlets')]);
  expect(other).toBe(one);
  expect(sent).toHaveBeenCalledTimes(1);

  const answers = await Promise.all([1, 2, 3].map(() => apiFetchRaw('/v1/outlets')));
  expect(sent).toHaveBeenCalledTimes(2);
  expect(await Promise.all(answers.map((answer) => answer.json()))).toEqual([one, one, one]);

  const { signal } = new AbortController();
  await Promise.all([apiFetch('/v1/outlets'), apiFetch('/v1/outlets', { signal })]);
  expect(sent).toHaveBeenCalledTimes(4);
});

test('never gives one business the data of another, nor one person the other one’s', async () => {
  const here = await server.business({ outlet: { name: 'Tebet' } });
  const there = await server.business({ outlet: { name: 'Kuta' } });
  armBootGetReuse(15_000);
  signIn(here.owner);
  const first = outletNames();
  signIn(there.owner);
  expect(await Promise.all([first, outletNames()])).toEqual([['Tebet'], ['Kuta']]);

  signIn(here.owner);
  setToken((await here.staff('cashier')).token);
  sent.mockClear();
  await outletNames();
  setToken((await here.staff('manager')).token);
  await outletNames();
  expect(sent).toHaveBeenCalledTimes(2);
});

test('takes the body at hand when the server says that nothing has changed', async () => {
  const first = await apiFetch('/v1/outlets');
  expect(await apiFetch('/v1/outlets')).toBe(first);
  const answers = await Promise.all(sent.mock.results.map(({ value }) => value as Promise<Response>));
  expect(answers.map(({ status }) => status)).toEqual([200, 304]);

  // A tag of the caller's own, for which there is no body here.
  const tag = answers[0]?.headers.get('ETag') ?? '';
  bumpCacheEpoch();
  expect(await apiFetch('/v1/outlets', { headers: { 'If-None-Match': tag } })).toEqual(first);
});

test('whoever unlocks the till again hears that nothing has changed, and nobody else does', async () => {
  const shop = await server.business();
  signIn(shop.owner);
  const [one, other] = [await shop.staff('cashier'), await shop.staff('cashier')];
  const login = { user_id: one.user.id, outlet_id: shop.outlet.id, pin: '1234' };
  const again: string = (await shop.device().post('/v1/auth/pin', login)).body.token;
  expect(again).not.toBe(one.token);
  sent.mockClear();
  for (const bearer of [one.token, again, other.token]) {
    setToken(bearer);
    await apiFetch('/v1/outlets');
  }
  const answers = await Promise.all(sent.mock.results.map(({ value }) => value as Promise<Response>));
  expect(answers.map(({ status }) => status)).toEqual([200, 304, 200]);
});

test('refuses an answer that was asked for before the caches were wiped', async () => {
  server.fail('/v1/outlets', { delay: 30 }, { times: 1 });
  const late = apiFetch('/v1/outlets');
  bumpCacheEpoch();
  const fresh = apiFetch('/v1/outlets');
  await expect(late).rejects.toThrow('cache_epoch_moved');
  expect(await fresh).toHaveProperty('outlets');
});

test('answers start-up reads again without asking, until something is written', async () => {
  armBootGetReuse(15_000);
  const first = await apiFetch('/v1/outlets');
  expect(await apiFetch('/v1/outlets')).toBe(first);
  expect(sent).toHaveBeenCalledTimes(1);
  await apiFetch('/v1/outlets', { revalidateBootReuse: true });
  expect(sent).toHaveBeenCalledTimes(2);

  let letGo = () => {};
  const held = new Promise<void>((go) => {
    letGo = go;
  });
  sent.mockImplementationOnce((...request) => held.then(() => send(...request)));
  const write = apiFetch('/v1/outlets', { method: 'PATCH' }).catch(() => undefined);
  await apiFetch('/v1/outlets');
  await apiFetch('/v1/outlets');
  letGo();
  await write;
  await apiFetch('/v1/outlets');
  expect(sent).toHaveBeenCalledTimes(6);
});

test('asks anew once another till has changed something, also while an older answer is on its way', async () => {
  armBootGetReuse(15_000);
  server.fail('/v1/outlets', { delay: 40 }, { times: 1 });
  const old = apiFetch('/v1/outlets');
  emitStreamSignal('outlet', { kind: 'settings_changed' });
  await Promise.all([old, apiFetch('/v1/outlets')]);
  // On a slow machine the program may look for the server as well.
  const asked = () => sent.mock.calls.filter(([address]) => String(address).endsWith('/v1/outlets')).length;
  expect(asked()).toBe(2);
  emitStreamSignal('outlet', { kind: 'settings_changed' });
  await apiFetch('/v1/outlets');
  expect(asked()).toBe(3);
});

test.each([200, 403, 409] as const)(
  'takes a login page with %i for no answer of the server',
  async (portal) => {
    const stop = server.fail(/outlets/, { portal });
    const error = await failureOf(apiFetchRaw('/v1/outlets', { method: 'POST', body: '{}' }));
    expect([isNotFromApi(error), isNotFromApi(error.message), isTransient(error)]).toEqual([
      true,
      true,
      true,
    ]);
    await apiFetch('/v1/outlets').catch(() => undefined);
    await apiFetch('/v1/outlets').catch(() => undefined);
    stop();
    expect(currentStatus()).toBe('offline');
  },
);

test('says whether a failed request may have reached the server', async () => {
  server.fail('/v1/outlets', { dropAnswer: true }, { times: 1 });
  const dropped = await failureOf(apiFetch('/v1/outlets'));
  server.fail('/v1/outlets', { delay: 200 }, { times: 1 });
  const late = await failureOf(apiFetch('/v1/outlets', { timeoutMs: 20 }));
  expect([gotNoAnswer(dropped), gotNoAnswer(late), late.message]).toEqual([
    true,
    true,
    'api /v1/outlets: timed out',
  ]);

  const refused = await failureOf(apiFetch('/v1/nowhere'));
  expect(refused).toMatchObject({ status: 404, body: { error: 'unknown_route' } });
  expect(refused.message).toMatch(/^api \/v1\/nowhere: 404 .+ \[unknown_route\]$/);

  const unpaired = await failureOf(apiFetch('/v1/outlets', { kitchenScoped: true }));
  setSessionToken(null);
  const signedOut = await failureOf(apiFetch('/v1/outlets'));
  expect([unpaired, signedOut].map(wasNotSent)).toEqual([true, true]);
});

test.each([
  ['a picture over a weak line', 110, () => uploadTenantLogo(A_PICTURE)],
  ['a kitchen’s ticket, which is sent again then', 10, () => sendNetworkSlip(A_SLIP, new Uint8Array(3))],
  ['a new device that still brings its program', 45, () => authRequest('/v1/auth/login', {})],
])('waits for %s %i s', async (_what, seconds, send) => {
  vi.useFakeTimers();
  sent.mockImplementation(
    (_address, request) =>
      new Promise((_answer, fail) =>
        request!.signal!.addEventListener('abort', () => fail(new Error('cut'))),
      ),
  );
  const ended = vi.fn();
  send().then(ended, ended);
  await vi.advanceTimersByTimeAsync(seconds * 1000 - 1);
  expect(ended).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(ended).toHaveBeenCalledWith(expect.any(Error));
});

test('sends nothing while offline is confirmed, but for those who find out', async () => {
  setForcedOffline(true);
  await expect(apiFetch('/v1/outlets', { sendWhileOffline: true })).rejects.toThrow(
    'debug offline mode forced',
  );
  setForcedOffline(false);

  for (let failed = 0; failed < 3; failed++) recordFetchOutcome(false);
  sent.mockClear();
  await expect(apiFetch('/v1/outlets')).rejects.toThrow('api /v1/outlets: offline_fast_fail');
  await apiFetch('/v1/outlets', { sendWhileOffline: true });
  expect(await apiFetch('/v1/outlets')).toHaveProperty('outlets');
  expect(currentStatus()).toBe('online');
});

test('remembers for which business a write was tried', async () => {
  const [here, there] = [await server.business(), await server.business()];
  signIn(here.owner);
  const tried = failureOf(apiFetch('/v1/nowhere', { method: 'POST', body: '{"client_event_id":"sale-1"}' }));
  signIn(there.owner);
  await tried;
  await failureOf(apiFetch('/v1/nowhere', { method: 'POST', body: '[{"client_event_id":"sale-2"}]' }));
  expect(['sale-1', 'sale-2'].map(requestTenantFor)).toEqual([here.tenantId, null]);
});

test('gives a direct request up in time', async () => {
  server.fail('/v1/health', { delay: 200 }, { times: 1 });
  await expect(fetchWithTimeout(`${server.url}/v1/health`, {}, 20)).rejects.toThrow(
    'Network request failed (timed out after 20ms)',
  );
});
