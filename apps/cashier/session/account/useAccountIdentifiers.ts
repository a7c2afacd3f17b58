import { useCallback, useEffect, useState } from 'react';
import {
  type AccountIdentifiers,
  loadCachedAccountIdentifiers,
  saveCachedAccountIdentifiers,
} from '../../api/accountIdentifiersCache';
import { fetchSessionAccountMe } from '../../api/me';

/** By which the account is known: at once as the device remembers it, then as the server knows it. */
export function useAccountIdentifiers(): { identifiers: AccountIdentifiers | null; reload: () => void } {
  const [identifiers, setIdentifiers] = useState<AccountIdentifiers | null>(null);
  const [round, setRound] = useState(0);
  const reload = useCallback(() => setRound((now) => now + 1), []);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new round asks again
  useEffect(() => {
    let isGone = false;
    loadCachedAccountIdentifiers().then((known) => !isGone && setIdentifiers((now) => now ?? known));
    fetchSessionAccountMe().then(
      ({ email, phone, email_verified_at, phone_verified_at, has_password }) => {
        const fresh = { email, phone, email_verified_at, phone_verified_at, has_password };
        void saveCachedAccountIdentifiers(fresh);
        if (!isGone) setIdentifiers(fresh);
      },
      () => undefined,
    );
    return () => {
      isGone = true;
    };
  }, [round]);
  return { identifiers, reload };
}
