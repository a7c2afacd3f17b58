/*
 * Chinese reminders to verify a phone number or email.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './contacts.first.id';

/**
 * {value} is the contact that still lets a user in after forgetting the password.
 */
export const texts: SameKeys<typeof id> = {
  'account.ids.later.phone': '请先验证，验证码和通知才能发到此号码。',
  'account.ids.later.email': '请先验证，验证码和通知才能发到此邮箱。',
  'account.ids.noWhatsApp': '此服务器不发送 WhatsApp 消息，暂时无法验证手机号。',
  'account.ids.remind.phone': '请验证您的手机号',
  'account.ids.remind.email': '请验证您的邮箱',
  'account.ids.remind.bodyTpl': '这样忘记密码时，您仍能通过 {value} 登录。',
};
