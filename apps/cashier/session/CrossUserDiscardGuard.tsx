/*
 * Lets code outside the component tree ask a yes-or-no question and wait for the answer. While
 * mounted, the guard has a confirmer registered; a call to it stores the counts and a way to
 * settle its promise in state, which opens the sheet, and either button settles it and closes the
 * sheet.
 */
import { useEffect, useState } from 'react';
import { useT } from '../i18n/I18nProvider';
import { crossUserDiscardCopy, registerCrossUserDiscardConfirmer } from './crossUserDiscard';
import { SignOutConfirmSheet } from './SignOutConfirmSheet';

interface Question {
  pending: number;
  bookings: number;
  /**
   * Settles the promise the asker waits on: true lets the work be discarded, false keeps it.
   */
  answer: (mayDiscard: boolean) => void;
}

/** Stands at the root, above sign-in and sign-up, and asks before another account's unsent work goes. */
export function CrossUserDiscardGuard() {
  const [question, setQuestion] = useState<Question | null>(null);
  useEffect(() => {
    registerCrossUserDiscardConfirmer(
      (pending, bookings) =>
        new Promise((resolve) => {
          // A promise settles once, so a second tap on the closing sheet can't turn the answer
          // round.
          const answer = (mayDiscard: boolean) => {
            setQuestion(null);
            resolve(mayDiscard);
          };
          setQuestion({ pending, bookings, answer });
        }),
    );
    // Otherwise a later question would go to an unmounted guard and its promise would never
    // settle.
    return () => registerCrossUserDiscardConfirmer(null);
  }, []);

  // With no question the sheet is closed, the counts are 0 and both handlers do nothing.
  return (
    <CrossUserDiscardSheet
      open={question !== null}
      pending={question?.pending ?? 0}
      bookings={question?.bookings ?? 0}
      onDiscard={() => question?.answer(true)}
      onCancel={() => question?.answer(false)}
    />
  );
}

export function CrossUserDiscardSheet(props: {
  open: boolean;
  pending: number;
  bookings: number;
  onDiscard: () => void;
  onCancel: () => void;
}) {
  const t = useT();
  // The counts go into the wording only; `open` and the two handlers pass straight through to the
  // sheet.
  const { pending, bookings, ...sheet } = props;
  return (
    <SignOutConfirmSheet
      {...sheet}
      {...crossUserDiscardCopy(pending, bookings, t)}
      discardIcon="trash"
      safeFirst
    />
  );
}
