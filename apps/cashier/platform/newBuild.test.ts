import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { onNewBuild, openNewBuild } from './newBuild';

beforeEach(() => {
  document.head.innerHTML = '<meta name="meradin-build" content="20260101" />';
  vi.spyOn(location, 'reload').mockImplementation(() => {});
});
afterEach(() => {
  document.head.innerHTML = '';
  sessionStorage.clear();
  vi.restoreAllMocks();
});

const serve = (build: string) =>
  vi.spyOn(globalThis, 'fetch').mockImplementation(async () => Response.json({ build, files: [] }));

async function isOffered() {
  const told = vi.fn();
  onNewBuild(told);
  await vi.waitFor(() => expect(fetch).toHaveBeenCalled());
  await new Promise((done) => setTimeout(done));
  return told.mock.calls.length === 1;
}

test('a page offers what the server has instead of it, and never reloads twice for the same build', async () => {
  serve('20260101');
  expect(await isOffered()).toBe(false);
  serve('20260202');
  expect(await isOffered()).toBe(true);
  openNewBuild();
  // The reload led to the old page again.
  vi.resetModules();
  const { onNewBuild: again } = await import('./newBuild');
  const told = vi.fn();
  again(told);
  await new Promise((done) => setTimeout(done, 20));
  expect(told).not.toHaveBeenCalled();
});
