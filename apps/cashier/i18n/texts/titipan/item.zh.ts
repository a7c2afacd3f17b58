/*
 * Gives the Chinese wording for ready-in hours; optionTpl joins {name} directly to the label.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './item.id';

export const texts: SameKeys<typeof id> = {
  'titipanItem.readyHours': '完成所需',
  'titipanItem.readyHours.desc': '用于收件单上的承诺时间',
  'titipanItem.hours': '小时',
  'titipanItem.optionTpl': '{name}完成所需',
  'titipanItem.asItem': '照常',
};
