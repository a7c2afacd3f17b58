import { useEffect, useRef, useState } from 'react';
import { createTurns } from '../../platform/createTurns';
import { apiErrorCode } from '../http/errors';
import { mayBeDone } from '../write/refusal';

interface Versioned {
  version: number;
}

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);

/** The rules of an outlet that several people may edit at once: a change is made anew on top of theirs. */
export function useRuleRecord<T extends Versioned>(
  outletId: string | undefined,
  fetch: (outletId: string) => Promise<T>,
  patch: (outletId: string, change: Partial<T> & { expected_version: number }) => Promise<T>,
) {
  const [rules, setRules] = useState<T | 'failed' | null>(null);
  const [asked, askAgain] = useState(0);
  const [inTurn] = useState(createTurns);
  /** As the server said last. */
  const known = useRef<T>(undefined);
  /** The last change of each field: whatever becomes of an earlier one, it shows no more. */
  const newest = useRef<Partial<Record<keyof T, object>>>({});
  // biome-ignore lint/correctness/useExhaustiveDependencies: a press on "again" asks again
  useEffect(() => {
    if (!outletId) return;
    let isGone = false;
    setRules(null);
    fetch(outletId).then(
      (found) => {
        known.current = found;
        if (!isGone) setRules(found);
      },
      () => !isGone && setRules('failed'),
    );
    return () => {
      isGone = true;
    };
  }, [outletId, asked]);

  const change = (part: Partial<T>): Promise<void> => {
    if (!outletId || rules === null || rules === 'failed') return Promise.resolve();
    const fields = Object.keys(part) as (keyof T)[];
    const show = (next: Partial<T>) =>
      setRules((now) => (now && now !== 'failed' ? { ...now, ...next } : now));
    show(part);
    for (const field of fields) newest.current[field] = part;
    return inTurn(async () => {
      const send = () => patch(outletId, { ...part, expected_version: known.current?.version ?? 0 });
      try {
        known.current = await send().catch(async (error) => {
          if (!apiErrorCode(error)?.endsWith('_settings_changed')) throw error;
          known.current = await fetch(outletId);
          return send();
        });
      } catch (error) {
        // Only the answer may have got lost.
        const found = mayBeDone(error) && (await fetch(outletId).catch(() => undefined));
        if (found) known.current = found;
        const { current } = known;
        const left = fields.filter((field) => newest.current[field] === part);
        if (current) show(Object.fromEntries(left.map((field) => [field, current[field]])) as Partial<T>);
        const isSaved = found && fields.every((field) => isSame(found[field], part[field]));
        if (!isSaved) throw error;
      }
    });
  };
  return { rules, change, retry: () => askAgain((n) => n + 1) };
}
