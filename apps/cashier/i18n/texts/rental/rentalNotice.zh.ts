/*
 * Chinese wording for the notices on stale data, the browser alarm, setup and paused units.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalNotice.id';

/**
 * A new setup step means editing unfinishedTpl by hand, as its 3 is plain text and not a
 * placeholder.
 */
export const texts: SameKeys<typeof indonesian> = {
  'rental.notice.stripTpl': '此面板自 {time} 起未更新。',
  'rental.notice.web': '在浏览器中，仅当此页面打开时提醒铃声才会响。',
  'rental.notice.ok': '知道了',
  'rental.notice.readyTpl': '{n} 个{kind}已可出租。',
  'rental.notice.later.pajak': '娱乐税尚未设置。',
  'rental.notice.later.alarm': '此设备尚未测试提醒铃声。',
  'rental.notice.see': '设置',
  'rental.notice.unfinishedTpl': '计时出租尚未设置完成，第 {n} 步，共 3 步。',
  'rental.notice.goOn': '继续',
  'rental.notice.none': '尚未设置计时出租项目。',
  'rental.notice.setUp': '设置计时出租',
  'rental.notice.setUpHint': '先选择出租项目和价格，餐饮可以稍后添加。',
  'rental.notice.pausedTpl': '{n} 个台位自 {time} 起暂停',
};
