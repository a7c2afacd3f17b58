import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './tiles.id';

export const texts: SameKeys<typeof indonesian> = {
  'tiles.panel': 'Till display',
  'tiles.title': 'What is sold',
  'tiles.desc': 'On this device only.',
  'tiles.layout': 'Layout',
  'tiles.card': 'Cards',
  'tiles.list': 'Rows',
  'tiles.sort': 'Order',
  'tiles.manual': 'As listed',
  'tiles.alpha': 'Name',
  'tiles.photos': 'Show photos',
  'tiles.prices': 'Show prices',
  'tiles.stock': 'Show what is left',
  'tiles.stockTitle': 'Stock at the till',
  'tiles.oversell': 'Sell more than is in stock',
  'tiles.oversellDesc': 'When off, goods that are out can only be sold with a manager’s approval.',
  'tiles.signature': 'Special',
};
