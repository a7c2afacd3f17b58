import { createStore, useStore } from '../../platform/createStore';

/** How many steps that move money run right now: what the till shows must not change under them. */
const running = createStore(0, 'device');
const isAny = (count: number) => count > 0;

export const isPaymentInProgress = (): boolean => isAny(running.get());
export const usePaymentInProgress = (): boolean => useStore(running, isAny);

/** Returns the release; releasing twice counts once. */
export function acquirePayment(): () => void {
  let isHeld = true;
  running.set((count) => count + 1);
  return () => {
    if (isHeld) running.set((count) => count - 1);
    isHeld = false;
  };
}

export async function holdPaymentWhile<T>(step: () => Promise<T>): Promise<T> {
  const release = acquirePayment();
  try {
    return await step();
  } finally {
    release();
  }
}
