import { enterPhase, setRootState } from '../../shell/boot/rootState';
import { clearSession } from '../merchantSession';
import { signOut } from '../staffSession';

/** Ends the account's session on this device. Unsent work stays on it, and is sent when the business is back. */
export async function leaveAccount({ keepCarts = false } = {}): Promise<void> {
  // The gate would ask for a PIN while the device still forgets who was here.
  setRootState({ phase: null });
  // Whatever a store refuses to delete, nobody works here under this account any more.
  await signOut({ keepCarts }).catch((error) =>
    console.warn('sign-out: the till session stayed stored', error),
  );
  await clearSession().catch((error) => console.warn('sign-out: the account stayed stored', error));
  enterPhase('out');
}
