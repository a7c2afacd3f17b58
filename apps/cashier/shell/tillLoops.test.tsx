/*
 * Checks that the till's loops ask for the outlet again after the first request got no answer.
 */
import { act } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { getTillOutlet } from '../api/outlet/useTillOutlet';
import { openShop } from '../session/shop.fixture';
import { renderInTill } from '../testing/renderInTill';
import { startTillServer } from '../testing/startTillServer';
import { TillLoops } from './TillLoops';

const server = await startTillServer();

test('a new till whose first requests are lost gets to know its outlet without a restart', async () => {
  await openShop(server);
  const mend = server.fail('/v1/outlets', { dropAnswer: true });
  const requests = vi.spyOn(globalThis, 'fetch');
  // Only intervals are faked: the test can then trigger the next round itself, while requests run
  // for real.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  renderInTill(<TillLoops />);
  const asked = () => requests.mock.calls.findIndex(([url]) => String(url).endsWith('/v1/outlets'));
  await vi.waitFor(() => expect(asked()).not.toBe(-1));
  // Waits until the first request has really failed; mending the server sooner could let that one
  // succeed and prove nothing.
  await expect(requests.mock.results[asked()]!.value).rejects.toThrow();
  expect(getTillOutlet()).toBeUndefined();
  mend();
  await vi.waitFor(async () => {
    await act(() => vi.advanceTimersToNextTimerAsync());
    expect(getTillOutlet()).toBeDefined();
  });
});
