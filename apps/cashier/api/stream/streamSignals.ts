import type { StreamSignal } from '@meradin/wire/bills/orderStream';
import { createChannel } from '../../platform/createChannel';
import { forgetReads } from '../http/readSharing';

/** What the outlet's stream tells beside its orders. "connected" also says that something may have been missed. */
export interface OrderStreamSignal {
  kind: StreamSignal['kind'];
  /** Of a waiter call. */
  tableId?: string;
  tableCode?: string;
  /** "bill" asks for the bill, anything else for the waiter. */
  reason?: string;
  at?: string;
  /** The stream had been cut: whatever it would have told meanwhile may have happened. */
  isBack?: boolean;
}

const orderSignals = createChannel<[outletId: string, signal: OrderStreamSignal]>('order stream');

export const onOrderStreamSignal = (listener: (outletId: string, signal: OrderStreamSignal) => void) =>
  orderSignals.subscribe(([outletId, signal]) => listener(outletId, signal));

/**
 * For what concerns the whole business, such as its menu and its members, whichever outlet's stream tells it. Also
 * called when it may have been missed.
 */
export const onCatalogStreamSignal = (kind: OrderStreamSignal['kind'], listener: () => void) =>
  orderSignals.subscribe(([, signal]) => (signal.kind === kind || signal.isBack) && listener());

export function emitStreamSignal(
  outletId: string,
  { kind, table_id, table_code, reason, at }: StreamSignal,
  isBack = false,
) {
  const signal: OrderStreamSignal = { kind, tableId: table_id, tableCode: table_code, reason, at, isBack };
  // Each start begins with a "connected".
  if (kind !== 'connected' || isBack) forgetReads();
  orderSignals.emit([outletId, signal]);
}
