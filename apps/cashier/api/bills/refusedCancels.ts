import { useSyncExternalStore } from 'react';
import { createChannel } from '../../platform/createChannel';
import type { LineCancelRefusal } from '../outbox/outcome';
import { subscribe } from '../outbox/queue/lists';
import { getStringSync, setStringSync } from '../storage/fastStorage';
import { REFUSED_CANCELS_KEY } from '../storage/keys';

const KEPT = 50;

const changed = createChannel('refused cancels');
const none: readonly LineCancelRefusal[] = [];
let read: { text: string | null; refusals: readonly LineCancelRefusal[] } = { text: null, refusals: none };

/**
 * Lines that stay on their bill although somebody cancelled them, until the cashier knows. The same list until it
 * changes.
 */
export function pendingLineCancelRefusals(): readonly LineCancelRefusal[] {
  const text = getStringSync(REFUSED_CANCELS_KEY);
  if (text !== read.text) read = { text, refusals: refusalsIn(text) };
  return read.refusals;
}

function refusalsIn(text: string | null): readonly LineCancelRefusal[] {
  try {
    const stored: unknown = JSON.parse(text ?? '[]');
    return Array.isArray(stored) ? stored : none;
  } catch {
    return none;
  }
}

function save(refusals: readonly LineCancelRefusal[]): void {
  setStringSync(REFUSED_CANCELS_KEY, JSON.stringify(refusals.slice(-KEPT)));
  changed.emit();
}

export const noteLineCancelRefusals = (refusals: readonly LineCancelRefusal[]): void =>
  save([...pendingLineCancelRefusals(), ...refusals]);

export const ackLineCancelRefusal = (clientEventId: string): void =>
  save(pendingLineCancelRefusals().filter((refusal) => refusal.clientEventId !== clientEventId));

export const useLineCancelRefusals = () =>
  useSyncExternalStore(changed.subscribe, pendingLineCancelRefusals, pendingLineCancelRefusals);

subscribe(({ lineCancelRefused = [] }) => {
  if (lineCancelRefused.length > 0) noteLineCancelRefusals(lineCancelRefused);
});
