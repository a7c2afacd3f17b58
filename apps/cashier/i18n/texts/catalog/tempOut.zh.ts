/*
 * Chinese wording for marking items as sold out and putting them back on sale.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './tempOut.id';

/**
 * The space at the end of todayTpl, tomorrowTpl and laterTpl is needed, because {when} is followed
 * directly by text: 今天 10:00 in backTpl gives 今天 10:00 自动恢复销售. Trimming it would run the time into
 * the words.
 */
export const texts: SameKeys<typeof id> = {
  'tempOut.backTpl': '{when}自动恢复销售',
  'tempOut.hereTpl': '仅限{outlet}。',
  'tempOut.todayTpl': '今天 {time} ',
  'tempOut.tomorrowTpl': '明天 {time} ',
  'tempOut.laterTpl': '{day} {time} ',
  'tempOut.reasonLabel': '原因',
  'tempOut.optional': '可不填',
  'tempOut.mark': '标记售罄',
  'tempOut.reason.stock': '没货了',
  'tempOut.reason.machine': '设备故障',
  'tempOut.reason.spoiled': '变质',
  'tempOut.reason.other': '其他',
  'tempOut.reason.retail.stock': '没货了',
  'tempOut.reason.retail.damaged': '商品损坏',
  'tempOut.reason.retail.notArrived': '还没到货',
  'tempOut.reason.retail.other': '其他',
  'tempOut.markedToastTpl': '{name} 已标记售罄',
  'tempOut.restoredToastTpl': '{name} 已恢复销售',
  'tempOut.undo': '撤销',
  'tempOut.sellAgain': '恢复销售',
  'tempOut.outUntilTpl': '{name} 已售罄，{when}恢复销售',
  'tempOut.deniedToast': '只有经理或老板可以标记售罄，请找他们帮忙。',
};
