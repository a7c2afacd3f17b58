import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

export const texts: SameKeys<typeof id> = {
  'error.code.shiftNotClosed': '此班次尚未结束。',
  'error.code.noShiftOpen': '请先开班。',
  'error.code.shiftNotOpen': '请先开班。',
  'error.code.noOpenShiftToSettle': '没有已开的班次可以记录这笔付款。',
  'error.code.saleNeedsOpenShift': '请先开班再销售。',
  'error.code.shiftAlreadyOpen': '本设备已有开着的班次。',
  'error.code.outletShiftAlreadyOpen': '本门店的班次已在其他设备上开启。',
  'error.code.shiftAlreadyClosed': '该班次已结束。',
  'error.code.shiftNotFound': '找不到该班次。',
  'error.code.movementNotHappened': '这笔已标记为未发生。',
  'error.code.drawerAlreadyOpen': '该钱箱已开启。',
  'error.code.varianceRequiresOverride': '现金差额较大，需要经理批准。',
  'error.code.openTabsRemain': '还有未结的账单，请先处理。',
  'error.code.openTabHasPayment': '有未结账单已付了一部分，请先结清。',
  'error.code.amountImplausible': '金额太大，请检查。',
  'error.code.backdatedIntoClosedPeriod': '日期属于已结账的期间。',
};
