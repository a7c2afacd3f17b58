import type { BrowserTab } from './browserTab';

/** Only browsers have tabs. */
export const openBlankTab: (() => BrowserTab | null) | undefined = undefined;
