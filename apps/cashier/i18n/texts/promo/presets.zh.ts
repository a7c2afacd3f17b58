import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './presets.id';

export const texts: SameKeys<typeof id> = {
  'promoManage.notHere': '其他内容联网后显示',
  'promoManage.presets': '快捷折扣',
  'presetEditor.earlierTpl': '将{name}前移',
  'presetEditor.new': '新折扣',
  'presetEditor.edit': '修改折扣',
  'presetEditor.name': '名称',
  'presetEditor.nameHint': '显示在收银台和报表中',
  'presetEditor.namePlaceholder': '例如：邻居',
  'presetEditor.value': '优惠',
  'presetEditor.percent': '百分之几？',
  'presetEditor.amount': '多少印尼盾？',
  'presetEditor.most': '最多',
  'presetEditor.mostHint': '不设上限就留空',
  'presetEditor.remove': '删除',
  'presetEditor.savedTpl': '“{name}”可以在收银台使用了',
  'presetEditor.removedTpl': '“{name}”已删除',
  'presetEditor.failed': '还没有保存，请重试',
  'phone.more.promo.label': '优惠',
  'phone.more.promo.sub': '快捷折扣和优惠活动',
};
