import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './ownerCode.id';

export const texts: SameKeys<typeof indonesian> = {
  'ownerCode.tab.pin': '经理 PIN',
  'ownerCode.tab.code': '老板验证码',
  'ownerCode.lead': '老板会收到带 6 位验证码的消息，并告诉您。',
  'ownerCode.nobody': '还无法给老板发消息，请使用经理 PIN。',
  'ownerCode.offline': '老板验证码需要网络。经理 PIN 仍可使用。',
  'ownerCode.send': '发送验证码',
  'ownerCode.resend': '重新发送',
  'ownerCode.sentWaTpl': '验证码已发到{name}的 WhatsApp，请在此输入。',
  'ownerCode.sentEmailTpl': '验证码已发到{name}的邮箱，请在此输入。',
  'ownerCode.wrongTpl': '验证码不对，还可以试 {n} 次',
  'ownerCode.triesOutTpl': '错误次数太多，请向{name}要新的验证码',
  'ownerCode.failed': '没有成功。请重试，或使用经理 PIN',
  'ownerCode.setting': '老板验证码',
  'ownerCode.settingDesc': '店里没有经理时，收银员可以发消息请老板同意',
  'error.code.discountCodeOff': '老板验证码已关闭，请使用经理 PIN。',
  'error.code.discountCodeResendLimit': '验证码已发送 3 次，请看最新的消息。',
};
