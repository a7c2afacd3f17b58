/*
 * Gives the Chinese wording for changing a drop-off order and its contact details, typed from the
 * Indonesian constant.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './edit.id';

/**
 * asksAnew warns that an unanswered estimate lapses with the new price, so {amount} there is the
 * old estimate, while in savedOver the same placeholder is the overpaid sum.
 */
export const texts: SameKeys<typeof id> = {
  'titipanEdit.title': '修改收件',
  'titipanEdit.search': '查找服务',
  'titipanEdit.add': '添加',
  'titipanEdit.empty': '请至少保留一项服务',
  'titipanEdit.removeTpl': '删除{name}',
  'titipanEdit.backTpl': '恢复{name}',
  'titipanEdit.why': '原因',
  'titipanEdit.reason.weight': '重新称重',
  'titipanEdit.reason.more': '追加物品',
  'titipanEdit.reason.mistake': '记录有误',
  'titipanEdit.reason.wish': '顾客要求',
  'titipanEdit.saved': '{nota} 已修改，尚欠 {amount}。',
  'titipanEdit.savedPaid': '{nota} 已修改，已付清。',
  'titipanEdit.savedOver':
    '{nota} 已修改。多付 {amount}，取件时退还。金额记错了？请打开订单菜单，选“更正付款”。',
  'titipanEdit.ownPlaceholder': '例如：焊接线路',
  'titipanEdit.asksAnew': '{amount} 的报价尚未得到答复，改价后将失效。保存后请重新询问顾客。',
  'titipanEdit.tooEarly': '新增的项目要到{when}才能完成。',
  'titipanEdit.paidAheadTpl': '{name} 已预付。要使用套餐次数，请在这里删除，再到“收银”重新寄存。',
  'titipanWho.title': '姓名和手机号',
  'titipanWho.done': '{nota} 已更新。',
};
