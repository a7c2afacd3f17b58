import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './closeVoids.id';

export const texts: SameKeys<typeof indonesian> = {
  'closeVoids.approvePartTpl': '同时取消 {n} 张未结账单。',
};
