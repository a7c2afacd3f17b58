/*
 * Chinese texts for selling an item at chosen hours or on chosen dates, including the states of a
 * period: running, not started, over, or waiting for a connection.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './avail.id';

/**
 * {range} and {name} follow the verb without a space, as Chinese needs none. The limits 07:00 and
 * 23:00 are fixed in the hint here too.
 */
export const texts: SameKeys<typeof id> = {
  'avail.tab': '时间与地点',
  'avail.schedule.title': '仅在特定时段销售',
  'avail.schedule.always': '目前全天销售',
  'avail.schedule.hint': '点按某天或某个时段可整行整列切换。07:00 之前和 23:00 之后不销售。',
  'avail.schedule.save': '保存时段',
  'avail.schedule.none': '请至少选择一个时段',
  'avail.schedule.saved': '时段已保存',
  'avail.schedule.queued.toast': '已保存在本机，恢复连接后发送。',
  'avail.failed': '尚未保存，请重试',
  'avail.periods.title': '仅在特定日期销售',
  'avail.periods.subtitle': '这些日期之外不销售。',
  'avail.periods.empty': '适用于季节性餐点，例如节日套餐。',
  'avail.periods.addCta': '添加日期',
  'avail.periods.label': '名称（可不填）',
  'avail.periods.labelPlaceholder': '春节',
  'avail.periods.saveTpl': '销售{range}',
  'avail.periods.saved': '日期已保存',
  'avail.periods.activeNow': '销售中',
  'avail.periods.upcoming': '尚未开始',
  'avail.periods.past': '已结束',
  'avail.periods.waiting': '等待连接',
  'avail.periods.deleteTpl': '删除{name}',
  'avail.periods.deleted.toast': '日期已删除',
};
