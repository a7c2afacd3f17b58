import type { Tenant } from '@meradin/wire/outlet/tenant';
import { apiFetch, apiSend } from '../http/client';

/** True once the server knows that the setup has ended, however it did. */
export async function completeOnboarding({ exited = false } = {}): Promise<boolean> {
  try {
    await apiSend('POST', '/v1/onboarding/complete', { exited });
    return true;
  } catch {
    return false;
  }
}

/** Whether the business has been set up; null when the server can't be asked. */
export async function fetchOnboardingComplete(): Promise<boolean | null> {
  try {
    return Boolean((await apiFetch<Tenant>('/v1/tenant')).onboarding_completed_at);
  } catch {
    return null;
  }
}

/** What the owner said that is played on the courts; undefined when nobody has, or the server can't be asked. */
export const fetchCourtSport = (): Promise<string | undefined> =>
  apiFetch<Tenant>('/v1/tenant').then(
    ({ court_sport }) => court_sport || undefined,
    () => undefined,
  );

/** Nobody waits for it, and nothing is lost without it. */
export const postOnboardingStep = (step: string): void =>
  void apiSend('POST', '/v1/onboarding/step', { step }).catch(() => undefined);
