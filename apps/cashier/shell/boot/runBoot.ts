import { setKitchenModeToken } from '../../api/http/tokens';
import type { AppLang } from '../../i18n/lang';
import { decideBootMode, decideBootPhase } from './bootPhase';
import { takeDapurLink } from './dapurLink';
import type { RootParts } from './rootParts';
import { setRootState } from './rootState';

const TRIES = 3;
const PAUSE_MS = 200;

/** Decides whose device this is. Changes nothing any more once `signal` is aborted. */
export async function runBoot(
  parts: RootParts,
  apiConfigured: boolean,
  setLang: (lang: AppLang) => void,
  signal: AbortSignal,
): Promise<void> {
  if (!apiConfigured) return setRootState({ phase: 'in' });

  const kitchenPairing = (await patiently(parts.kitchen?.loadPairing)) ?? null;
  if (signal.aborted) return;
  if (decideBootMode({ apiConfigured, kitchenPairing, isOpenTill: false }) === 'kitchen' && kitchenPairing) {
    setKitchenModeToken(kitchenPairing.token, kitchenPairing.tenantId);
    takeDapurLink();
    return setRootState({ phase: 'kitchen' });
  }

  const hasSession = Boolean(await patiently(parts.account?.readSession));
  if (signal.aborted) return;
  if (hasSession) {
    const onboardingPending = await parts.onboarding?.isPending().catch(() => undefined);
    // The server is asked also when the root was taken down meanwhile: the next start reads the answer.
    parts.onboarding?.refresh().catch((error) => {
      console.warn('boot: refreshOnboardingFlag fire-and-forget failed', error);
    });
    if (signal.aborted) return;
    if (onboardingPending !== undefined) setRootState({ onboardingPending });
  }

  const isOpenTill = hasSession || Boolean(await patiently(parts.account?.isOpenTill));
  if (signal.aborted) return;
  const phase = decideBootPhase({
    apiConfigured,
    kitchenPairing: null,
    isOpenTill,
    dapurDeepLink: takeDapurLink(),
  });
  const signup = parts.account?.consumeSignupDeepLink?.();
  const opensSignup = phase === 'out' && Boolean(signup);
  if (signup && opensSignup) {
    signup.prefill();
    if (signup.lang) setLang(signup.lang);
  }
  setRootState({ phase, opensSignup });
}

/** A read that fails for good counts as "nothing there". */
async function patiently<T>(read: (() => Promise<T>) | undefined): Promise<T | undefined> {
  for (let left = TRIES - 1; read; left -= 1) {
    try {
      return await read();
    } catch (error) {
      if (left === 0) {
        console.warn('boot: a stored record could not be read', error);
        return undefined;
      }
      await new Promise((resolve) => setTimeout(resolve, PAUSE_MS));
    }
  }
  return undefined;
}
