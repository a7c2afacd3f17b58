import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './openItem.id';

export const texts: SameKeys<typeof indonesian> = {
  'openItem.title': '菜单外商品',
  'openItem.titleRetail': '目录外商品',
  'openItem.tile': '菜单外商品',
  'openItem.tileRetail': '目录外商品',
  'openItem.name': '名称',
  'openItem.nameFirst': '请先填写名称',
  'openItem.namePlaceholder': '例如：生日蛋糕',
  'openItem.namePlaceholderRetail': '例如：礼品袋',
  'openItem.unit.pcs': '按件',
  'openItem.unit.g': '按重量',
  'openItem.unit.cm': '按长度',
  'openItem.price.pcs': '价格',
  'openItem.price.g': '每公斤价格',
  'openItem.price.cm': '每米价格',
  'openItem.amount.g': '重量',
  'openItem.amount.cm': '长度',
  'openItem.capTpl': '最多 {cap}',
  'openItem.taxInclusive': '价格已含税',
  'openItem.chargeOffForType': '不适用于此类订单',
  'openItem.sellAnyway': '仍然销售',
};
