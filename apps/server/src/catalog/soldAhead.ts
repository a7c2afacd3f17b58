import { memberPlanFaults } from '@meradin/domain/membership/planFaults';
import { paketFaults } from '@meradin/domain/packs/paketFaults';
import type { ItemChange } from '@meradin/wire/catalog/itemWrites';
import type { PaketTerms } from '@meradin/wire/packs/paketTerms';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import { items, itemVariants } from './itemRows.ts';

/** Memberships and packages of sessions whose numbers make no sense must not get into anybody's hands. */
export function refuseFaultyTerms(
  { kind, member, paket }: Pick<ItemChange, 'kind' | 'member' | 'paket'>,
  known?: Pick<ItemChange, 'kind' | 'member' | 'paket'>,
): void {
  const isNow = kind ?? known?.kind;
  const missing = (name: 'member' | 'paket', terms: unknown) =>
    isNow === name && !terms ? [`${name}.${name === 'member' ? 'duration_value' : 'contents'}`] : [];
  const fields = [
    ...missing('member', member === undefined ? known?.member : member),
    ...missing('paket', paket === undefined ? known?.paket : paket),
    ...(member ? memberPlanFaults(member) : []),
    ...(paket ? paketFaults(paket) : []),
  ];
  if (fields.length > 0) refuse(422, 'item_invalid', { fields });
}

/** What each session costs alone is what the menu says: by it the price of the package is spread over them. */
export const withNormalPrices = (db: Db, { contents, ...terms }: PaketTerms): PaketTerms => ({
  ...terms,
  contents: contents.map((content) => {
    const item = db.get(items, content.item_id);
    const size = content.variant_id ? db.get(itemVariants, content.variant_id) : undefined;
    return { ...content, normal_price_minor: Math.max(0, (size ?? item).unit_price_minor) };
  }),
});
