/*
 * Two followers share one start; calling the first one's `leave` twice must not use up the other's
 * place.
 */
import { expect, test, vi } from 'vitest';
import { createFollower } from './createFollower';

test('goes on until everybody has left, also when somebody leaves twice', () => {
  const end = vi.fn();
  const follow = createFollower(() => end);
  const [leave, other] = [follow('tebet'), follow('tebet')];
  leave();
  leave();
  expect(end).not.toHaveBeenCalled();
  other();
  expect(end).toHaveBeenCalledOnce();
});
