import { useOneWrite } from '../../kit/load/useOneWrite';
import { useGuarded } from '../../session/approval/useGuarded';

/** Sends a change that a manager agrees to; `subtitle` says whose hours, and what becomes of them. */
export function useManagerChange(title: string, onDone: () => void) {
  const guard = useGuarded('rental.session.correct', { title, requireOnline: true });
  const { isBusy, isFixed, error, send } = useOneWrite(null);
  return {
    isBusy,
    isFixed,
    error,
    send: (write: Parameters<typeof send>[0], subtitle: string) =>
      guard.run((approval) => send(write, approval, onDone), { subtitle }),
  };
}
