// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest';

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

/** What the browser gives the page; nothing else here runs in one. */
const { document, localStorage } = globalThis as unknown as {
  document: { body: { innerHTML: string; textContent: string } };
  localStorage: { getItem(key: string): string | null; setItem(key: string, value: string): void };
};

const ORDER = {
  business: 'Kopi Senja',
  cart: { lines: [{ name: 'Latte', qty: '1', amount: 28_000 }], total: 28_000 },
};
const json = (body: object, headers = {}) => new Response(JSON.stringify(body), { headers });

test('a bad answer doesn’t stop the display, and without answers the last order goes', async () => {
  document.body.innerHTML = '<main id="screen"></main>';
  localStorage.setItem('meradin.display.token', 'old');
  const answers = [
    json(ORDER),
    new Response('<p>Sign in to the Wi-Fi</p>'),
    json(ORDER, { 'X-Kitchen-Token': 'renewed' }),
  ];
  const fetched = vi.fn(async () => answers.shift() ?? Promise.reject(new TypeError('Failed to fetch')));
  vi.stubGlobal('fetch', fetched);
  // An old iPad has no `AbortSignal.timeout`.
  vi.stubGlobal('AbortSignal', {});
  vi.useFakeTimers();
  await import('./display.js' as string);

  await vi.advanceTimersByTimeAsync(3_000);
  expect(fetched.mock.calls.length).toBeGreaterThanOrEqual(3);
  expect(document.body.textContent).toContain('Latte');
  expect(localStorage.getItem('meradin.display.token')).toBe('renewed');

  await vi.advanceTimersByTimeAsync(65_000);
  expect(document.body.textContent).toMatch(/^Kopi Senja/);
});
