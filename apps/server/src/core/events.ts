import type { OrderEvent, StreamSignal } from '@meradin/wire/bills/orderStream';
import type { Store } from './store/store.ts';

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

  constructor(private readonly store: Pick<Store, 'onDisk'>) {}

  /** Tells of something that was written, once it survives a power cut. */
  publish(published: Published): void {
    const wait = this.store.onDisk();
    if (wait) void wait.then(() => this.tell(published));
    else this.tell(published);
  }

  /** Of what is written nowhere. Answers how many tills have heard it. */
  tell(published: Published): number {
    return [...this.listeners].filter((listener) => listener(published) === true).length;
  }

  subscribe(listener: Listener): () => void {
    this.listeners.add(listener);
    return () => this.listeners.delete(listener);
  }
}
