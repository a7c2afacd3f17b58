/*
 * Checks version comparison, the reading of the policy, the rest points and the gate for versions
 * that are too old. Rest points and holds live in module state and would leak into the next test,
 * so tests push their ends into a shared list that is emptied after each one. The clock is faked
 * throughout.
 */
import { compareDottedVersions } from '@meradin/domain/device/versions';
import { act, screen } from '@testing-library/react';
import { Platform } from 'react-native';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Text } from '../../kit/text/Text';
import { renderInTill } from '../../testing/renderInTill';
import { fetchAuthPolicyOrNull } from './authPolicy';
import { enterRest, holdUpdate, restHeldNow, restReady } from './restPoints';
import { VersionGate } from './VersionGate';

const ends: (() => void)[] = [];
beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  // splice(0) empties the list as it hands the functions over, so none of them runs again after a
  // later test.
  for (const end of ends.splice(0)) end();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/**
 * Each call gets a new Response, because a body can be read only once.
 */
const serverSays = (policy: object) =>
  vi.spyOn(globalThis, 'fetch').mockImplementation(async () => Response.json(policy));

test.each([
  ['2.4', '2.4.0', 0],
  ['2.10', '2.9', 1],
  ['2.9.9', ' 2.10.0 ', -1],
  ['2.x', '2.0', null],
  ['', '1', null],
])('version %j against %j is %s', (a, b, order) => {
  expect(compareDottedVersions(a, b)).toBe(order);
});

test('the policy is asked for without any bearer, and what is missing forbids nothing', async () => {
  const request = serverSays({ min_cashier_version: ' 2.3.0 ', password_login: 'yes' });
  expect(await fetchAuthPolicyOrNull()).toMatchObject({
    minCashierVersion: '2.3.0',
    recommendedCashierVersion: '',
    passwordLogin: null,
    whatsappDown: false,
  });
  // The second argument of fetch holds its options.
  expect(request.mock.calls[0]?.[1]).not.toHaveProperty('headers');
});

test.each([
  ['login', 0, 0, true],
  ['idleSell', 119_000, 120_000, false],
  ['idleSell', 120_000, 120_000, true],
  ['idleSell', 120_000, 60_000, false],
  ['kitchenEmpty', 299_000, 0, false],
  ['kitchenEmpty', 300_000, 0, true],
] as const)('at rest in "%s" for %i ms, untouched for %i ms: %s', (kind, held, quiet, ready) => {
  ends.push(enterRest(kind, 1000));
  expect(restReady(1000 + held, quiet)).toBe(ready);
  expect(restHeldNow()).toBe(kind !== 'kitchenEmpty');
});

test('unsaved work keeps updates away, however often its end is told', () => {
  ends.push(enterRest('login'));
  const [first, second] = [holdUpdate(), holdUpdate()];
  // The count goes from 2 to 1 and stays there at the repeated call; only `second` brings it to 0.
  first();
  first();
  expect(restReady()).toBe(false);
  second();
  expect(restReady()).toBe(true);
});

test('a version that became too old during work blocks the till only when it rests', async () => {
  // The gate doesn't apply on the web, so the test poses as Android until its cleanup.
  Platform.OS = 'android';
  vi.stubEnv('EXPO_PUBLIC_API_URL', 'http://localhost');
  ends.push(() => {
    Platform.OS = 'web';
    vi.unstubAllEnvs();
  });
  // Takes the pending request's resolve, so that the test decides when the server answers.
  let answer = (_policy: Response) => {};
  vi.spyOn(globalThis, 'fetch').mockImplementation(
    () =>
      new Promise((resolve) => {
        answer = resolve;
      }),
  );
  renderInTill(
    <VersionGate>
      <Text>Kasir</Text>
    </VersionGate>,
  );
  // Moves the date without firing timers, so the answer comes a minute into the work.
  vi.setSystemTime(Date.now() + 60_000);
  const tooOld = { ok: true, json: async () => ({ min_cashier_version: '99.0' }) } as Response;
  await act(async () => answer(tooOld));
  screen.getByText('Kasir');
  await act(async () => ends.push(enterRest('pin')));
  screen.getByTestId('force-update');
  expect(screen.queryByText('Kasir')).toBeNull();
});
