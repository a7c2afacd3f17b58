import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './reasons.id';

export const texts: SameKeys<typeof indonesian> = {
  'reasons.title': '原因',
  'reasons.desc': '收银员选择原因时优先显示',
  'reasons.line_cancel': '取消商品',
  'reasons.pay_out': '现金支出',
  'reasons.pay_in': '现金存入',
  'reasons.drop': '上交',
  'reasons.add': '添加',
  'reasons.new': '新原因',
  'reasons.removeTpl': '删除{name}',
  'reasons.expense': '记为支出',
  'reasons.example.line_cancel': '例如：桌号错误',
  'reasons.example.pay_out': '例如：购买桶装水',
  'reasons.example.pay_in': '例如：补充零钱',
  'reasons.example.drop': '例如：存入银行',
};
