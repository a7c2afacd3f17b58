import { enterPhase, setRootState } from '../../shell/boot/rootState';
import { clearSession } from '../merchantSession';
import { signOut } from '../staffSession';

/** The device is paired as a kitchen display: the till goes, with its account. Rejects when that stayed stored. */
export async function leaveForKitchen(): Promise<void> {
  // Neither the till nor its gate may ask for anything any more: they would do so as a display.
  setRootState({ phase: null });
  await signOut();
  await clearSession();
  enterPhase('kitchen');
}
