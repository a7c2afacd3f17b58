import { useEffect } from 'react';
import { startUnsyncedPrintTimer } from '../api/outbox/refused/unsyncedRounds';
import { KitchenReceiptFallbackNotice } from '../shell/notices/EventToasts';
import { subscribeReceiptFallback } from './receiptFallback';

/** Beside the till's screens: prints what the kitchen still waits for, and tells where its tickets come out. */
export function KitchenPrinting() {
  useEffect(startUnsyncedPrintTimer, []);
  return <KitchenReceiptFallbackNotice subscribe={subscribeReceiptFallback} />;
}
