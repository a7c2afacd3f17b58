import { useAttempt } from '../../kit/load/useAttempt';
import { SessionSwitchCancelledError } from '../crossUserDiscard';

/** For what may sign somebody in: whoever would rather keep the unsent work than do so hasn't met a fault. */
export function useSignInAttempt() {
  const { attempt, ...state } = useAttempt();
  const signIn = (work: () => Promise<unknown>) =>
    attempt(() =>
      work().catch((failure) => {
        if (!(failure instanceof SessionSwitchCancelledError)) throw failure;
      }),
    );
  return { ...state, attempt: signIn };
}
