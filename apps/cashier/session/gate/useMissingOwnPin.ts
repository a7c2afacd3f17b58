import { useEffect, useState } from 'react';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { fetchSessionAccountMe } from '../../api/session/me';

/** The account's own row, when it has no PIN yet. Only the server can say so. */
export function useMissingOwnPin(): string | null {
  const online = useOnlineStatus() === 'online';
  const [userId, setUserId] = useState<string | null>(null);
  useEffect(() => {
    if (!online) return;
    let isGone = false;
    fetchSessionAccountMe().then(
      (me) => !isGone && setUserId(me.cashier_pin_set === false ? me.user_id : null),
      () => undefined,
    );
    return () => {
      isGone = true;
    };
  }, [online]);
  return userId;
}
