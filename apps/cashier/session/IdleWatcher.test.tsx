/*
 * Shows that touches inside a modal sheet and bare key presses put off the idle callback, and that
 * it still comes once both stop.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { Text } from '../kit/text/Text';
import { renderInTill } from '../testing/renderInTill';
import { IdleWatcher } from './IdleWatcher';

const MINUTE = 60_000;
afterEach(() => {
  vi.useRealTimers();
});

test('whoever works in a sheet, or with keys alone, is not locked out', () => {
  vi.useFakeTimers();
  const onIdle = vi.fn();
  renderInTill(
    <IdleWatcher timeoutMs={30 * MINUTE} onIdle={onIdle}>
      <ModalSheet open title="Hitung stok" onClose={() => {}}>
        <Text>Kopi</Text>
      </ModalSheet>
    </IdleWatcher>,
  );
  // Each step is 20 of the 30 minutes allowed, so any two steps without counted activity between
  // them would go over the limit.
  const later = () => act(() => vi.advanceTimersByTime(20 * MINUTE));
  later();
  fireEvent.pointerDown(screen.getByText('Kopi'));
  later();
  fireEvent.keyDown(document.body, { key: '8' });
  later();
  expect(onIdle).not.toHaveBeenCalled();
  // Now 40 minutes have passed since the key press, so the limit was crossed, and the callback ran
  // just once.
  later();
  expect(onIdle).toHaveBeenCalledTimes(1);
});
