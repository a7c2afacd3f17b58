import { enterPhase } from '../../shell/boot/rootState';
import { findWorkplace } from '../workplace/findWorkplace';
import { markPinAskAfterSignIn } from './pinAsk';

/**
 * After `setSession`, and after a sign-up. Takes the device to its outlet while the sign-in screen still shows that it
 * is busy; what a person has to choose or mend, the gate asks. Never fails.
 */
export async function enterAfterAccountSignIn(): Promise<void> {
  await markPinAskAfterSignIn().catch(() => undefined);
  await findWorkplace();
  enterPhase('in');
}
