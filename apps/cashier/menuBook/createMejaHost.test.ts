/*
 * Tests the host between a table's page and the till, with a fake clock and without a real page.
 * openPage collects what the host sends, and say speaks as the page would, in JSON text. The tests
 * cover repeated orders, retries after a failure, and the moment when a silent page counts as
 * frozen.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createMejaHost, type MejaHostActions } from './createMejaHost';
import type { GuestRoundResult, HostMessage } from './messages';

// The host pings on an interval, so the fake clock has to be there before it starts.
beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

const round = { t: 'submit', cid: 'c1', lines: [{ itemId: 'tea', qty: 1, modifierIds: [] }] };

function openPage(part: Partial<MejaHostActions> = {}) {
  const heard: HostMessage[] = [];
  const onFrozen = vi.fn();
  const actions: MejaHostActions = {
    placeOrder: async () => ({ ok: true, lineIds: ['l1'], stand: 'inKitchen' }),
    callWaiter: async () => ({ retryAfterS: 30, devices: 2 }),
    tableBill: () => ({ lines: [], total: 0 }),
    onExit: vi.fn(),
    ...part,
  };
  const host = createMejaHost({ send: (message) => heard.push(message), onFrozen, actions: () => actions });
  host.start();
  const say = async (message: object) => {
    host.onRuntimeMessage(JSON.stringify(message));
    // Moving the clock by nothing lets pending promises settle without causing another ping.
    await vi.advanceTimersByTimeAsync(0);
  };
  return { host, heard, onFrozen, say, kinds: () => heard.map(({ t }) => t) };
}

test('an order is placed once, however often the page sends it', async () => {
  const placeOrder = vi.fn(
    async (): Promise<GuestRoundResult> => ({ ok: true, lineIds: ['l1'], stand: 'inKitchen' }),
  );
  const { say, heard } = openPage({ placeOrder });
  // Not awaited, so the next one arrives while the first order is still under way and gets no
  // answer of its own.
  void say(round);
  await say(round);
  await say(round);
  await say({ t: 'check', cid: 'c1' });
  expect(placeOrder).toHaveBeenCalledOnce();
  // One answer each for the order itself, the repeat after it was placed, and the check.
  expect(heard.filter(({ t }) => t === 'placed')).toHaveLength(3);
});

test('an order that was refused, or of which nobody heard, is tried again', async () => {
  const placeOrder = vi
    .fn<MejaHostActions['placeOrder']>()
    .mockResolvedValueOnce({ ok: false, code: 'items_unavailable', itemIds: ['tea'] })
    .mockRejectedValueOnce(new Error('cut'))
    .mockResolvedValue({ ok: true, lineIds: ['l1'], stand: 'inKitchen' });
  const { say, kinds } = openPage({ placeOrder });
  for (const _ of [1, 2, 3]) await say(round);
  // Only a placed order is followed by the bill.
  expect(kinds()).toEqual(['refused', 'unanswered', 'placed', 'bill']);
});

test('a page that answers nothing any more is frozen, one in the background is not', async () => {
  const { host, onFrozen, say } = openPage();
  // Three pings go out, at 5, 10 and 15 seconds. The freeze would come with the fourth, so the
  // pong is just in time.
  await vi.advanceTimersByTimeAsync(15_000);
  await say({ t: 'pong', n: 3 });
  host.setVisible(false);
  await vi.advanceTimersByTimeAsync(60_000);
  // Coming back resets the misses, so the count starts anew: 15 seconds are still fine, 5 more are
  // not.
  host.setVisible(true);
  await vi.advanceTimersByTimeAsync(15_000);
  expect(onFrozen).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(5_000);
  expect(onFrozen).toHaveBeenLastCalledWith(true);
  await say({ t: 'pong', n: 9 });
  expect(onFrozen).toHaveBeenLastCalledWith(false);
});
