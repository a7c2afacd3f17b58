/*
 * Chinese texts for resetting a PIN, with its errors and ways out.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './pinReset.first.id';

/**
 * noSession wants a fresh sign-in before the PIN can change, and alreadyUsed wants a new message,
 * since a used one isn't accepted again.
 */
export const texts: SameKeys<typeof id> = {
  'pinReset.title': '设置新 PIN',
  'pinReset.save': '保存新 PIN',
  'pinReset.usePassword': '使用账号密码',
  'pinReset.err.noPhone': '此账号还没有 WhatsApp 号码，请使用账号密码。',
  'pinReset.err.phoneUnproven': '此账号的 WhatsApp 号码尚未验证，请使用账号密码。',
  'pinReset.err.waUnavailable': '现在无法通过 WhatsApp 发送验证码，请使用账号密码。',
  'pinReset.err.rateLimited': '获取验证码过于频繁，请稍等再试。',
  'pinReset.err.invalidCode': '验证码错误或已失效。',
  'pinReset.err.onlineOnly': 'PIN 尚未更改。请检查网络后再试。',
  'changePin.forgot.noSession': '请先重新登录账号，然后才能更改 PIN。',
  'otp.reverse.alreadyUsed': '此消息已被使用，请重新获取。',
};
