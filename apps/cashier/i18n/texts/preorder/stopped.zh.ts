import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './stopped.id';

export const texts: SameKeys<typeof id> = {
  'preorderStopped.title': '{name} 的预订尚未登记',
  'preorderStopped.money': '带走的商品已入账。这笔预订还没有收款。',
  'preorderStopped.again': '重试',
  'preorderStopped.leave': '不要了',
  'preorderStopped.done': '{name} 的预订已登记。请在预订列表中收订金。',
};
