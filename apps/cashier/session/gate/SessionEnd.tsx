import { useEffect } from 'react';
import { forgetPairing } from '../../api/device/pairing';
import { onDeviceRevoked, onSessionExpired } from '../../api/http/sessionEvents';
import { currentPhase, enterPhase } from '../../shell/boot/rootState';
import { clearSession } from '../merchantSession';
import { getStaffSession, lockStaff, signOut, subscribeStaffSession } from '../staffSession';
import { forgetWorkplace } from '../workplace/rememberedWorkplace';

/** Leads back to the sign-in when the account's session has ended, and to the gate when the device was removed. */
export function SessionEnd() {
  useEffect(() => {
    let hasExpired = false;
    function leave() {
      const atTheTill = getStaffSession();
      // Whoever came in with a PIN has rights of their own, and finishes what they are doing.
      if (!hasExpired || currentPhase() !== 'in' || (atTheTill && !atTheTill.ownerDirect)) return;
      hasExpired = false;
      void signOut({ keepCarts: true })
        .catch((error) => console.warn('session: the till session stayed stored', error))
        .then(clearSession)
        .finally(() => enterPhase('out'));
    }
    const subscriptions = [
      onSessionExpired(() => {
        hasExpired = true;
        leave();
      }),
      subscribeStaffSession(leave),
      onDeviceRevoked(() => {
        if (currentPhase() !== 'in') return;
        // Otherwise the device would try the outlet that it was removed from.
        forgetWorkplace();
        void lockStaff().finally(forgetPairing);
      }),
    ];
    return () => {
      for (const end of subscriptions) end();
    };
  }, []);
  return null;
}
