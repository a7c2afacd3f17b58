import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

export const texts: SameKeys<typeof id> = {
  'error.code.moduleOff': '本门店未启用该功能。',
  'error.code.hiburanSettingsChanged': '娱乐税设置刚被修改，请先刷新。',
};
