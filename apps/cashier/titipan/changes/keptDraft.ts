import { useState } from 'react';
import { createStore, useStore } from '../../platform/createStore';
import type { Draft } from './draft';

/** What somebody was writing down when the till locked. `of` names the order, and what is written about it. */
const kept = createStore<{ of: string; draft: Draft } | null>(null, 'form');

/** Once it is sent, or closed on purpose. */
export const forgetDraft = () => kept.set(null);

/** A long list of work, typed while the customer stands there: it waits for whoever wrote it. */
export function useDraft(of: string, begin: () => Draft) {
  const read = () => (kept.get()?.of === of ? kept.get()!.draft : undefined);
  const [first] = useState(() => read() ?? begin());
  useStore(kept);
  const draft = read() ?? first;
  const change = (next: Draft | ((now: Draft) => Draft)) =>
    kept.set({ of, draft: typeof next === 'function' ? next(read() ?? first) : next });
  return [draft, change] as const;
}
