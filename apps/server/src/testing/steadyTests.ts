import { aroundEach, vi } from 'vitest';

/** A busy machine may take its time; what never comes still fails. */
export const PATIENCE_MS = 30_000;
/** The longest tests work for half a minute on a machine of their own, and ten times that beside much else. */
const LONGEST_MS = 10 * 60_000;

const waits = globalThis as { firstWaits?: Pick<typeof vi, 'waitFor' | 'waitUntil'> };

/**
 * What keeps the tests of a file apart, and waits for a slow machine. What a test changes ends with it, also when it stops
 * halfway: the clock, spies, stubs and settings. The next one, or its own second try, finds what the file has prepared.
 */
export function steadyTests() {
  vi.setConfig({ testTimeout: LONGEST_MS, hookTimeout: LONGEST_MS });
  // Files share a process, and with it these functions.
  waits.firstWaits ??= { waitFor: vi.waitFor, waitUntil: vi.waitUntil };
  const { waitFor, waitUntil } = waits.firstWaits;
  const patient = (options: Parameters<typeof waitFor>[1]) => ({
    timeout: PATIENCE_MS,
    ...(typeof options === 'number' ? { timeout: options } : options),
  });
  vi.waitFor = (look, options) => waitFor(look, patient(options));
  vi.waitUntil = (look, options) => waitUntil(look, patient(options));

  aroundEach(async (runTest) => {
    const settings = { ...process.env };
    await runTest();
    vi.useRealTimers();
    vi.restoreAllMocks();
    vi.unstubAllGlobals();
    for (const name of Object.keys(process.env)) if (!(name in settings)) delete process.env[name];
    Object.assign(process.env, settings);
  });
}
