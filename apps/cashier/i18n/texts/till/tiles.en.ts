/*
 * Holds the English wording for the till's layout settings as one flat table of keys and strings,
 * typed from the Indonesian table.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './tiles.id';

/**
 * hideSoldOutDesc promises that a search still finds hidden goods, so it has to change if that
 * behaviour does.
 */
export const texts: SameKeys<typeof indonesian> = {
  'tiles.panel': 'Till layout',
  'tiles.title': 'What is sold',
  'tiles.desc': 'On this device only.',
  'tiles.layout': 'Layout',
  'tiles.card': 'Cards',
  'tiles.list': 'Rows',
  'tiles.columns': 'Columns',
  'tiles.columnsAuto': 'Automatic',
  'tiles.columnsDesc': 'More columns make smaller cards.',
  'tiles.sort': 'Order',
  'tiles.manual': 'As listed',
  'tiles.alpha': 'Name',
  'tiles.photos': 'Show photos',
  'tiles.prices': 'Show prices',
  'tiles.stock': 'Show what is left',
  'tiles.signature': 'Special',
  'tiles.hideSoldOut': 'Hide what is out of stock',
  'tiles.hideSoldOutDesc': 'A search still finds it.',
};
