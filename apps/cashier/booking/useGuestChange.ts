import { useAttempt } from '../kit/load/useAttempt';

/** Does one change after the other and says what went wrong. A second press while the server is asked means the same. */
export function useGuestChange() {
  return useAttempt({ inToast: { tone: 'warn' } }).attempt;
}
