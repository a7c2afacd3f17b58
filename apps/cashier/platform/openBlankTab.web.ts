import type { BrowserTab } from './browserTab';

/** At once, in the tap itself: later the browser takes it for an advertisement. Null when it refuses. */
export const openBlankTab = (): BrowserTab | null => {
  const tab = globalThis.open('', '_blank');
  if (tab) tab.opener = null;
  return tab;
};
