/*
 * Puts the outlet refusals into Chinese under the same error.code prefix. The Indonesian import
 * serves the type check and is gone at runtime.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

/**
 * The figures 80, 15 or 16, 4000 and 75% are typed into the sentences and have to be changed by
 * hand together with the English ones. {item} stays in Latin letters, since it is a slot name and
 * not a word to translate.
 */
export const texts: SameKeys<typeof id> = {
  'error.code.moduleOff': '本门店未启用该功能。',
  'error.code.hiburanSettingsChanged': '娱乐税设置刚被修改，请先刷新。',
  'error.code.outletNameRequired': '请先填写门店名称。',
  'error.code.outletNameTooLong': '门店名称太长。',
  'error.code.outletInvalid': '有内容不正确。请检查后再保存。',
  'error.code.tenantNameTooLong': '商家名称太长，最多 80 个字。',
  'error.code.businessNameIsEmail': '这是邮箱地址。请填写顾客熟悉的商家名称。',
  'error.code.legalNameRequired': '请先填写商家的法定名称。',
  'error.code.legalNameTooLong': '法定名称太长。',
  'error.code.legalNameOwnerOnly': '只有老板可以更改法定名称和税号。',
  'error.code.npwpInvalid': '税号（NPWP）为 15 或 16 位数字，请检查。',
  'error.code.courtSportUnknown': '暂不支持这项运动。',
  'error.code.imageTooWide': '图片太大，每边最多 4000 像素。',
  'error.code.starterItemMissing': '请一并添加 {item}，套餐里包含它。',
  'error.code.onboardingStepInvalid': '未知的步骤。',
  'error.code.hiburanRateInvalid': '税率最高为 75%。',
  'error.code.verticalChangeBlocked': '现在无法更改，原因见上方。',
  'error.code.verticalChangeStale': '刚刚有人更改过。',
  'error.code.serviceUpgradeBlocked': '暂时不能更改，原因见上方。',
  'error.code.serviceUpgradeStale': '打开后内容有变化，请再检查一次。',
  'error.code.samplesOnly': '这只是示例：没有发送任何内容。',
};
