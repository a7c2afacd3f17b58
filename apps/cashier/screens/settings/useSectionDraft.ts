import { useEffect, useEffectEvent, useState } from 'react';
import { useAttempt } from '../../kit/load/useAttempt';
import { setSaveBar } from '../../kit/settings/saveBar';
import { trackSave } from '../../kit/settings/saveStatus';
import { keepEdits, keptEdits } from './keptEdits';

/** Blanks around a text are nothing that anybody sees. */
const bare = (value: unknown) => (typeof value === 'string' ? value.trim() : value);
const trimmed = <T extends object>(record: T): T =>
  Object.fromEntries(Object.entries(record).map(([field, value]) => [field, bare(value)])) as T;
const isSame = (one: unknown, other: unknown) => JSON.stringify(bare(one)) === JSON.stringify(bare(other));

/** The fields that were edited to something else than what is saved. */
function changesIn<T extends object>(saved: T, edits: Partial<T>): Partial<T> {
  const changed = Object.entries(edits).filter(([field, value]) => !isSame(value, saved[field as keyof T]));
  return Object.fromEntries(changed) as Partial<T>;
}

/**
 * What is edited on a settings page until it is saved: the page gets the save bar, and can't be left by accident.
 * Fields that nobody edited follow what is saved, also by another device. `save` gets only what changed.
 */
export function useSectionDraft<T extends object>(
  scope: string,
  saved: T,
  save: (changes: Partial<T>) => Promise<unknown>,
  /** Fields that must not be left empty. */
  required: readonly (keyof T)[] = [],
): [T, (part: Partial<T>) => void] {
  const [edits, setEdits] = useState<Partial<T>>(() => keptEdits(saved));
  const { busy, problem, setError, attempt } = useAttempt();
  const changes = changesIn(saved, edits);
  const dirty = Object.keys(changes).length > 0;
  const incomplete = required.some((field) => bare(changes[field]) === '');

  const onSave = useEffectEvent(async () => {
    if (!dirty) return true;
    if (incomplete) return false;
    return attempt(async () => {
      await trackSave(save(trimmed(changes)));
      // What was typed meanwhile stays to be saved.
      setEdits((now) => changesIn({ ...saved, ...changes }, now));
    });
  });
  useEffect(() => {
    const onCancel = () => {
      setEdits({});
      setError(null);
    };
    setSaveBar({ dirty, saving: busy, incomplete, scope, problem, onSave: () => onSave(), onCancel });
  }, [dirty, busy, incomplete, scope, problem, setError]);
  useEffect(() => () => setSaveBar(null), []);
  const keep = useEffectEvent(() => keepEdits(saved, changes));
  const typed = JSON.stringify(changes);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each change is kept.
  useEffect(() => keep(), [typed]);

  const edit = (part: Partial<T>) => {
    setError(null);
    setEdits((now) => ({ ...now, ...part }));
  };
  return [{ ...saved, ...edits }, edit];
}
