import { ItemHistory } from '@meradin/wire/catalog/itemHistory';
import { Id, IdOf, Nullable, Time } from '@meradin/wire/fields';
import Type from 'typebox';
import type { BusinessCall } from '../core/call.ts';
import { users } from '../core/identity.ts';
import { resource } from '../core/resource.ts';
import { lookUp } from '../core/store/lookUp.ts';
import { table } from '../core/store/table.ts';
import type { ItemRow, VariantRow } from './itemRows.ts';
import { keepTerms } from './termsThen.ts';

/** Who changed what an item or one of its sizes costs, is called or where it is sold. */
export const itemChanges = table(
  'item_changes',
  Type.Object({
    id: Id,
    item_id: IdOf('items'),
    /** Missing: of the item itself. */
    item_variant_id: Nullable(IdOf('item_variants')),
    field: Type.String(),
    /** Which of several such as the channel of a price. */
    about: Type.Optional(Nullable(Type.Record(Type.String(), Type.String()))),
    from: Type.Unknown(),
    to: Type.Unknown(),
    user_id: IdOf('users'),
    changed_at: Time,
  }),
  { indexes: [['item_id', 'changed_at']] },
);

const KEPT = ['unit_price_minor', 'wholesale_price_minor', 'name_localized', 'archived_at', 'is_sellable'];

/** A request, or what the server does in somebody's name when its time has come. */
export type ChangeBy = Pick<BusinessCall, 'db' | 'now'> & { user: { id: string } };

interface Change {
  item_id: string;
  item_variant_id?: string | null;
  field: string;
  about?: Record<string, string>;
  from: unknown;
  to: unknown;
}

/** Says nothing about what stays as it was. */
export function noteChange({ db, user, now }: ChangeBy, change: Change): void {
  const { item_variant_id = null, from = null, to = null } = change;
  if (JSON.stringify(from) === JSON.stringify(to)) return;
  db.insert(itemChanges, { ...change, item_variant_id, from, to, user_id: user.id, changed_at: now });
}

export function noteItemChange(
  call: ChangeBy,
  before: ItemRow | VariantRow,
  after: ItemRow | VariantRow,
): void {
  if ('member' in before || 'paket' in before)
    keepTerms(call.db, before as ItemRow, after as ItemRow, call.now);
  const [was, is] = [before, after] as Record<string, unknown>[];
  const size = 'item_id' in after ? after : undefined;
  const of = { item_id: size?.item_id ?? after.id, item_variant_id: size?.id };
  for (const field of KEPT) noteChange(call, { ...of, field, from: was![field], to: is![field] });
  const others = Object.keys({ ...was, ...is }).filter(
    (field) =>
      field !== 'updated_at' &&
      !KEPT.includes(field) &&
      JSON.stringify(was![field]) !== JSON.stringify(is![field]),
  );
  // Costs aren't for everybody who may read this: their names will do.
  if (others.length > 0) noteChange(call, { ...of, field: 'details', from: null, to: others });
}

const SHOWN = 200;

export const itemHistoryRoutes = resource('item_history', (route) => {
  route.get(
    '/v1/items/:item_id/audit',
    { who: { can: 'menu.item.edit' }, answer: ItemHistory },
    ({ db, params }) => {
      const found = db.list(itemChanges, { item_id: params.item_id }, { order: '-changed_at', limit: SHOWN });
      const userOf = lookUp(db, users, found, ({ user_id }) => user_id);
      return {
        entries: found.map(({ user_id, item_id: _item, ...change }) => {
          return { ...change, user_name: userOf(user_id)?.display_name ?? '' };
        }),
      };
    },
  );
});
