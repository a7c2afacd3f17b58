/**
 * Who the device belongs to: a till that people may enter, a till without an account, a kitchen display, or a kitchen
 * display that still has to be paired.
 */
export type BootPhase = 'in' | 'out' | 'kitchen' | 'kitchenPair';

export interface BootFacts {
  /** False when there is no server: the till then works for itself. */
  apiConfigured: boolean;
  kitchenPairing: object | null;
  /** An account is signed in, or had been when the till was paired. */
  isOpenTill: boolean;
  /** The page was opened with the link that pairs a kitchen display. */
  dapurDeepLink?: boolean;
}

export function decideBootMode(facts: BootFacts): 'in' | 'out' | 'kitchen' {
  if (!facts.apiConfigured) return 'in';
  if (facts.kitchenPairing) return 'kitchen';
  return facts.isOpenTill ? 'in' : 'out';
}

export function decideBootPhase(facts: BootFacts): BootPhase {
  const mode = decideBootMode(facts);
  return mode === 'out' && facts.dapurDeepLink ? 'kitchenPair' : mode;
}

export const isKitchenPhase = (phase: BootPhase) => phase === 'kitchen' || phase === 'kitchenPair';

/** What runs beside the screen of a phase. */
export type BootActivities = ReturnType<typeof bootActivities>;

export function bootActivities(phase: BootPhase) {
  const till = !isKitchenPhase(phase);
  return {
    mountAuthGate: phase === 'in',
    onboardingReconcile: till,
    suspensionProbe: till,
    sessionExpiredRedirect: till,
    businessSuspendedPanel: till,
    prefetchCashierSheets: till,
    guestOrders: phase === 'in',
    siteRequests: phase === 'in',
    latePrints: phase === 'in',
    menuNews: phase === 'in',
  };
}
