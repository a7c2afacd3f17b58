/*
 * Chinese wording for automatic translation, covering the idle, busy and failed states.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './autoTranslate.id';

/**
 * The source hint still asks for the Indonesian name, whatever language the screen is in.
 */
export const texts: SameKeys<typeof id> = {
  'autoTranslate.label': '自动翻译',
  'autoTranslate.translating': '翻译中…',
  'autoTranslate.title': '填写还空着的名称',
  'autoTranslate.emptySourceHint': '请先填写印尼语名称',
  'autoTranslate.alreadyFilledHint': '名称都已填好',
  'autoTranslate.failed': '翻译没有成功，请重试。',
  'autoTranslate.quotaExceeded': '本月的翻译次数已用完，请自行填写。',
  'autoTranslate.textTooLong': '文字太长，无法翻译。',
  'autoTranslate.rateLimited': '操作太快了，请稍等再试。',
};
