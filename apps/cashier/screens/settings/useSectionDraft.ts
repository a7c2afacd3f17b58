import { useEffect, useEffectEvent, useState } from 'react';
import { translateApiError } from '../../api/http/translateApiError';
import { useT } from '../../i18n/I18nProvider';
import { setSaveBar } from '../../kit/settings/saveBar';
import { trackSave } from '../../kit/settings/saveStatus';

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
  const [edits, setEdits] = useState<Partial<T>>({});
  const t = useT();
  const [saving, setSaving] = useState(false);
  const [problem, setProblem] = useState<string | null>(null);
  const changes = changesIn(saved, edits);
  const dirty = Object.keys(changes).length > 0;
  const incomplete = required.some((field) => bare(changes[field]) === '');

  const onSave = useEffectEvent(async () => {
    if (!dirty) return true;
    if (saving || incomplete) return false;
    setSaving(true);
    setProblem(null);
    try {
      await trackSave(save(trimmed(changes)));
      // What was typed meanwhile stays to be saved.
      setEdits((now) => changesIn({ ...saved, ...changes }, now));
      return true;
    } catch (failure) {
      setProblem(translateApiError(failure, t));
      return false;
    } finally {
      setSaving(false);
    }
  });
  useEffect(() => {
    const onCancel = () => {
      setEdits({});
      setProblem(null);
    };
    setSaveBar({ dirty, saving, incomplete, scope, problem, onSave: () => onSave(), onCancel });
  }, [dirty, saving, incomplete, scope, problem]);
  useEffect(() => () => setSaveBar(null), []);

  const edit = (part: Partial<T>) => {
    setProblem(null);
    setEdits((now) => ({ ...now, ...part }));
  };
  return [{ ...saved, ...edits }, edit];
}
