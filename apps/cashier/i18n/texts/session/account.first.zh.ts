/*
 * Chinese prompts for the PIN change, from the step counter to the closing notice.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './account.first.id';

/**
 * confirmMismatch asks for the new PIN again, not just its repetition, and sameAsCurrent turns
 * down the PIN already in force.
 */
export const texts: SameKeys<typeof id> = {
  'pinEntry.step': '第 {n} 步，共 {total} 步',
  'pinEntry.current': '当前 PIN',
  'pinEntry.currentHint': '您打开收银台用的 4 位数字',
  'pinEntry.new': '新 PIN',
  'pinEntry.newHint': '4 位数字，别用 1234 或生日',
  'pinEntry.confirm': '再输入一次新 PIN',
  'pinEntry.confirmHint': '再输入同样的 4 位数字',
  'pinEntry.confirmMismatch': '两次不一致，请重新输入新 PIN。',
  'pinEntry.sameAsCurrent': '这是当前的 PIN，请换一个。',
  'changePin.password': '账号密码',
  'changePin.passwordHint': '用于确认是您本人',
  'changePin.passwordLabel': '密码',
  'changePin.done': '新 PIN 已生效',
  'changePin.doneQueued': '新 PIN 已记录',
  'changePin.offlineNote': '联网后生效，在此之前请用旧 PIN。',
};
