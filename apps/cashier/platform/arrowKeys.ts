import type { RefObject } from 'react';

/** A list that scrolls. */
export type Scrolls = { getScrollableNode: () => unknown };

/** Android finds its way from control to control by itself. */
export const useArrowKeys = (_list: RefObject<Scrolls | null>) => {};
