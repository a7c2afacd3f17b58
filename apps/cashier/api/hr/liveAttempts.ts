import { createChannel } from '../../platform/createChannel';

let running = 0;
const ended = createChannel('live punches');

/** True while someone stands before the camera: what is queued must not race them. */
export const liveAttemptRunning = () => running > 0;
/** Hears when the last one has ended. */
export const onLiveAttemptEnd = ended.subscribe;

/** Returns the function that ends the attempt. */
export function beginLiveAttempt(): () => void {
  let isOver = false;
  running += 1;
  return () => {
    if (isOver) return;
    isOver = true;
    running -= 1;
    if (running === 0) ended.emit();
  };
}
