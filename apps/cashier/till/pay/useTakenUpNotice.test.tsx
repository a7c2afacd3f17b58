/*
 * Puts two interrupted payments, 35,000 and 26,500, into the shared store before the till renders,
 * then expects the first toast at once and the second after nine seconds of fake time, longer than
 * the 8,000 ms a toast asks for.
 */
import { act, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { takenUpPayments } from '../../submit/takeUpWrites';
import { renderInTill } from '../../testing/renderInTill';
import { useTakenUpNotice } from './useTakenUpNotice';

function Till() {
  useTakenUpNotice();
  return null;
}

test('each payment that a power cut had interrupted is told, one after the other', () => {
  vi.useFakeTimers();
  takenUpPayments.set([35_000, 26_500].map((amount) => ({ amount, isFromBalance: false })));
  renderInTill(<Till />);
  const told = () => screen.getByTestId('toast-message').textContent;
  expect(told()).toContain('35.000');
  act(() => vi.advanceTimersByTime(9000));
  expect(told()).toContain('26.500');
});
