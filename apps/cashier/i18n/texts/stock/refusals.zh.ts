import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

export const texts: SameKeys<typeof id> = {
  'error.code.stockQuantityInvalid': '这个数量不对，请再检查一下。',
  'error.code.batchCodeRequired': '这件商品需要批号和到期日。',
};
