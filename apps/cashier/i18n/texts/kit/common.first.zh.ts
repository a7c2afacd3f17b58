/*
 * Chinese wording for the language switch, shared buttons and the loading label.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './common.first.id';

/**
 * Full-width colon in lang.compact.label, so no space precedes {name}.
 */
export const texts: SameKeys<typeof id> = {
  'lang.id': '印尼语',
  'lang.en': '英语',
  'lang.zh': '中文',
  'lang.compact.label': '语言：{name}',
  'lang.compact.hint': '点击切换为{name}',
  'common.save': '保存',
  'common.cancel': '取消',
  'common.close': '关闭',
  'common.retry': '重试',
  'common.back': '返回',
  'common.done': '完成',

  'load.loadingA11y': '加载中',
};
