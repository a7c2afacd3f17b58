import type { OrderEvent, StreamSignal } from '@meradin/wire/bills/orderStream';

export type StreamEvent = OrderEvent | StreamSignal;

export interface Published {
  tenantId: string;
  /** Null for all outlets of the business. */
  outletId: string | null;
  event: StreamEvent;
  /** The running application that caused it, which needs no telling. */
  clientId?: string;
}

type Listener = (published: Published) => void;

/** Tells the open streams of this server what happened. */
export class EventBus {
  private readonly listeners = new Set<Listener>();

  publish(published: Published): void {
    for (const listener of this.listeners) listener(published);
  }

  subscribe(listener: Listener): () => void {
    this.listeners.add(listener);
    return () => this.listeners.delete(listener);
  }
}
