/*
 * Decides what the till shows at start: sign-in at once, or first a splash and a welcome screen.
 * One stage value drives it from asking through splash and welcome to account, and no step here
 * leads back from account. Stored traces are read while asking; the welcome screen loads behind
 * the splash and is shown only if it has arrived when the splash ends.
 */
import { type ComponentType, useEffect, useState } from 'react';
import { isPhoneNow } from '../../platform/isPhoneNow';
import { listRecentLogins } from '../recentLogins';
import { LoginScreen } from '../signin/LoginScreen';
import { restoreSignupDraft } from '../signin/signupDraft';
import { isPhoneOnboardingSeen, markPhoneOnboardingSeen } from './deviceFlags';
import { SplashScreen } from './SplashScreen';
import { type WelcomeProps, welcomeSlot } from './welcomeSlot';

type Stage =
  | { at: 'asking' | 'splash' }
  | { at: 'welcome'; Welcome: ComponentType<WelcomeProps> }
  | { at: 'account'; opensSignup: boolean };

/** A phone that nobody has used says first what this is. Everybody else signs in at once. */
export function FirstStart({ opensSignup }: { opensSignup: boolean }) {
  const [stage, setStage] = useState<Stage>(() =>
    opensSignup || !isPhoneNow() || !welcomeSlot.load ? { at: 'account', opensSignup } : { at: 'asking' },
  );
  // Wrapped in an object because a state setter given a bare component function would call it as
  // an updater.
  const [Welcome, setWelcome] = useState<{ Screen: ComponentType<WelcomeProps> } | null>(null);
  const isAsking = stage.at === 'asking';
  useEffect(() => {
    if (!isAsking) return;
    let isGone = false;
    void isNewPhone().then((isNew) => {
      if (isGone) return;
      setStage(isNew ? { at: 'splash' } : { at: 'account', opensSignup: false });
      if (!isNew) return;
      welcomeSlot.load?.().then(
        (Screen) => setWelcome({ Screen }),
        () => undefined,
      );
    });
    // Leaving the asking stage runs this cleanup too, so the load above must not check isGone, or
    // its result would be dropped.
    return () => {
      isGone = true;
    };
  }, [isAsking]);

  const goOn = (signsUp: boolean) => () => {
    void markPhoneOnboardingSeen();
    setStage({ at: 'account', opensSignup: signsUp });
  };
  if (stage.at === 'account') return <LoginScreen opensSignup={stage.opensSignup} />;
  if (stage.at === 'welcome') return <stage.Welcome onSignIn={goOn(false)} onSignUp={goOn(true)} />;
  if (stage.at === 'asking') return null;
  return (
    <SplashScreen
      // A slow connection keeps nobody waiting: they may see it the next time.
      onDone={() =>
        setStage(Welcome ? { at: 'welcome', Welcome: Welcome.Screen } : { at: 'account', opensSignup: false })
      }
    />
  );
}

/**
 * Any one trace makes the phone a used one; a failed read of the logins or the draft counts as no
 * trace.
 */
async function isNewPhone(): Promise<boolean> {
  const [seen, logins, draft] = await Promise.all([
    isPhoneOnboardingSeen(),
    listRecentLogins().catch(() => []),
    restoreSignupDraft().catch(() => null),
  ]);
  return !seen && logins.length === 0 && !draft;
}
