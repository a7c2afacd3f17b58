import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './itemSheets.id';

export const texts: SameKeys<typeof indonesian> = {
  'weigh.byWeight': 'By weight',
  'weigh.byAmount': 'By amount',
  'weigh.getsTpl': 'Gets {qty} · {rate}',
  'weigh.chooseTpl': 'Choose {group} first',
  'minOrder.shortTpl': '{n} more needed',
  'minOrder.refusedTpl': '{name}: at least {min}. {n} more needed',
  'minOrder.addTpl': 'Add {n}',
  'lineEditor.goneOptions': 'No longer sold',
};
