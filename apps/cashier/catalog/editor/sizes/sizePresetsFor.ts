import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { Translate } from '../../../i18n/translate';
import { editorVertical } from '../editorStore';

const CLOTHES = ['XS', 'S', 'M', 'L', 'XL', 'XXL', '3XL'];

const named = (texts: string) =>
  texts
    .split('|')
    .map((text) => text.trim())
    .filter(Boolean);

/** Names to pick instead of typing them, as the trade uses them. */
export function sizePresetsFor(t: Translate, item: CatalogItem): string[] {
  const vertical = editorVertical();
  if (vertical === 'fnb') return named(t('catalogItemEditor.generateSizes.presetsFnb'));
  if (vertical !== 'service') return CLOTHES;
  const isGoods = item.revenue_class_resolved === 'goods';
  return named(t(`catalogItemEditor.generateSizes.${isGoods ? 'presetsProduk' : 'presetsJasa'}`));
}
