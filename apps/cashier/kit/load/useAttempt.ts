import { useEffect, useRef, useState } from 'react';
import { translateApiError } from '../../api/http/translateApiError';
import { useT } from '../../i18n/I18nProvider';
import type { Translate } from '../../i18n/translate';
import type { ToastOptions } from '../toast/createToaster';
import { useOptionalToast } from '../toast/useToast';

interface About {
  /** The text for a failure that the server gave no reason for. */
  failedKey?: string;
  /** Where some failures are told in words of their own. */
  textOf?: (failure: unknown, t: Translate) => string;
  /** Says it in a notice, for what has no place of its own for `problem`. */
  inToast?: true | ToastOptions;
}

/** Behind every button that sends something: one thing at a time, which may fail. */
export function useAttempt({ failedKey, inToast, ...own }: About = {}) {
  const t = useT();
  const toast = useOptionalToast();
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState<unknown>(null);
  const running = useRef(false);
  const isShown = useRef(false);
  useEffect(() => {
    isShown.current = true;
    return () => {
      isShown.current = false;
    };
  }, []);
  const textOf = (failure: unknown) =>
    own.textOf ? own.textOf(failure, t) : translateApiError(failure, t, failedKey);

  /** Answers whether it was done. What follows from it, such as closing the sheet, belongs into `work`. */
  async function attempt(work: () => Promise<unknown>): Promise<boolean> {
    // Two taps may come before the button is drawn as busy.
    if (running.current) return false;
    running.current = true;
    setBusy(true);
    setError(null);
    try {
      await work();
      return true;
    } catch (failure) {
      // Whoever has left the sheet or screen meanwhile reads it as a notice.
      if (!inToast && isShown.current) setError(failure);
      else
        toast?.show(textOf(failure), typeof inToast === 'object' ? inToast : { tone: 'danger', wrap: true });
      return false;
    } finally {
      running.current = false;
      setBusy(false);
    }
  }
  // What a form says by itself is a text already.
  const problem = error ? (typeof error === 'string' ? error : textOf(error)) : null;
  return { busy, error, problem, setError, attempt };
}
