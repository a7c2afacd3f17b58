/*
 * English labels for an item's subtitle in its languages, with example subtitles per kind of
 * business, plus a few texts for copying the SKU.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './itemSubtitle.id';

/**
 * Two removal reasons, promotions and rentals, are kept here and not with the others in inUse.
 */
export const texts: SameKeys<typeof indonesian> = {
  'catalogItemEditor.field.subtitle': 'Subtitle',
  'catalogItemEditor.field.subtitlePlaceholder': 'Cold and creamy',
  'catalogItemEditor.field.subtitlePlaceholderRetail': 'New size',
  'catalogItemEditor.field.subtitlePlaceholderJasa': 'Fresh and neat',
  'catalogItemEditor.field.subtitleEn': 'Subtitle in English',
  'catalogItemEditor.field.subtitleZh': 'Subtitle in Chinese',
  'phone.itemEditor.menu.copySku': 'Copy SKU',
  'phone.itemEditor.skuCopied': 'SKU copied',
  'itemRemoval.reason.promos': 'promotions',
  'itemRemoval.reason.rentals': 'rental packages',
};
