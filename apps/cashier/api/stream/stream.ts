import { useEffect, useRef } from 'react';
import { type Channel, createChannel } from '../../platform/createChannel';
import { openOrderConnection } from './orderConnection';
import type { OrderStreamEvent } from './orderStreamEvent';

interface SharedConnection {
  events: Channel<OrderStreamEvent>;
  holders: number;
  close: () => void;
}

const connections = new Map<string, SharedConnection>();

/** All screens of an outlet share one connection, which ends with the last of them. Returns the release. */
export function acquireSharedOrderConnection(
  outletId: string,
  handler: (event: OrderStreamEvent) => void,
): () => void {
  const shared = connections.get(outletId) ?? connect(outletId);
  // A function of its own for each holder: two may bring the same handler.
  const end = shared.events.subscribe((event) => handler(event));
  shared.holders += 1;
  let isHeld = true;
  return () => {
    if (!isHeld) return;
    isHeld = false;
    end();
    shared.holders -= 1;
    if (shared.holders > 0) return;
    connections.delete(outletId);
    shared.close();
  };
}

function connect(outletId: string): SharedConnection {
  const events = createChannel<OrderStreamEvent>('order stream');
  const shared = { events, holders: 0, close: openOrderConnection(outletId, events.emit) };
  connections.set(outletId, shared);
  return shared;
}

/** Tells a screen at once when an order of the outlet was made or changed elsewhere. */
export function useOrderStream(outletId: string | null, handler: (event: OrderStreamEvent) => void): void {
  const latest = useRef(handler);
  latest.current = handler;
  useEffect(() => {
    if (outletId) return acquireSharedOrderConnection(outletId, (event) => latest.current(event));
  }, [outletId]);
}
