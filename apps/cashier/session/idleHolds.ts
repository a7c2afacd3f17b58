import { createChannel } from '../platform/createChannel';

let holds = 0;
const released = createChannel('idle lock');

/** For work that a lock must not cut off. Returns the function that ends the hold. */
export function holdIdleLock(): () => void {
  holds += 1;
  let isMine = true;
  return () => {
    if (!isMine) return;
    isMine = false;
    holds -= 1;
    if (holds === 0) released.emit();
  };
}

export const isIdleLockHeld = (): boolean => holds > 0;
/** When the last hold ends. */
export const onIdleHoldReleased = released.subscribe;
