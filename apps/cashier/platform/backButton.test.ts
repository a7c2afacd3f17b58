/*
 * Presses the browser's back button against a small history whose `go` moves an index and fires
 * `popstate` at once, so the listeners have answered when it returns. What they closed and where
 * the index ends up are then compared.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { onBackButton } from './backButton';

/** The test's browser keeps no entries that it could go back to. */
function aHistory() {
  const states: unknown[] = [null];
  let at = 0;
  const go = (by: number) => {
    at = Math.max(0, at + by);
    dispatchEvent(new Event('popstate'));
  };
  vi.stubGlobal('history', {
    get state() {
      return states[at];
    },
    pushState: (state: unknown) => {
      at += 1;
      // As in a browser, a new entry drops those ahead of it: from index 1 of three, it replaces
      // the third.
      states.splice(at, states.length, state);
    },
    go,
  });
  return { go, at: () => at };
}
afterEach(() => vi.unstubAllGlobals());

test('a press closes what opened last, one thing each time, and then leaves', async () => {
  const browser = aHistory();
  const closed: string[] = [];
  const open = (name: string) => {
    const end = onBackButton(() => {
      closed.push(name);
      end();
      return true;
    });
    return end;
  };
  open('page');
  // Its entry outlives it, and the next sheet takes that one over.
  open('sheet closed by its button')();
  open('sheet');
  browser.go(-1);
  browser.go(1);
  expect(closed).toEqual(['sheet']);
  browser.go(-1);
  browser.go(-1);
  expect(closed).toEqual(['sheet', 'page']);
  expect(browser.at()).toBe(0);
});

test('who goes back within itself hears of each press, until it lets one pass', async () => {
  const browser = aHistory();
  let steps = 3;
  const end = onBackButton(() => {
    steps -= 1;
    return steps > 0;
  });
  for (const left of [2, 1, 0]) {
    browser.go(-1);
    expect(steps).toBe(left);
    // Missing entries are added in a timeout; without this wait the next press would find none to
    // leave.
    await new Promise((done) => setTimeout(done));
  }
  expect(browser.at()).toBe(0);
  end();
});
