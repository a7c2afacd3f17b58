import { useEffect } from 'react';
import { fetchOnboardingComplete } from '../../api/onboarding/onboardingStatus';
import { subscribeOnlineStatus } from '../../api/online/onlineStatus';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useStore } from '../../platform/createStore';
import { useCan } from '../../session/permissions/useCan';
import { useSession } from '../../session/SessionContext';
import {
  clearOnboardingPending,
  closeSetup,
  isOnboardingPending,
  openSetup,
  useSetupOpen,
} from '../../shell/onboardingMarks';
import {
  answersWait,
  bringPromised,
  forgetTapped,
  resumeSetup,
  saveAnswers,
  useSetupProgress,
} from './answers';
import { tellSetupEnd } from './endSetup';
import { SetupWizard } from './SetupWizard';
import { saveAnswer } from './saveAnswer';

const RETRY_MS = 5_000;

/** Leads a new owner through the setup, and whoever asks for it in the settings. Nobody else ever sees it. */
export function SetupHost() {
  const mayAnswer = useCan('settings.outlet.vertical');
  const hasOutlet = useTillOutlet() !== undefined;
  return mayAnswer && hasOutlet ? <OwnersSetup /> : null;
}

function OwnersSetup() {
  const outlet = useTillOutlet();
  const { staffId } = useSession().session;
  const isOpen = useSetupOpen();
  const progress = useSetupProgress();

  useEffect(() => {
    void beginSetup(staffId);
    return () => {
      // The next person at this till hasn't asked for it.
      closeSetup();
      forgetTapped();
    };
  }, [staffId]);
  useEffect(() => {
    if (isOpen) resumeSetup(staffId);
  }, [isOpen, staffId]);
  useEffect(() => {
    const send = () => {
      void tellSetupEnd();
      // What was only tapped is no answer yet.
      if (answersWait.get()) void saveAnswers(saveAnswer);
    };
    return subscribeOnlineStatus((status) => status === 'online' && send());
  }, []);
  const waits = useStore(answersWait);
  useEffect(() => {
    if (!waits) return;
    // A connection that was gone for a moment only is never called offline.
    const timer = setInterval(() => void saveAnswers(saveAnswer), RETRY_MS);
    return () => clearInterval(timer);
  }, [waits]);

  if (!isOpen || !outlet || progress?.who !== staffId) return null;
  return <SetupWizard outlet={outlet} progress={progress} />;
}

/** The mark on this device counts only while the server knows of no end: it may have been set up on another one. */
async function beginSetup(userId: string): Promise<void> {
  if (bringPromised(userId)) void saveAnswers(saveAnswer);
  void tellSetupEnd();
  if (!isOnboardingPending(userId)) return;
  if (await fetchOnboardingComplete()) clearOnboardingPending();
  else openSetup();
}
