import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './openItem.id';

export const texts: SameKeys<typeof indonesian> = {
  'openItem.title': 'Not on the menu',
  'openItem.titleRetail': 'Not in the catalog',
  'openItem.tile': 'Not on the menu',
  'openItem.tileRetail': 'Not in the catalog',
  'openItem.name': 'Name',
  'openItem.nameFirst': 'Write its name first',
  'openItem.namePlaceholder': 'Such as birthday cake',
  'openItem.namePlaceholderRetail': 'Such as gift bag',
  'openItem.unit.pcs': 'By piece',
  'openItem.unit.g': 'By weight',
  'openItem.unit.cm': 'By length',
  'openItem.price.pcs': 'Price',
  'openItem.price.g': 'Price per kg',
  'openItem.price.cm': 'Price per metre',
  'openItem.amount.g': 'Weight',
  'openItem.amount.cm': 'Length',
  'openItem.capTpl': '{cap} at most',
  'openItem.taxInclusive': 'Price includes tax',
  'openItem.chargeOffForType': 'Doesn’t apply to this kind of order',
  'openItem.sellAnyway': 'Sell it anyway',
};
