import { ApiError } from './apiError';
import { markNotSent } from './errors';

let holds = 0;

/**
 * For as long as somebody looks at samples: their buttons are real, and would refund, cancel and pay. What waits in the
 * queue goes out afterwards.
 */
export function holdWrites(): () => void {
  holds += 1;
  let isHeld = true;
  return () => {
    if (isHeld) holds -= 1;
    isHeld = false;
  };
}

export function refuseHeldWrite(): void {
  if (holds > 0) throw markNotSent(new ApiError('samples_only', undefined, { error: 'samples_only' }));
}
