import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

export const texts: SameKeys<typeof id> = {
  'error.code.staffNotWorking': '该员工在该时段不上班。',
  'error.code.queueNumberStartInvalid': '起始排队号须在 1 到 9000 之间。',
  'error.code.staffIsOwner': '店主始终保留在名单中，可以关闭“服务顾客”。',
  'error.code.staffAccountTaken': '{name}已使用该账号。',
};
