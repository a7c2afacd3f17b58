import { useState } from 'react';

/** The first rows of a long list, and more on request. A new key, such as another filter, starts over. */
export function useListWindow<Item>(items: readonly Item[], limit: number, key: unknown) {
  const [opened, setOpened] = useState({ key, size: limit });
  const size = Object.is(opened.key, key) ? opened.size : limit;
  return {
    shown: items.length <= size ? items : items.slice(0, size),
    hiddenCount: Math.max(0, items.length - size),
    showMore: () => setOpened({ key, size: size + limit }),
  };
}
