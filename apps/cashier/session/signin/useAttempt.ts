import { useRef, useState } from 'react';
import { SessionSwitchCancelledError } from '../crossUserDiscard';

/** One thing at a time that may fail, such as a sign-in. */
export function useAttempt() {
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState<unknown>(null);
  const running = useRef(false);

  async function attempt(work: () => Promise<unknown>): Promise<void> {
    // Two taps may come before the button is drawn as busy.
    if (running.current) return;
    running.current = true;
    setBusy(true);
    setError(null);
    try {
      await work();
    } catch (failure) {
      // They chose to keep the unsent work: nothing went wrong.
      if (!(failure instanceof SessionSwitchCancelledError)) setError(failure);
    } finally {
      running.current = false;
      setBusy(false);
    }
  }
  return { busy, error, setError, attempt };
}
