import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { getKitchenToken, setKitchenModeToken } from '../../api/http/tokens';
import { cacheFormatters } from './cacheFormatters';
import { readDapurDeepLink } from './dapurLink';
import type { RootParts } from './rootParts';
import { currentPhase, setRootState } from './rootState';
import { runBoot } from './runBoot';
import { getScreen, screenKey, setScreen } from './screenKey';
import { scrub } from './scrub';
import { webReleaseTag } from './webReleaseTag';

const Nothing = () => null;

const aDevice = (has: {
  session?: () => Promise<object | null>;
  pairing?: { token: string; tenantId: string };
}) =>
  ({
    Till: Nothing,
    account: {
      readSession: has.session ?? (async () => null),
      consumeSignupDeepLink: () => ({ lang: 'EN', prefill: () => {} }),
      SignIn: Nothing,
      Gate: Nothing,
    },
    kitchen: { loadPairing: async () => has.pairing ?? null, Display: Nothing, Pairing: Nothing },
  }) satisfies RootParts;

const setLang = vi.fn();
const start = (parts: RootParts, apiConfigured = true) =>
  runBoot(parts, apiConfigured, setLang, new AbortController().signal);

beforeEach(() => {
  setRootState({ phase: null });
  setKitchenModeToken(null, null);
  setLang.mockClear();
});

test('a till without a server is open to all', async () => {
  await start(aDevice({}), false);
  expect(currentPhase()).toBe('in');
});

test('a paired kitchen display never reads the account, and asks with its own token', async () => {
  const session = vi.fn();
  await start(aDevice({ session, pairing: { token: 'k1', tenantId: 't1' } }));
  expect([currentPhase(), getKitchenToken()]).toEqual(['kitchen', 'k1']);
  expect(session).not.toHaveBeenCalled();
});

test('a sign-up link counts only where nobody is signed in', async () => {
  await start(aDevice({ session: async () => ({}) }));
  expect(currentPhase()).toBe('in');
  expect(setLang).not.toHaveBeenCalled();
  await start(aDevice({}));
  expect(currentPhase()).toBe('out');
  expect(setLang).toHaveBeenCalledWith('EN');
});

test('one storage hiccup signs nobody out', async () => {
  const session = vi.fn().mockRejectedValueOnce(new Error('busy')).mockResolvedValue({});
  await start(aDevice({ session }));
  expect(currentPhase()).toBe('in');
});

test('a root that is taken down meanwhile decides nothing', async () => {
  const run = new AbortController();
  const booting = runBoot(aDevice({ session: async () => ({}) }), true, setLang, run.signal);
  run.abort();
  await booting;
  expect(currentPhase()).toBeNull();
});

test.each([
  ['?mode=dapur&x=1', true, '?x=1'],
  ['mode=dapur', true, ''],
  ['?mode=kasir', false, null],
])('the page address %s', (query, dapur, search) => {
  expect(readDapurDeepLink(query)).toEqual({ dapur, search });
});

test('a screen is named by a key, and what is none is ignored', () => {
  setScreen(screenKey('Kasir', 'Tab 2'));
  for (const wrong of ['Kasir', '', 'a'.repeat(65)]) setScreen(wrong);
  expect(getScreen()).toBe('kasir_tab_2');
});

test.each([
  ['1234', 'cashier-web@1234'],
  ['12a', undefined],
  ['', undefined],
])('the build %j is the release %s', (build, release) => {
  document.head.innerHTML = `<meta name="meradin-build" content="${build}">`;
  expect(webReleaseTag(document)).toBe(release);
});

test('a report names no customer and opens no till', () => {
  const token = 'eyJhbGciOiJIUzI1NiJ9.eyJzdWIiOiIxIn0.c2lnbmF0dXJl';
  const secrets = ['0812-3456-7890', '+62 812 3456 7890', 'rani@kopi.id', '4821', token];
  const report = scrub(
    `refused for ${secrets[0]} ${secrets[1]} ${secrets[2]}, pin: ${secrets[3]}, Bearer ${token}\n at pay (App.tsx:1234:17)`,
  );
  for (const secret of secrets) expect(report).not.toContain(secret);
  expect(report).toContain('App.tsx:1234:17');
});

test('formatters are made once for each form', () => {
  cacheFormatters();
  const rupiah = new Intl.NumberFormat('id-ID');
  expect(new Intl.NumberFormat('id-ID')).toBe(rupiah);
  expect(new Intl.NumberFormat('en-US').format(1234.5)).toBe('1,234.5');
  expect(rupiah.format(1234.5)).toBe('1.234,5');
});

test('on Android a list is sorted and dated by formatters that are there', () => {
  const made: string[] = [];
  const counted = <F extends object>(Format: F): F =>
    new Proxy(Format, {
      construct(target, args) {
        made.push(`${args[0]}`);
        return Reflect.construct(target as never, args);
      },
    });
  const own = [String.prototype, Date.prototype].map((owner) => ({
    owner,
    members: Object.getOwnPropertyDescriptors(owner),
  }));
  onTestFinished(() => {
    for (const { owner, members } of own) Object.defineProperties(owner, members);
  });
  const { Collator, DateTimeFormat, NumberFormat } = Intl;
  vi.stubGlobal('Intl', {
    Collator: counted(Collator),
    DateTimeFormat: counted(DateTimeFormat),
    NumberFormat,
  });
  cacheFormatters(true);

  const tables = ['Meja 10', 'meja 9', 'Édo', 'Dapur'];
  expect(tables.sort((a, b) => a.localeCompare(b, 'id', { numeric: true }))).toEqual([
    'Dapur',
    'Édo',
    'meja 9',
    'Meja 10',
  ]);
  const days = ['2027-01-02', '2027-01-03'].map((day) =>
    new Date(day).toLocaleDateString('zh-CN', { month: 'long', day: 'numeric', timeZone: 'UTC' }),
  );
  expect(days).toEqual(['1月2日', '1月3日']);
  expect(new Date('never').toLocaleDateString('id')).toBe('Invalid Date');
  expect(made).toEqual(['id', 'zh']);
});
