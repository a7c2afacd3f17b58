import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './item.id';

export const texts: SameKeys<typeof indonesian> = {
  'preorder.item.enabled': '常接受预订',
  'preorder.item.enabledHint': '缺货时，收银台会先建议预订。',
  'preorder.item.lead': '备货需要',
  'preorder.item.example': '{from} 订，{to} 可取',
};
