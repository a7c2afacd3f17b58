import { apiErrorCode } from '../../api/http/errors';
import { deleteSync, getStringSync, setStringSync } from '../../api/storage/fastStorage';
import { PREORDER_VISIT_PROGRESS_KEY } from '../../api/storage/keys';
import { createStore, useStore } from '../../platform/createStore';
import type { Ordered } from './sendVisit';
import type { OrderedWrite } from './visitWrite';

/** What the server refused of a visit of which it has booked the rest. It keeps its ids and numbers. */
export interface StoppedVisit {
  tenantId: string;
  customerName: string;
  left: readonly { open: OrderedWrite['open']; title: string; part: OrderedWrite['part'] }[];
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

const changes = createStore(0);

function write(visits: readonly StoppedVisit[]): void {
  if (visits.length === 0) deleteSync(PREORDER_VISIT_PROGRESS_KEY);
  else setStringSync(PREORDER_VISIT_PROGRESS_KEY, JSON.stringify({ v: 1, visits } satisfies StoppedFile));
  changes.set((count) => count + 1);
}

export function keepStopped(refused: readonly Ordered[]): void {
  const [first] = refused;
  const { body, tenantId = '' } = first!.write.open;
  const left = refused.map(({ write: { open, part } }) => ({ open, part, title: part.title }));
  const visit = {
    tenantId,
    left,
    customerName: body.customer_name ?? '',
    why: apiErrorCode(first!.refused) ?? '',
  };
  write([...read(), visit]);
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
