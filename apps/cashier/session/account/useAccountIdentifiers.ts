import { useCallback, useEffect, useState } from 'react';
import {
  type AccountIdentifiers,
  loadCachedAccountIdentifiers,
  saveCachedAccountIdentifiers,
} from '../../api/session/accountIdentifiersCache';
import { fetchSessionAccountMe } from '../../api/session/me';
import { useRetryWhenBack } from '../../kit/load/useRetryWhenBack';
import { createStore, useStore } from '../../platform/createStore';

/** One for all who ask: what is proven in the settings, nobody is reminded of any more. */
const known = createStore<AccountIdentifiers | null>(null, 'person');

/** By which the account is known: at once as the device remembers it, then as the server knows it. */
export function useAccountIdentifiers(): { identifiers: AccountIdentifiers | null; reload: () => void } {
  const identifiers = useStore(known);
  const [round, setRound] = useState(0);
  const [failed, setFailed] = useState(false);
  const reload = useCallback(() => setRound((now) => now + 1), []);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new round asks again
  useEffect(() => {
    let isGone = false;
    loadCachedAccountIdentifiers().then((kept) => !isGone && known.set((now) => now ?? kept));
    fetchSessionAccountMe().then(
      ({ email, phone, email_verified_at, phone_verified_at, has_password }) => {
        const fresh = { email, phone, email_verified_at, phone_verified_at, has_password };
        void saveCachedAccountIdentifiers(fresh);
        if (isGone) return;
        known.set(fresh);
        setFailed(false);
      },
      () => !isGone && setFailed(true),
    );
    return () => {
      isGone = true;
    };
  }, [round]);
  useRetryWhenBack(failed, reload);
  return { identifiers, reload };
}
