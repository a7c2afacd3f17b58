/*
 * Describes the upgrade as phases and moves between them without any side effects; the hook sends
 * the requests and reports back through events. The preview is carried from the form through
 * unsent and saving, so a refused change can return to the same form.
 */
import type { ServiceUpgradeAnswer, ServiceUpgradeCheck } from '@meradin/wire/onboarding/serviceUpgrade';

/** Where the change into a service stands. */
export type UpgradeState =
  | { phase: 'loading' }
  | { phase: 'failed'; error: unknown }
  | { phase: 'form'; preview: ServiceUpgradeCheck; error?: unknown }
  /** Sales of this device that the server doesn't know yet. */
  | { phase: 'unsent'; preview: ServiceUpgradeCheck; count: number }
  | { phase: 'saving'; preview: ServiceUpgradeCheck; isSlow?: true }
  | { phase: 'done'; result: ServiceUpgradeAnswer };

export type UpgradeEvent =
  | { type: 'reload' }
  | { type: 'loaded'; preview: ServiceUpgradeCheck }
  | { type: 'loadFailed'; error: unknown }
  | { type: 'outbox'; n: number }
  | { type: 'saving' }
  | { type: 'slow' }
  | { type: 'refused'; error: unknown }
  | { type: 'result'; result: ServiceUpgradeAnswer };

export const initialUpgrade: UpgradeState = { phase: 'loading' };

export function reduceUpgrade(state: UpgradeState, event: UpgradeEvent): UpgradeState {
  switch (event.type) {
    // Drops the preview as well. Entering 'loading' is what makes the hook fetch again.
    case 'reload':
      return initialUpgrade;
    case 'loaded':
      return { phase: 'form', preview: event.preview };
    case 'loadFailed':
      return { phase: 'failed', error: event.error };
    case 'result':
      return { phase: 'done', result: event.result };
  }
  // The remaining events build on a preview, so they change nothing while loading, after a failed
  // load or once done.
  if (!('preview' in state)) return state;
  const { preview } = state;
  if (event.type === 'outbox') return { phase: 'unsent', preview, count: event.n };
  if (event.type === 'refused') return { phase: 'form', preview, error: event.error };
  if (event.type === 'saving') return { phase: 'saving', preview };
  // Only 'slow' gets this far, and it counts while saving alone.
  return state.phase === 'saving' ? { ...state, isSlow: true } : state;
}
