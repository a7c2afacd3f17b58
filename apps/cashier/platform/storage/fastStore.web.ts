import { createBrowserStore } from './browserStore';

// Asked for, the browser does not clear the queue away when its disk runs low.
void navigator.storage?.persist?.().catch(() => {});

export const fastStore = createBrowserStore({
  // Only touching these fails where people have forbidden sites to store anything.
  get indexedDB() {
    return indexedDB;
  },
  get localStorage() {
    return localStorage;
  },
  locks: navigator.locks,
  channel: new BroadcastChannel('meradin-fast'),
  page: window,
  reload: () => location.reload(),
});
