import { completeOnboarding } from '../../api/onboarding/onboardingStatus';
import {
  clearOnboardingPending,
  clearSetupEnded,
  closeSetup,
  isFirstSetup,
  markSetupEnded,
  owedSetupEnd,
  type SetupEnd,
} from '../../shell/onboardingMarks';
import { startFirstSaleGuide } from '../firstSale/guideMark';

/** The setup is over for this device at once; the server hears of it as soon as it can. */
export async function endSetup(how: SetupEnd): Promise<void> {
  markSetupEnded(how);
  // Whoever looks at the setup again knows how to sell.
  if (isFirstSetup()) startFirstSaleGuide();
  clearOnboardingPending();
  closeSetup();
  await tellSetupEnd();
}

export async function tellSetupEnd(): Promise<void> {
  const how = owedSetupEnd();
  if (how && (await completeOnboarding({ exited: how === 'exited' }))) clearSetupEnded();
}
