import { useEffect, useState } from 'react';
import { onSessionExpired } from '../../api/http/sessionEvents';
import { getSession } from '../merchantSession';
import { useStaffSession } from '../staffSession';
import type { MerchantSession } from '../types';
import { useOwnIdHere } from './ownIdHere';

/**
 * The signed-in account, if it belongs to whoever works the till. Nobody else may see or change it. Undefined until it is
 * known; null also where a till has gone on after its account's session ended.
 */
export function useOwnAccount(): MerchantSession['user'] | null | undefined {
  const staffId = useStaffSession()?.staffId;
  const [user, setUser] = useState<MerchantSession['user'] | null>();
  useEffect(() => {
    let isGone = false;
    void getSession().then((session) => !isGone && setUser(session?.user ?? null));
    // Whoever works here with a PIN goes on working; the account has to sign in anew.
    const stopListening = onSessionExpired(() => setUser(null));
    return () => {
      isGone = true;
      stopListening();
    };
  }, []);
  const ownId = useOwnIdHere(user);
  if (user === undefined) return undefined;
  return ownId === staffId ? user : null;
}
