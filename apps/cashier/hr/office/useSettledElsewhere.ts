import type { ReviewItem } from '@meradin/wire/hr/hours';
import { useCallback, useLayoutEffect, useRef } from 'react';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { reviewKey } from './ReviewCards';
import { reviewTitle } from './reviewTexts';

/**
 * Tells whoever had a question open that somebody else has answered it, since it goes away under their finger.
 * `onGone` keeps the next one from taking its place, where the same press would answer it unread.
 */
export function useSettledElsewhere(
  open: ReviewItem | undefined,
  items: readonly ReviewItem[],
  onGone: () => void,
) {
  const t = useT();
  const toast = useToast();
  const last = useRef<ReviewItem>(undefined);
  /** What was answered here, and may leave the list before the answer has arrived. */
  const sent = useRef(new Set<string>());
  const tell = useCallback(
    (item: ReviewItem) => {
      onGone();
      toast.show(t('hr.settledBefore', { what: reviewTitle(item, t) }), {
        tone: 'warn',
        wrap: true,
        ms: 7000,
      });
    },
    [t, toast, onGone],
  );
  // Before the next one is painted.
  useLayoutEffect(() => {
    const before = last.current;
    last.current = open;
    const isGone = before && !items.some((one) => reviewKey(one) === reviewKey(before));
    if (isGone && !sent.current.has(reviewKey(before))) tell(before);
  }, [open, items, tell]);
  return { tell, onSend: (item: ReviewItem) => sent.current.add(reviewKey(item)) };
}
