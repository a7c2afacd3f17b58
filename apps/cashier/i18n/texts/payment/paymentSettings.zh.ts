/*
 * Chinese texts for the payment settings panel: the QRIS hints, the order buttons, the names in
 * other languages, the outlet's own methods and the cashless switch. The type-only imports are
 * erased on compiling, so the Indonesian table is not loaded through them.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './paymentSettings.id';

/**
 * In the language label {lang} comes first and the noun follows without a space, so a value of 英语
 * gives 英语名称.
 */
export const texts: SameKeys<typeof id> = {
  'settings.payments.panel': '付款方式',
  'settings.payments.title': '收银台的付款方式',
  'settings.payments.savesItself': '每项更改都会立即保存',
  'payMethods.hint.qris_dynamic': '用于稍后付款的账单、订金和充值；直接销售请用贴纸',
  'payMethods.hint.qris': '柜台上的贴纸；由收银员确认到账',
  'payMethods.hint.qris_static': '另一张贴纸，在报表中分开统计',
  'payMethods.noCodes': '动态 QRIS（每张账单一个新码）需要 Midtrans 账户。请联系安装服务器的人接入。',
  'payMethods.row.editA11y': '设置{name}',
  'payMethods.order.up': '上移',
  'payMethods.order.down': '下移',
  'settings.payments.nameLabel': '收银台显示的名称',
  'settings.payments.nameInTpl': '{lang}名称',
  'settings.payments.otherLangs': '其他语言',
  'settings.payments.custom.title': '自定义付款方式',
  'settings.payments.custom.desc': '例如某家银行的 QRIS 贴纸',
  'settings.payments.custom.name': '付款方式名称',
  'settings.payments.custom.nameHint': '例如：QRIS Bank Nusa',
  'settings.payments.custom.add': '添加',
  'settings.payments.custom.delete': '删除',
  'settings.payments.custom.deleteTpl': '删除{name}',
  'settings.payments.cashless': '不收现金',
  'settings.payments.cashlessDesc': '没有钱箱：开班和关班无需清点',
};
