import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalWeek.id';

export const texts: SameKeys<typeof indonesian> = {
  'rental.grid.list': '列表',
  'rental.grid.week': '周视图',
  'rental.grid.title': '一周价格',
  'rental.grid.sub': '选择价格，然后在日期上滑动。',
  'rental.grid.paintHint': '在适用此价格的时段上滑动。',
  'rental.grid.holiday': '假日',
  'rental.grid.gapCell': '无价格',
  'rental.grid.followsWeekday': '按当日',
  'rental.odd.holidayTpl': '节假日每小时 {holiday}，比周末（{weekend}）便宜。',
  'rental.odd.memberTpl': '{tariff}：会员价高于普通价。',
  'rental.odd.packageTpl': '{name} 售价 {price}，比按小时计（{normal}）还贵。',
  'rental.gap.title': '没有价格的营业时间',
  'rental.gap.sub': '沿用前面的价格，或标记为休息。',
  'rental.gap.fillWith': '使用{tarif}',
  'rental.tarif.outsideHours': '营业时间以外也有价格：{times}。',
  'rental.paint.undo': '撤销',
};
