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

/** True when a till of people who work there has heard it. */
type Listener = (published: Published) => unknown;

/** Tells the open streams of this server what happened. */
export class EventBus {
  private readonly listeners = new Set<Listener>();

  /** How many tills have heard it. */
  publish(published: Published): number {
    return [...this.listeners].filter((listener) => listener(published) === true).length;
  }

  subscribe(listener: Listener): () => void {
    this.listeners.add(listener);
    return () => this.listeners.delete(listener);
  }
}
