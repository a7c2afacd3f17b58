import { useCallback, useLayoutEffect, useRef } from 'react';
import { useT } from '../i18n/I18nProvider';
import { ECHO_MS } from './modal/useIsSeen';
import { useOptionalToast } from './toast/useToast';

type MovedAt = ReadonlyMap<string, number>;

/** When each row has last slipped to where another one stood. */
export function whenMoved(
  before: { keys: readonly string[]; movedAt: MovedAt },
  keys: readonly string[],
  now: number,
): MovedAt {
  return new Map(
    keys.flatMap((key, place): [string, number][] => {
      const other = before.keys[place];
      const at = other !== undefined && other !== key ? now : before.movedAt.get(key);
      return at !== undefined && now - at < ECHO_MS ? [[key, at]] : [];
    }),
  );
}

/**
 * For a list that others change while somebody works with it: whether a press on a row was meant for it, or for what
 * stood there when the finger set out, and says so then. What people have asked for themselves (`asked`) may move
 * everything.
 */
export function useStillThere(keys: readonly string[], asked = ''): (key: string) => boolean {
  const t = useT();
  const toast = useOptionalToast();
  const last = useRef({ keys, asked, movedAt: new Map() as MovedAt });
  useLayoutEffect(() => {
    const { current: before } = last;
    const movedAt = before.asked === asked ? whenMoved(before, keys, performance.now()) : new Map();
    last.current = { keys, asked, movedAt };
  }, [keys, asked]);
  return useCallback(
    (key) => {
      const movedAt = last.current.movedAt.get(key) ?? Number.NEGATIVE_INFINITY;
      const isThere = performance.now() - movedAt >= ECHO_MS;
      if (!isThere) toast?.show(t('common.list.moved'), { tone: 'info' });
      return isThere;
    },
    [t, toast],
  );
}
