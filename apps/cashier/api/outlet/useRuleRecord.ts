import { useEffect, useRef, useState } from 'react';
import { createTurns } from '../../platform/createTurns';
import { apiErrorCode } from '../http/errors';

interface Versioned {
  version: number;
}

/** The rules of an outlet that several people may edit at once: a change is made anew on top of theirs. */
export function useRuleRecord<T extends Versioned>(
  outletId: string | undefined,
  fetch: (outletId: string) => Promise<T>,
  patch: (outletId: string, change: Partial<T> & { expected_version: number }) => Promise<T>,
) {
  const [rules, setRules] = useState<T | 'failed' | null>(null);
  const [asked, askAgain] = useState(0);
  const [inTurn] = useState(createTurns);
  const version = useRef(0);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a press on "again" asks again
  useEffect(() => {
    if (!outletId) return;
    let isGone = false;
    setRules(null);
    fetch(outletId).then(
      (found) => {
        version.current = found.version;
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
    const before = rules;
    const show = (next: Partial<T>) =>
      setRules((now) => (now && now !== 'failed' ? { ...now, ...next } : now));
    show(part);
    return inTurn(async () => {
      const send = () => patch(outletId, { ...part, expected_version: version.current });
      try {
        const saved = await send().catch(async (error) => {
          if (!apiErrorCode(error)?.endsWith('_settings_changed')) throw error;
          version.current = (await fetch(outletId)).version;
          return send();
        });
        version.current = saved.version;
      } catch (error) {
        show(
          Object.fromEntries(
            Object.keys(part).map((field) => [field, before[field as keyof T]]),
          ) as Partial<T>,
        );
        throw error;
      }
    });
  };
  return { rules, change, retry: () => askAgain((n) => n + 1) };
}
