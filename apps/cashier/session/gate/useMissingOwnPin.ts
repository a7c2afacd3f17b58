import { useOnlineStatus } from '../../api/online/onlineStatus';
import { fetchSessionAccountMe } from '../../api/session/me';
import { useFetched } from '../../kit/load/useFetched';

/** The account's own row, when it has no PIN yet. Only the server can say so. */
export function useMissingOwnPin(): string | null {
  const online = useOnlineStatus() === 'online';
  const me = useFetched(() => online && fetchSessionAccountMe(), [online]);
  return me?.cashier_pin_set === false ? me.user_id : null;
}
