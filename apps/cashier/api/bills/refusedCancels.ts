/*
 * Keeps refused cancellations in the till's storage until somebody acknowledges them. The outbox
 * brings them in, each save tells the subscribers, and the hook then reads the list anew. Storage
 * holds the refusals of all tenants under one key; the active tenant matters only when they are
 * read for display.
 */
import { useSyncExternalStore } from 'react';
import { createChannel } from '../../platform/createChannel';
import type { LineCancelRefusal } from '../outbox/outcome';
import { subscribe } from '../outbox/queue/lists';
import { getActiveTenant } from '../storage/activeTenant';
import { getStringSync, setStringSync } from '../storage/fastStorage';
import { REFUSED_CANCELS_KEY } from '../storage/keys';

const KEPT = 50;

const changed = createChannel('refused cancels');
const none: readonly LineCancelRefusal[] = [];
let read: { text: string | null; tenant: string | null; refusals: readonly LineCancelRefusal[] } = {
  text: null,
  tenant: null,
  refusals: none,
};

/**
 * Lines of this business that stay on their bill although somebody cancelled them, until the cashier knows. The same
 * list until it changes.
 */
export function pendingLineCancelRefusals(): readonly LineCancelRefusal[] {
  const text = getStringSync(REFUSED_CANCELS_KEY);
  const tenant = getActiveTenant();
  // `useSyncExternalStore` compares snapshots by identity: a new array at each call would make
  // React render again and again.
  if (text !== read.text || tenant !== read.tenant) {
    const refusals = refusalsIn(text).filter(({ tenantId }) => !tenantId || tenantId === tenant);
    read = { text, tenant, refusals };
  }
  return read.refusals;
}

/**
 * Every save starts from this unfiltered list, or it would erase what other tenants have stored.
 */
const allRefusals = () => refusalsIn(getStringSync(REFUSED_CANCELS_KEY));

function refusalsIn(text: string | null): readonly LineCancelRefusal[] {
  try {
    const stored: unknown = JSON.parse(text ?? '[]');
    return Array.isArray(stored) ? stored : none;
  } catch {
    return none;
  }
}

function save(refusals: readonly LineCancelRefusal[]): void {
  // The newest stay: with 50 stored and 2 more noted, the oldest 2 go.
  setStringSync(REFUSED_CANCELS_KEY, JSON.stringify(refusals.slice(-KEPT)));
  changed.emit();
}

export const noteLineCancelRefusals = (refusals: readonly LineCancelRefusal[]): void =>
  save([...allRefusals(), ...refusals]);

export const ackLineCancelRefusal = (clientEventId: string): void =>
  save(allRefusals().filter((refusal) => refusal.clientEventId !== clientEventId));

export const useLineCancelRefusals = () => useSyncExternalStore(changed.subscribe, pendingLineCancelRefusals);

subscribe(({ lineCancelRefused = [] }) => {
  if (lineCancelRefused.length > 0) noteLineCancelRefusals(lineCancelRefused);
});
