/*
 * Runs one guarded action as a manager, a cashier and kitchen staff, for whom it is done at once,
 * done after an approval, or not offered. The hook and the pending question are read from the same
 * render, so the test can start the action as the cashier and then answer as the manager.
 */
import { act, renderHook } from '@testing-library/react';
import type { ReactNode } from 'react';
import { expect, test, vi } from 'vitest';
import { SessionContext } from '../SessionContext';
import type { StaffPinSession } from '../types';
import { hostManagerQuestions, useAskedManager } from './askManager';
import { useGuarded } from './useGuarded';
import type { ManagerApproval } from './useManagerPin';

const refundAs = (roleKey: StaffPinSession['roleKey']) =>
  renderHook(() => ({ guard: useGuarded('sale.refund'), asked: useAskedManager() }), {
    wrapper: ({ children }: { children: ReactNode }) => (
      <SessionContext value={{ session: { roleKey } as StaffPinSession, signOutForKitchen: vi.fn() }}>
        {children}
      </SessionContext>
    ),
  }).result;

test('does at once what a manager may, and for a cashier when a manager agrees', async () => {
  const leave = hostManagerQuestions();
  const refund = vi.fn();
  await refundAs('manager').current.guard.run(refund, { subtitle: 'A-0163' });
  // No question was needed, so the action gets null in place of an approval.
  expect(refund).toHaveBeenCalledWith(null);

  const till = refundAs('cashier');
  const answer = async (approval: ManagerApproval | null) => {
    // The run ends only after the answer, so its promise is kept here and awaited last. Awaiting
    // it before answering would never end.
    const running = { end: Promise.resolve() };
    act(() => {
      running.end = till.current.guard.run(refund, { subtitle: 'A-0163' });
    });
    // The one call is still the manager's. In the second round this also shows that the answer
    // null led to no refund.
    expect(refund).toHaveBeenCalledOnce();
    await act(async () => till.current.asked?.answer(approval));
    await running.end;
  };
  await answer(null);
  const maya = { userId: 'maya', token: 'token', offlineAuthored: false, reason: null };
  await answer(maya);
  expect(refund).toHaveBeenLastCalledWith(maya);
  expect(refundAs('kitchen').current.guard.isOffered).toBe(false);
  leave();
});
