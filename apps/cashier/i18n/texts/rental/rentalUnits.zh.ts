import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalUnits.id';

export const texts: SameKeys<typeof indonesian> = {
  'rental.unit.broken': '暂停使用',
  'rental.unit.broken.sub': '立即生效：收银员无法开台。',
  'rental.unit.broken.reason': '故障原因（可不填）',
  'rental.cfg.cat.add': '新增租用类型',
  'rental.cfg.cat.addSub': '先填入常用的规则和价格。',
  'rental.cfg.cat.name': '类型名称',
  'rental.cfg.cat.nameTaken': '已有同名类型。',
  'rental.cfg.cat.rename': '修改{name}',
  'rental.cfg.cat.end': '删除此类型',
  'rental.cfg.cat.inUse': '仍在出租，无法删除：{names}',
};
