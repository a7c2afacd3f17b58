import type { PaymentMethodConfig } from '@meradin/wire/payment/paymentMethods';
import { useSyncExternalStore } from 'react';
import { getCachedPaymentMethodsSync, subscribePaymentMethods } from './paymentMethods';

/** How an outlet lets guests pay, on or off, as the device knows it; null until it does. */
export function useMethodsOf(outletId: string): PaymentMethodConfig[] | null {
  return useSyncExternalStore(subscribePaymentMethods, () => getCachedPaymentMethodsSync(outletId) ?? null);
}
