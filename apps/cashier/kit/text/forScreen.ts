import type { ReactNode } from 'react';

/**
 * On screens a minus is as wide as a figure, and no line ends between "Rp" and its amount. Paper and files keep the signs
 * that every printer and spreadsheet knows.
 */
export function forScreen(children: ReactNode): ReactNode {
  if (typeof children !== 'string') return children;
  const text = children.includes('-') ? children.replace(/(^|[\s(])-(?=Rp |\d)/g, '$1−') : children;
  return text.includes('Rp ') ? text.replace(/Rp (?=\d|$)/g, 'Rp\u00A0') : text;
}
