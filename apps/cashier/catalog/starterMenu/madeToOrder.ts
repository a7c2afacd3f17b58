import { ownTypeWord } from '@meradin/domain/outlet/businessType';
import { businessTypeLabelKey } from '@meradin/domain/outlet/businessTypeNames';
import { normalizeSearch } from '@meradin/domain/outlet/businessTypeTerms';
import type { Translate } from '../../i18n/translate';
import type { BusinessPack } from './packs/packParts';

/** Much of what they sell is ordered for another day, with a deposit: only shops have that. */
export const MADE_TO_ORDER = ['catering', 'bakery', 'kue_dessert'] as const;
export type MadeToOrder = (typeof MADE_TO_ORDER)[number];

/** The dishes of a kitchen that runs as a shop. Nobody counts what is made once it is ordered. */
export function dishesOfShop(
  packs: readonly BusinessPack[],
  type: string | undefined,
  t: Translate,
): BusinessPack | undefined {
  const word = normalizeSearch(ownTypeWord(type) ?? '');
  const slug = MADE_TO_ORDER.find((each) => normalizeSearch(t(businessTypeLabelKey(each))) === word);
  const pack = packs.find((each) => each.slug === slug);
  return (
    pack && { ...pack, vertical: 'retail', items: pack.items.map((item) => ({ ...item, noStock: true })) }
  );
}
