/*
 * Keeps the state of a translation request and turns its failure into a text key for the screen.
 * `useTranslate` moves from idle to loading and then back to idle or to error, while its `run`
 * also hands the answer or the error to the caller. `useTranslateAvailable` asks separately
 * whether translation is offered.
 */
import { useCallback, useEffect, useState } from 'react';
import { apiErrorCode, errorMessage } from '../../api/http/errors';
import { offersTranslation, type TranslationRequest, translateText } from '../../api/translate';

const FAILURES: Record<string, string> = {
  translate_quota_exceeded: 'autoTranslate.quotaExceeded',
  text_too_long: 'autoTranslate.textTooLong',
  body_too_large: 'autoTranslate.textTooLong',
  rate_limited: 'autoTranslate.rateLimited',
};

/**
 * `rate_limited` gives `autoTranslate.rateLimited`; an error without a code, or with one not
 * listed, gives `autoTranslate.failed`.
 */
export const translateFailureKey = (error: unknown): string =>
  FAILURES[apiErrorCode(error) ?? ''] ?? 'autoTranslate.failed';

interface Outcome {
  state: 'idle' | 'loading' | 'error';
  error: string | null;
  errorKey: string | null;
}

const quiet = { error: null, errorKey: null };

export function useTranslate() {
  const [outcome, setOutcome] = useState<Outcome>({ state: 'idle', ...quiet });
  // Stays the same function across renders. It rethrows after storing the error, so callers have
  // to catch.
  const run = useCallback(async (request: TranslationRequest) => {
    setOutcome({ state: 'loading', ...quiet });
    try {
      const answer = await translateText(request);
      setOutcome({ state: 'idle', ...quiet });
      return answer;
    } catch (error) {
      setOutcome({ state: 'error', error: errorMessage(error), errorKey: translateFailureKey(error) });
      throw error;
    }
  }, []);
  return { run, ...outcome };
}

/** True until the server is known not to translate. */
export function useTranslateAvailable(): boolean {
  const [available, setAvailable] = useState(true);
  useEffect(() => {
    // Drops an answer that comes after unmounting.
    let mounted = true;
    void offersTranslation().then((offered) => mounted && setAvailable(offered));
    return () => {
      mounted = false;
    };
  }, []);
  return available;
}
