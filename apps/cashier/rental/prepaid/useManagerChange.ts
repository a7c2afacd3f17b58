import { useRef, useState } from 'react';
import { translateApiError } from '../../api/http/translateApiError';
import { newClientEventId } from '../../api/write/clientEventId';
import { isRefusal } from '../../api/write/refusal';
import { useT } from '../../i18n/I18nProvider';
import { useGuarded } from '../../session/approval/useGuarded';

/**
 * Sends a change that a manager agrees to. Until an answer comes, nobody knows whether it was done: only the very same
 * may be sent again.
 */
export function useManagerChange(title: string, onDone: () => void) {
  const t = useT();
  const guard = useGuarded('rental.session.correct', { title, requireOnline: true });
  const id = useRef<string | null>(null);
  const [state, set] = useState<{ isBusy: boolean; isFixed: boolean; error: string | null }>({
    isBusy: false,
    isFixed: false,
    error: null,
  });
  const send = (write: (client_event_id: string, approval?: string) => Promise<unknown>) =>
    guard.run(async (approval) => {
      id.current ??= newClientEventId();
      set({ isBusy: true, isFixed: true, error: null });
      try {
        await write(id.current, approval?.token || undefined);
        onDone();
      } catch (failure) {
        const isKnown = isRefusal(failure);
        if (isKnown) id.current = null;
        set({ isBusy: false, isFixed: !isKnown, error: translateApiError(failure, t) });
      }
    });
  return { ...state, send };
}
