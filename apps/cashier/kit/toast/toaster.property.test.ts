/*
 * Plays random sequences of toasts against a toaster without any UI, on fake timers. Time passes
 * in small steps, and before each step the message on the screen is credited with it, so the
 * totals can be compared with the promised times at the end.
 */
import fc from 'fast-check';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createToaster, type ToastOptions } from './createToaster';

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

const undo = { label: 'Urungkan', onPress: () => {} };
/** What a press answers, what comes by itself and has to be read, and what is good to know. */
const KINDS = {
  outcome: { tone: 'success' },
  undo: { ms: 6000, action: undo },
  duty: { tone: 'warn', ms: 7000, kind: 'mustAct' },
  money: { tone: 'danger', ms: 30_000, kind: 'mustAct' },
  news: { tone: 'warn', ms: 5000, kind: 'news' },
} satisfies Record<string, ToastOptions>;
type Kind = keyof typeof KINDS;
const isPressed = (kind: Kind) => kind === 'outcome' || kind === 'undo';

const STEP_MS = 250;
const anEvening = fc.array(
  fc.record({
    kind: fc.constantFrom(...(Object.keys(KINDS) as Kind[])),
    after: fc.integer({ min: 0, max: 40 }),
  }),
  { minLength: 2, maxLength: 9 },
);

test('whatever else comes, what somebody must act on stands for its time, and an undo until the next press', () => {
  fc.assert(
    fc.property(anEvening, (evening) => {
      const toaster = createToaster();
      const stop = toaster.start();
      // Messages carry their index, so two toasts of one kind are counted apart, and a notice that
      // was covered adds up over its returns.
      const seen = new Map<string, number>();
      const pass = (steps: number) => {
        for (let step = 0; step < steps; step += 1) {
          const message = toaster.current.get()?.message;
          if (message) seen.set(message, (seen.get(message) ?? 0) + STEP_MS);
          vi.advanceTimersByTime(STEP_MS);
        }
      };
      evening.forEach(({ kind, after }, at) => {
        // Compared by identity further down: an undo shown anew would be another object and fail.
        const before = toaster.current.get();
        const message = `${kind} ${at}`;
        toaster.show(message, KINDS[kind]);
        // A press is answered at once; nothing else takes an undo away.
        if (isPressed(kind)) expect(toaster.current.get()?.message).toBe(message);
        else if (before?.action) expect(toaster.current.get()).toBe(before);
        pass(after);
      });
      // 2000 steps are 500 seconds, enough for nine notices of 30 seconds with the gaps between
      // them.
      pass(2000);
      expect(toaster.current.get()).toBeNull();
      evening.forEach(({ kind }, at) => {
        // A notice covered with under 1000 ms left doesn't return, and counting goes by 250 ms
        // steps. Hence the allowance of 1500: one of 7000 ms must be seen for more than 5500.
        const { ms, kind: said }: ToastOptions = KINDS[kind];
        if (said === 'mustAct') expect(seen.get(`${kind} ${at}`)).toBeGreaterThan(ms! - 1500);
      });
      stop();
    }),
  );
});
