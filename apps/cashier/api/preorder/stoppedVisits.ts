import { createStore, useStore } from '../../platform/createStore';
import type { EntryOf } from '../outbox/queue/entry';
import { deleteSync, getStringSync, setStringSync } from '../storage/fastStorage';
import { PREORDER_VISIT_PROGRESS_KEY } from '../storage/keys';

export interface StoppedOrder {
  open: EntryOf<'openTab'>;
  /** What it is, and on which day it is there. */
  title: string;
  readyDate: string;
}

/** What the server refused of a visit of which it has booked the rest. It keeps its ids and numbers. */
export interface StoppedVisit {
  tenantId: string;
  customerName: string;
  left: readonly StoppedOrder[];
  /** Code of the first refusal. */
  why: string;
}

interface StoppedFile {
  v: 1;
  visits: readonly StoppedVisit[];
}

function read(): readonly StoppedVisit[] {
  try {
    const { v, visits }: StoppedFile = JSON.parse(getStringSync(PREORDER_VISIT_PROGRESS_KEY) ?? '{}');
    return v === 1 && Array.isArray(visits) ? visits : [];
  } catch {
    return [];
  }
}

const changes = createStore(0, 'device');

function write(visits: readonly StoppedVisit[]): void {
  if (visits.length === 0) deleteSync(PREORDER_VISIT_PROGRESS_KEY);
  else setStringSync(PREORDER_VISIT_PROGRESS_KEY, JSON.stringify({ v: 1, visits } satisfies StoppedFile));
  changes.set((count) => count + 1);
}

export function keepStopped(left: readonly StoppedOrder[], why: string): void {
  const [first] = left;
  if (!first) return;
  const { body, tenantId = '' } = first.open;
  write([...read(), { tenantId, left, customerName: body.customer_name ?? '', why }]);
}

const firstId = ({ left }: StoppedVisit) => left[0]?.open.clientEventId;

/** Ordered after all, or left. What was booked of it stays booked. */
export const settleStopped = (visit: StoppedVisit, left: StoppedVisit['left'] = []): void =>
  write(
    read().flatMap((each) =>
      firstId(each) !== firstId(visit) ? each : left.length > 0 ? { ...each, left } : [],
    ),
  );

export const stoppedCountOf = (tenantId: string): number =>
  read().filter((visit) => visit.tenantId === tenantId).length;

/** The oldest of this business, until somebody has dealt with it. */
export function useStoppedVisit(tenantId: string | null | undefined): StoppedVisit | undefined {
  useStore(changes);
  return tenantId ? read().find((visit) => visit.tenantId === tenantId) : undefined;
}
