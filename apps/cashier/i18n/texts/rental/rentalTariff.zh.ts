import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalTariff.id';

export const texts: SameKeys<typeof indonesian> = {
  'rental.cfg.days.all': '每天',
  'rental.cfg.day.1': '周一',
  'rental.cfg.day.2': '周二',
  'rental.cfg.day.3': '周三',
  'rental.cfg.day.4': '周四',
  'rental.cfg.day.5': '周五',
  'rental.cfg.day.6': '周六',
  'rental.cfg.day.7': '周日',
  'rental.tarif.allDay': '全天',
  'rental.tarif.holidays': '法定假日',
  'rental.tarif.closed': '不营业',
  'rental.price.member': '会员',
  'rental.pad.next': '下一项：{field}',
  'rental.outlet.hours.title': '营业时间',
  'rental.outlet.hours.sheetSub': '营业的每个小时都要有价格。',
  'rental.outlet.hours.same': '每天相同',
  'rental.outlet.hours.allDay': '24 小时',
  'rental.outlet.hours.open': '开门',
  'rental.outlet.hours.close': '打烊',
  'rental.cfg.holiday.apply': '应用',
};
