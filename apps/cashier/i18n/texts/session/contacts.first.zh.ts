import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './contacts.first.id';

export const texts: SameKeys<typeof id> = {
  'account.ids.later.phone': '此号码还不能用来登录。',
  'account.ids.later.email': '忘记密码的链接还不会发到此邮箱。',
  'account.ids.remind.phone': '请验证您的手机号',
  'account.ids.remind.email': '请验证您的邮箱',
  'account.ids.remind.bodyTpl': '这样忘记密码时，您仍能通过 {value} 登录。',
};
