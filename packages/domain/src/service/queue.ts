/** Who works on what was sold: an entry for each piece. */
export type SoldWork = readonly { staff_id: string; item_id: string }[];

/** A walk-in customer as the queue knows them. */
export interface QueueEntry {
  id: string;
  outlet_id: string;
  business_date: string;
  queue_no: number;
  customer_name: string | null;
  customer_id: string | null;
  /** Null: whoever is free. */
  wanted_staff_id: string | null;
  wanted_item_ids: readonly string[];
  /** "waiting", "called", "served", or how else it ended. */
  status: string;
  joined_at: string;
  called_at: string | null;
  called_staff_id: string | null;
  called_device_id: string | null;
  called_device_name?: string | null;
  order_id: string | null;
  /** Of whoever has paid first: who works for them, and until when. */
  served_by?: readonly { staff_id: string; until: string }[];
  /** The same, out of a sale that the server doesn't have yet. */
  sold?: SoldWork;
  ended_at: string | null;
  end_reason: string | null;
  flags: readonly string[];
  /** This device has changed it, and the server doesn't know yet. */
  pending?: boolean;
}

/** Somebody who serves at one of the tills, as that till tells it. */
export interface BusyStaff {
  staff_id: string;
  since: string;
  est_until: string | null;
  /** Null for work without a ticket: it is paid, or on what a customer has left. */
  device_id?: string | null;
  device_name?: string | null;
}

/** Called at one till and paid at another: the first one may still have their ticket. */
export interface PaidElsewhere extends QueueEntry {
  paid_items: readonly { item_id: string; quantity: number }[];
}

export interface QueueView {
  business_date: string;
  number_start: number;
  entries: readonly QueueEntry[];
  /** Called on an earlier day, and nobody has said what became of them. */
  stale_open: readonly QueueEntry[];
  paid_elsewhere?: readonly PaidElsewhere[];
  busy: readonly BusyStaff[];
}

const HIGHEST_NO = 9999;

const byTime = (field: 'joined_at' | 'called_at') => (one: QueueEntry, other: QueueEntry) =>
  (one[field] ?? '').localeCompare(other[field] ?? '') || byNumber(one, other);
const byNumber = (one: QueueEntry, other: QueueEntry) =>
  one.queue_no - other.queue_no || one.id.localeCompare(other.id);

export const queueSections = ({ entries }: Pick<QueueView, 'entries'>) => ({
  waiting: entries.filter(({ status }) => status === 'waiting').sort(byTime('joined_at')),
  called: entries.filter(({ status }) => status === 'called').sort(byTime('called_at')),
  done: entries.filter(({ status }) => status !== 'waiting' && status !== 'called').sort(byNumber),
});

/** The number of whoever comes next. After the highest one all have the same. */
export function nextQueueNo({ entries, number_start }: Pick<QueueView, 'entries' | 'number_start'>): number {
  const last = entries.reduce((highest, { queue_no }) => Math.max(highest, queue_no), 0);
  return Math.min(Math.max(last + 1, number_start), HIGHEST_NO);
}

export function queueStats({ entries }: Pick<QueueView, 'entries'>) {
  const waits = entries.flatMap(({ joined_at, called_at }) =>
    called_at ? Math.max(0, Date.parse(called_at) - Date.parse(joined_at)) / 60_000 : [],
  );
  const sum = waits.reduce((total, minutes) => total + minutes, 0);
  return { today: entries.length, avgWaitMin: waits.length ? Math.round(sum / waits.length) : null };
}

/** "07", as it is called out. */
export const pad2 = (no: number): string => String(no).padStart(2, '0');

/** A change of the queue that the server doesn't have yet. */
export interface QueueWrite {
  op: 'join' | 'call' | 'end' | 'restore';
  entryId: string;
  at: string;
  body: Readonly<Record<string, unknown>>;
}

const RESTORED = {
  status: 'waiting',
  ended_at: null,
  end_reason: null,
  called_at: null,
  called_staff_id: null,
  called_device_id: null,
  called_device_name: null,
};

/** What this device has done, in the order in which it did that, laid over what the server knows. */
export function applyQueueWrites(
  view: QueueView,
  writes: readonly QueueWrite[],
  servedBySale: ReadonlyMap<string, SoldWork>,
): QueueView {
  let entries = view.entries;
  for (const write of writes) entries = withWrite({ ...view, entries }, write);
  const ends = new Map(writes.filter(({ op }) => op === 'end').map((write) => [write.entryId, write]));
  return {
    ...view,
    entries: entries.map((entry) => {
      const sold = servedBySale.get(entry.id);
      return sold && entry.status !== 'served'
        ? { ...entry, sold, status: 'served', ended_at: entry.ended_at ?? entry.called_at, pending: true }
        : entry;
    }),
    stale_open: view.stale_open.filter(({ id }) => !ends.has(id) && !servedBySale.has(id)),
  };
}

/**
 * The same on the outlet's business day, also where only the queue of an earlier one is known: whoever waited then has
 * gone home, and of whoever was called somebody has to say what became of them.
 */
export function queueToday(
  view: QueueView,
  { writes, servedBySale }: { writes: readonly QueueWrite[]; servedBySale: ReadonlyMap<string, SoldWork> },
  { today, dayOf }: { today: string; dayOf: (at: string) => string },
): QueueView {
  if (view.business_date >= today) {
    const own = writes.filter(({ op, at }) => op !== 'join' || dayOf(at) >= view.business_date);
    return applyQueueWrites(view, own, servedBySale);
  }
  const earlier = writes.filter(({ at }) => dayOf(at) < today);
  const before = applyQueueWrites(view, earlier, servedBySale);
  const stale_open = [...before.stale_open, ...queueSections(before).called];
  return applyQueueWrites(
    { ...before, business_date: today, entries: [], stale_open, busy: [] },
    writes.filter((write) => !earlier.includes(write)),
    servedBySale,
  );
}

function withWrite(view: QueueView, { op, entryId, at, body }: QueueWrite): readonly QueueEntry[] {
  const text = (field: string) => (body[field] as string | null | undefined) ?? null;
  const { entries } = view;
  if (op === 'join') {
    if (entries.some(({ id }) => id === entryId)) return entries;
    const joined: QueueEntry = {
      ...RESTORED,
      id: entryId,
      outlet_id: text('outlet_id') ?? '',
      business_date: view.business_date,
      queue_no: (body.queue_no as number | undefined) ?? nextQueueNo(view),
      customer_name: text('customer_name'),
      customer_id: text('customer_id'),
      wanted_staff_id: text('wanted_staff_id'),
      wanted_item_ids: (body.wanted_item_ids as string[] | undefined) ?? [],
      joined_at: at,
      order_id: null,
      flags: [],
      pending: true,
    };
    return [...entries, joined];
  }
  return entries.map((entry) => {
    if (entry.id !== entryId || entry.status === 'served') return entry;
    if (op === 'restore') return { ...entry, ...RESTORED, pending: true };
    if (op === 'end') {
      return {
        ...entry,
        status: text('status') ?? 'left',
        ended_at: at,
        end_reason: text('reason'),
        pending: true,
      };
    }
    if (entry.status === 'called') return { ...entry, pending: true };
    return {
      ...entry,
      status: 'called',
      called_at: at,
      ended_at: null,
      end_reason: null,
      pending: true,
      called_staff_id: text('staff_id'),
      called_device_id: text('device_id'),
    };
  });
}
