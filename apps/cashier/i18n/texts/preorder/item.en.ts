import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './item.id';

export const texts: SameKeys<typeof indonesian> = {
  'preorder.item.enabled': 'Often ordered ahead',
  'preorder.item.enabledHint': 'When it is out, the till offers a preorder first.',
  'preorder.item.lead': 'Ready after',
  'preorder.item.example': 'Ordered {from}, ready {to}',
};
