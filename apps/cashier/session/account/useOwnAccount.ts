import { useEffect, useState } from 'react';
import { getSession } from '../merchantSession';
import { useStaffSession } from '../staffSession';
import type { MerchantSession } from '../types';

/** The signed-in account, if it belongs to whoever works the till. Nobody else may see or change it. */
export function useOwnAccount(): MerchantSession['user'] | null {
  const staffId = useStaffSession()?.staffId;
  const [user, setUser] = useState<MerchantSession['user']>();
  useEffect(() => {
    let isGone = false;
    void getSession().then((session) => !isGone && setUser(session?.user));
    return () => {
      isGone = true;
    };
  }, []);
  return user && user.userID === staffId ? user : null;
}
