import { useEffect, useMemo, useSyncExternalStore } from 'react';
import {
  getCachedReceiptConfig,
  loadReceiptConfig,
  peekReceiptSettings,
  type ReceiptConfig,
  refreshReceiptConfig,
  subscribeReceiptConfig,
} from '../api/payment/receiptConfig';

/** What receipts say now, also when another device changes it. */
export function useReceiptConfig(): ReceiptConfig {
  const settings = useSyncExternalStore(subscribeReceiptConfig, peekReceiptSettings);
  useEffect(() => void loadReceiptConfig().then(refreshReceiptConfig), []);
  // biome-ignore lint/correctness/useExhaustiveDependencies: other settings make another record
  return useMemo(getCachedReceiptConfig, [settings]);
}
