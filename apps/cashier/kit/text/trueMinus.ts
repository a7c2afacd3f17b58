import type { ReactNode } from 'react';

/** On screens a minus is as wide as a figure. Paper and files keep the sign that every printer and spreadsheet knows. */
export const trueMinus = (children: ReactNode): ReactNode =>
  typeof children === 'string' && children.includes('-')
    ? children.replace(/(^|[\s(])-(?=Rp |\d)/g, '$1−')
    : children;
