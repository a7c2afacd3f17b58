import { useState } from 'react';
import { translateApiError } from '../../api/http/translateApiError';
import { useT } from '../../i18n/I18nProvider';

/** What a sheet sends: busy until it is answered, and what went wrong stays beside the button. */
export function useWork() {
  const t = useT();
  const [isBusy, setBusy] = useState(false);
  const [error, setError] = useState<string | null>(null);
  /** `onDone` closes the sheet, or shows what has changed. */
  const run = async (work: () => Promise<unknown>, onDone: () => void) => {
    setBusy(true);
    setError(null);
    try {
      await work();
      onDone();
    } catch (failure) {
      setError(translateApiError(failure, t));
    }
    setBusy(false);
  };
  return { isBusy, error, setError, run };
}
