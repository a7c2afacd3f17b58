import { fireEvent } from '@testing-library/react';

/** As a connected scanner types it. Into a field, its characters have to be put by the test. */
export function scanCode(code: string, focused: Element = document.body, gapMs = 0): void {
  for (const [at, key] of [...code, 'Enter'].entries()) {
    const event = new KeyboardEvent('keydown', { key, bubbles: true });
    fireEvent(focused, Object.defineProperty(event, 'timeStamp', { value: 1 + at * gapMs }));
  }
}
