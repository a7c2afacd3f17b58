/*
 * Chinese wording for finding a customer, registering a new one and naming tiers. Only the
 * right-hand sides are translated; the tier keys are identifiers and stay as they are in each
 * language.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './picker.id';

/**
 * The {name} slots sit directly against the Chinese text, without spaces. The sample number in
 * phoneInvalid keeps the Indonesian format used in the English table.
 */
export const texts: SameKeys<typeof indonesian> = {
  'customerSearch.title': '选择顾客',
  'customerSearch.unnamed': '无姓名',
  'customerSearch.pickA11yTpl': '选择{name}',
  'customerSearch.sameNumberTpl': '选择会员{name}（号码相同）',
  'customerSearch.pointsSuffix': '积分',
  'customerSearch.owes': '欠款',
  'customerSearch.newTpl': '将“{name}”登记为新会员',
  'customerSearch.new': '新会员',
  'quickmember.name': '姓名',
  'quickmember.phoneIfAny': '手机号（如有）',
  'quickmember.phoneNeeded': '手机号（必填）',
  'quickmember.phone': '手机号',
  'quickmember.save': '保存并选择',
  'quickmember.nameRequired': '请先填写姓名',
  'quickmember.phoneRequired': '请先填写手机号',
  'quickmember.taken': '该号码已有会员：',
  'quickmember.errorGeneric': '会员尚未保存，请重试',
  'member.form.phoneInvalid': '手机号不完整。例如：0812 3456 7890',
  'tier.reguler': '普通',
  'tier.bronze': '铜卡',
  'tier.silver': '银卡',
  'tier.gold': '金卡',
  'tier.karyawan': '员工',
  'tier.korporat': '企业',
};
