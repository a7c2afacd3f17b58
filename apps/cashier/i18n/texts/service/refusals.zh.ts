import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

export const texts: SameKeys<typeof id> = {
  'error.code.staffNotWorking': '该员工在该时段不上班。',
  'error.code.queueNumberStartInvalid': '起始排队号须在 1 到 9000 之间。',
  'error.code.staffIsOwner': '店主始终保留在名单中，可以关闭“服务顾客”。',
  'error.code.staffAccountTaken': '{name}已使用该账号。',
  'error.code.staffUnknown': '该门店没有这位员工。',
  'error.code.itemUnknown': '该服务或商品已不存在。',
  'error.code.outletNotService': '提成仅适用于服务类商家。',
  'error.code.payoutBalanceChanged': '该员工的应付金额刚刚变动，请再核对。',
  'error.code.commissionSettingsChanged': '提成规则刚被他人修改，请再核对。',
  'error.code.commissionKindInvalid': '未知的提成类型。',
  'error.code.commissionValueInvalid': '提成须为 0–100%，或不超过 1000 万印尼盾。',
  'error.code.commissionEffectiveFromInvalid': '规则最多可追溯一年。',
  'error.code.commissionBackdateUnconfirmed': '此更改会影响过去的提成，请先确认。',
  'error.code.commissionScopeInvalid': '请先选择员工或服务。',
  'error.code.commissionScopeDuplicate': '同一规则重复提交。',
};
