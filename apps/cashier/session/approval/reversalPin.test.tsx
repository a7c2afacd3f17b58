/*
 * Checks when taking money back needs a PIN, and which failures count as the server's demand for
 * an approval. The role comes from a session context around the hook, while the connection state
 * lives outside React and outlasts a test, so a successful request is recorded after each one.
 */
import { act, renderHook } from '@testing-library/react';
import type { ReactNode } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { recordFetchOutcome } from '../../api/online/onlineStatus';
import { SessionContext } from '../SessionContext';
import type { StaffPinSession } from '../types';
import { isManagerOverrideRequired, useReversalNeedsPin } from './reversalPin';

afterEach(() => recordFetchOutcome(true));

const as = (roleKey: StaffPinSession['roleKey']) => ({
  wrapper: ({ children }: { children: ReactNode }) => (
    <SessionContext value={{ session: { roleKey } as StaffPinSession, signOutForKitchen: vi.fn() }}>
      {children}
    </SessionContext>
  ),
});
/**
 * Three failures in a row stand for a lost connection in this test.
 */
const goOffline = () => {
  for (let request = 0; request < 3; request++) recordFetchOutcome(false);
};

test('a manager takes money back alone, except where only the till would see it', () => {
  const { result } = renderHook(() => useReversalNeedsPin('sale.refund'), as('manager'));
  // Taken once and called twice: the function reads the connection when it is called, so even one
  // from an earlier render must change its answer.
  const needsPin = result.current;
  expect(needsPin()).toBe(false);
  act(goOffline);
  expect(needsPin()).toBe(true);
});

test('everyone else asks, and so does a screen without a session', () => {
  expect(renderHook(() => useReversalNeedsPin('sale.refund'), as('cashier')).result.current()).toBe(true);
  expect(renderHook(() => useReversalNeedsPin('sale.refund')).result.current()).toBe(true);
});

// The code counts only inside an error body; the same text as a bare string doesn't.
test.each([
  [{ body: { error: 'manager_override_required' } }, true],
  [{ body: { error: 'capability_denied' } }, false],
  ['manager_override_required', false],
  [null, false],
])('%o asks for an approval: %s', (failure, asks) => {
  expect(isManagerOverrideRequired(failure)).toBe(asks);
});
