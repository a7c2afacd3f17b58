import type { RefObject } from 'react';

/** Android finds its way from control to control by itself. */
export const useArrowKeys = (_list: RefObject<{ getScrollableNode: () => unknown } | null>) => {};
