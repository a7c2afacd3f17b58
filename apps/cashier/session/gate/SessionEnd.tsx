import { useEffect } from 'react';
import { forgetPairing, getPairing } from '../../api/device/pairing';
import {
  onDeviceRevoked,
  onOutletRefused,
  onSessionExpired,
  onStaffRemoved,
} from '../../api/http/sessionEvents';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { allOf } from '../../platform/allOf';
import { currentPhase, enterPhase } from '../../shell/boot/rootState';
import { clearSession, retireSession } from '../merchantSession';
import { getStaffSession, lockStaff, signOut, subscribeStaffSession } from '../staffSession';
import { forgetWorkplace } from '../workplace/rememberedWorkplace';

/**
 * Leads to the gate when the account's session has ended or whoever works the till was removed or works elsewhere, and
 * back to the sign-in when the device was, or works for no outlet yet.
 */
export function SessionEnd() {
  const t = useT();
  const toast = useToast();

  useEffect(() => {
    const letGo = (text: 'session.removed' | 'session.moved') => {
      const atTheTill = getStaffSession();
      if (!atTheTill) return;
      toast.show(t(text, { name: atTheTill.staffName }), { tone: 'warn', wrap: true, ms: 8_000 });
      void lockStaff().catch((error) => console.warn('session: its record stayed', error));
    };
    return allOf([
      onStaffRemoved(() => letGo('session.removed')),
      onOutletRefused((path) => {
        const here = getPairing()?.outletId;
        if (here && path.includes(here)) letGo('session.moved');
      }),
    ]);
  }, [t, toast]);

  useEffect(() => {
    let hasExpired = false;
    // Every request that was under way says so.
    let isRemoved = false;
    function leave() {
      const atTheTill = getStaffSession();
      // Whoever came in with a PIN has rights of their own, and finishes what they are doing.
      if (!hasExpired || currentPhase() !== 'in' || (atTheTill && !atTheTill.ownerDirect)) return;
      hasExpired = false;
      if (getPairing()) {
        // People come to it with their PINs, whatever has become of the account that signed it in.
        void lockStaff()
          .then(retireSession)
          .catch((error) => console.warn('session: its record stayed', error));
        return;
      }
      void signOut({ keepCarts: true })
        .catch((error) => console.warn('session: the till session stayed stored', error))
        .then(clearSession)
        .finally(() => enterPhase('out'));
    }
    const subscriptions = [
      onSessionExpired(() => {
        // Whoever signs in next has a session of their own.
        if (currentPhase() !== 'in') return;
        hasExpired = true;
        leave();
      }),
      subscribeStaffSession(leave),
      onDeviceRevoked(() => {
        if (currentPhase() !== 'in' || isRemoved) return;
        isRemoved = true;
        // Otherwise the device would try the outlet that it was removed from.
        forgetWorkplace();
        // It may have been stolen: nothing of the business stays but what the server hasn't got yet.
        void signOut({ keepCarts: true })
          .catch((error) => console.warn('session: the till session stayed stored', error))
          .then(forgetPairing)
          .finally(() => {
            isRemoved = false;
          });
      }),
    ];
    return allOf(subscriptions);
  }, []);
  return null;
}
