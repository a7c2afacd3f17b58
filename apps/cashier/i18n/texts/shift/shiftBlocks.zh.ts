import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './shiftBlocks.id';

export const texts: SameKeys<typeof id> = {
  'closeShift.cashTerm.saldo_topup': '充值',
  'closeShift.cashTerm.rental_dp': '订金',
  'closeShift.cashTerm.debt_settlement': '已还欠款',
  'closeShift.parkedTpl': '此设备上还有 {n} 个挂单未付款。',
  'closeShift.showParked': '查看挂单',
  'closeShift.byWaitress.title': '按服务员',
  'closeShift.byWaitress.unnamed': '未命名',
  'closeShift.saldo.topupTpl': '充值 {method}',
  'closeShift.saldo.cash': '现金',
  'closeShift.saldo.bonus': '赠送',
  'closeShift.saldo.voided': '撤销充值',
  'closeShift.saldo.used': '消费',
  'closeShift.saldo.refunded': '退回余额',
  'closeShift.saldo.cashedOut': '提现',
  'openTabsBeforeClose.row.pay': '收款',
  'rental.z.title': '计时出租',
  'rental.z.other': '其他',
  'rental.z.ph': '娱乐税',
  'rental.z.kuotaSold': '售出预付时长（{n}）',
  'rental.z.kuotaUsed': '已用预付时长',
  'rental.z.minutes': '{n} 分钟',
  'rental.z.undone': '撤销开台',
  'rental.z.flagged': '待核对',
  'rental.z.running': '仍在使用',
};
