import { useAttempt } from '../../kit/load/useAttempt';
import { SessionSwitchCancelledError } from '../crossUserDiscard';
import { loginErrorCopy } from './loginErrorCopy';

/** For what may sign somebody in: whoever would rather keep the unsent work than do so hasn't met a fault. */
export function useSignInAttempt() {
  // Whoever leaves while a code is on its way reads in a notice that it didn't go.
  const { attempt, ...state } = useAttempt({ textOf: loginErrorCopy });
  const signIn = (work: () => Promise<unknown>) =>
    attempt(() =>
      work().catch((failure) => {
        if (!(failure instanceof SessionSwitchCancelledError)) throw failure;
      }),
    );
  return { ...state, attempt: signIn };
}
