import { completeOnboarding } from '../../api/onboarding/onboardingStatus';
import {
  clearOnboardingPending,
  clearSetupEnded,
  closeSetup,
  markSetupEnded,
  owedSetupEnd,
  type SetupEnd,
} from '../../shell/onboardingMarks';

/** The setup is over for this device at once; the server hears of it as soon as it can. */
export async function endSetup(how: SetupEnd): Promise<void> {
  markSetupEnded(how);
  clearOnboardingPending();
  closeSetup();
  await tellSetupEnd();
}

export async function tellSetupEnd(): Promise<void> {
  const how = owedSetupEnd();
  if (how && (await completeOnboarding({ exited: how === 'exited' }))) clearSetupEnded();
}
