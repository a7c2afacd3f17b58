import type { ReturnedTwice } from '@meradin/wire/payment/gatewayReturns';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import type { EntryOf, OutboxEntry } from '../../api/outbox/queue/entry';
import { isPaidTwice } from '../../api/outbox/queue/kinds';
import { takenHere } from '../../api/outbox/queue/takenHere';
import type { Goods } from '../board/goods';

/** Something about goods that only a person can settle. */
export type Need = { key: string; nota: string; goods?: Goods | undefined } & (
  | { kind: 'duplicate' }
  /** Money was taken for what somebody else had handed over before. */
  | { kind: 'paidTwice'; entry: EntryOf<'titipanCollect'>; taken: number }
  /** All that the server didn't take under one number, and what customers paid for it. */
  | { kind: 'refused'; entries: readonly [OutboxEntry, ...OutboxEntry[]]; taken: number }
  /** The shop and the gateway have both given it back. */
  | { kind: 'returnedTwice'; returned: ReturnedTwice; day: string }
  /** Refused too, and about no goods. */
  | { kind: 'other'; entry: OutboxEntry }
);

const isCollectedTwice = (entry: OutboxEntry): entry is EntryOf<'titipanCollect'> =>
  entry.kind === 'titipanCollect' && isPaidTwice(entry);

function orderIdOf(entry: OutboxEntry): string | null {
  if (entry.kind === 'openTab') return entry.localOrderId;
  return 'orderId' in entry && typeof entry.orderId === 'string' ? entry.orderId : null;
}

export function needsOf(
  all: readonly Goods[],
  quarantine: readonly OutboxEntry[],
  dismissed: ReadonlySet<string>,
): readonly Need[] {
  const byId = new Map(all.map((goods) => [goods.order_id, goods]));
  const duplicates = all
    .filter(
      ({ nota_duplicate, order_id, status }) =>
        nota_duplicate && status !== 'cancelled' && !dismissed.has(order_id),
    )
    .map((goods): Need => ({ kind: 'duplicate', key: goods.order_id, nota: goods.nota_number, goods }));
  const refused = quarantine.map((entry): Need => {
    const goods = byId.get(resolveOrderId(orderIdOf(entry) ?? ''));
    const nota = ('notaNumber' in entry && entry.notaNumber) || goods?.nota_number || '';
    const about = { key: `${entry.kind} ${entry.clientEventId}`, nota, goods };
    if (!nota) return { kind: 'other', ...about, entry };
    return isCollectedTwice(entry)
      ? { kind: 'paidTwice', ...about, entry, taken: takenHere(entry) }
      : { kind: 'refused', ...about, entries: [entry], taken: takenHere(entry) };
  });
  const isOther = ({ kind }: Need) => kind === 'other';
  return [
    ...refused.filter((need) => !isOther(need)).reduce(together, []),
    ...duplicates,
    ...refused.filter(isOther),
  ];
}

/** An order that was refused has its deposit behind it: one customer, and one decision. */
function together(needs: readonly Need[], next: Need): readonly Need[] {
  const at = needs.findIndex(({ kind, nota }) => kind === 'refused' && nota === next.nota);
  const before = needs[at];
  if (before?.kind !== 'refused' || next.kind !== 'refused') return [...needs, next];
  const entries = [...before.entries, ...next.entries] as const;
  const both = { ...before, entries, taken: before.taken + next.taken };
  return needs.map((each) => (each === before ? both : each));
}
