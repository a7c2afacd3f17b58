import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

export const texts: SameKeys<typeof id> = {
  'error.code.windowTooLarge': '日期范围太长，请选短一点的。',
};
