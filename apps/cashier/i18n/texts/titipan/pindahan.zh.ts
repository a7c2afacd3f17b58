import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './pindahan.id';

export const texts: SameKeys<typeof id> = {
  'pindahan.pill': '旧单 {legacy}',
  'pindahan.title': '转入旧单',
  'pindahan.hint': '使用本收银机之前手写的单子',
  'pindahan.number': '旧单号',
  'pindahan.name': '顾客姓名',
  'pindahan.phone': '手机号',
  'pindahan.contents': '留了什么？',
  'pindahan.rest': '尚欠金额',
  'pindahan.save': '保存并继续',
  'pindahan.same': '已存在：{nota} {name}',
};
