import { heldThen } from '@meradin/domain/schedule/heldThen';
import { Id, IdOf, Nullable, Time } from '@meradin/wire/fields';
import { MemberPlan } from '@meradin/wire/membership/memberPlan';
import { PaketTerms } from '@meradin/wire/packs/paketTerms';
import Type from 'typebox';
import type { BusinessCall } from '../core/call.ts';
import type { Db } from '../core/store/store.ts';
import { table } from '../core/store/table.ts';
import { surelyHeard } from '../core/tillSilences.ts';
import type { ItemRow } from './itemRows.ts';

/** What a package or membership gave its customers until the owner changed it. */
const formerTerms = table(
  'former_terms',
  Type.Object({
    id: Id,
    item_id: IdOf('items'),
    until: Time,
    paket: Type.Optional(Nullable(PaketTerms)),
    member: Type.Optional(Nullable(MemberPlan)),
  }),
  { indexes: [['item_id', 'until']] },
);

export type SoldTerms = Pick<ItemRow, 'paket' | 'member'>;

export function keepTerms(db: Db, before: ItemRow, after: ItemRow, until: string): void {
  const { id: item_id, paket, member } = before;
  if (!paket && !member) return;
  if (isSame(before, after)) return;
  db.insert(formerTerms, { item_id, until, paket, member });
}

export const formerTermsOf = (db: Db, item_id: string) => db.list(formerTerms, { item_id });

/** The terms as they stood at a moment: what a receipt has promised holds, whatever the item says by now. */
export function termsThen(db: Db, item: ItemRow, at: string): SoldTerms {
  const former = heldThen(formerTermsOf(db, item.id), at);
  return former ? { paket: former.paket ?? undefined, member: former.member ?? undefined } : item;
}

/**
 * Those under which a bill has sold an item: live today's, out of a queue those that its till knew. They were promised, but
 * the owner hears of older ones than it can have known.
 */
export function termsOfSale(
  call: BusinessCall,
  item: ItemRow,
  { closed_at, terms_known_at }: { closed_at: string | null; terms_known_at?: string | undefined },
): SoldTerms {
  const { db, isFromQueue, now, till, saidAt, doubted } = call;
  if (!isFromQueue) return item;
  const known = terms_known_at ?? closed_at ?? now;
  const told = termsThen(db, item, known);
  const heard = new Date(surelyHeard(till, Date.parse(saidAt))).toISOString();
  if (known < heard && !isSame(told, termsThen(db, item, heard))) doubted.add('terms');
  return told;
}

const isSame = (some: SoldTerms, others: SoldTerms): boolean =>
  JSON.stringify([some.paket, some.member]) === JSON.stringify([others.paket, others.member]);
