/*
 * Checks that an arrival is told first as just now, then as a span of time, then as a date.
 */
import { renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { TillRoot } from '../../testing/renderInTill';
import { useQueueTexts } from './queueTexts';

test.each([
  ['2026-12-29T09:59:30Z', 'baru datang'],
  ['2026-12-28T19:30:00Z', 'datang 14 jam 30 menit lalu'],
  ['2026-12-21T03:00:00Z', 'datang Sen, 21 Des'],
])('of somebody who came %s the queue says "%s"', (joined_at, said) => {
  // Seen from here the ages are 30 seconds, 870 minutes and more than a week, one for each branch
  // of `since`.
  const now = Date.parse('2026-12-29T10:00:00Z');
  vi.useFakeTimers({ toFake: ['Date'], now });
  const { result } = renderHook(() => useQueueTexts(now), { wrapper: TillRoot });
  expect(result.current.since({ joined_at, business_date: joined_at.slice(0, 10) } as never)).toBe(said);
});
