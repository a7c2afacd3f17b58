import type { ReactNode } from 'react';

const CHINESE = /[\u4e00-\u9fff]/;

/**
 * On screens a minus is as wide as a figure, and no line ends between "Rp" and its amount. Paper and files keep the signs
 * that every printer and spreadsheet knows. Chinese sentences and lists that were put together have Chinese commas, and no
 * blanks between them.
 */
export function forScreen(children: ReactNode): ReactNode {
  if (typeof children !== 'string') return children;
  let text = children.includes('-') ? children.replace(/(^|[\s(])-(?=Rp |\d)/g, '$1−') : children;
  if (text.includes('。 ')) text = text.replaceAll('。 ', '。');
  if (text.includes(', ') && CHINESE.test(text)) text = text.replaceAll(', ', '，');
  return text.includes('Rp ') ? text.replace(/Rp (?=\d|$)/g, 'Rp\u00A0') : text;
}
