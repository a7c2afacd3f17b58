import { fireEvent } from '@testing-library/react';

/** As a connected scanner types it, with nothing in focus. */
export function scanCode(code: string): void {
  for (const key of [...code, 'Enter']) {
    const event = new KeyboardEvent('keydown', { key, bubbles: true });
    fireEvent(document.body, Object.defineProperty(event, 'timeStamp', { value: 1 }));
  }
}
