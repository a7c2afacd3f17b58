import { useState } from 'react';
import { wasNotSent } from '../../api/http/errors';
import { newClientEventId } from '../../api/write/clientEventId';
import { isRefusal } from '../../api/write/refusal';
import { useOneAtATime } from './oneAtATime';
import { useAttempt } from './useAttempt';

/** `approval` is the token of a manager who agreed, to this try alone. */
type Write = (client_event_id: string, approval: string | undefined) => Promise<unknown>;

/**
 * For a sheet that books something once. After a lost answer nobody knows whether it was done: only the very same can be
 * sent again, so the sheet stays as it was then, whatever has become of what it is `about`.
 */
export function useOneWrite<About>(about: About) {
  const { busy, problem, attempt } = useAttempt();
  const [sent, setSent] = useState<{ id: string; about: About; write: Write } | null>(null);
  // Two taps may come before the button is drawn as busy.
  const send = useOneAtATime((write: Write, approval: { token?: string } | null, onDone: () => void) => {
    const now = sent ?? { id: newClientEventId(), about, write };
    setSent(now);
    return attempt(async () => {
      try {
        await now.write(now.id, approval?.token || undefined);
      } catch (failure) {
        // What didn't go out this time may have gone out before.
        if (isRefusal(failure) || (!sent && wasNotSent(failure))) setSent(null);
        throw failure;
      }
      onDone();
    });
  });
  return { about: sent ? sent.about : about, isFixed: sent !== null, isBusy: busy, error: problem, send };
}
