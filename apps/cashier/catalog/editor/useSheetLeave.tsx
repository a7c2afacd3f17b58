import { type ReactNode, useState } from 'react';
import { DiscardQuestion } from './DiscardQuestion';

/** The way out of a sheet with a button of its own to save: it asks when something would be lost. */
export function useSheetLeave(close: () => void): {
  leave: (isChanged: boolean) => void;
  question: ReactNode;
} {
  const [asks, setAsks] = useState(false);
  const answer = (mayGo: boolean) => {
    setAsks(false);
    if (mayGo) close();
  };
  return {
    leave: (isChanged) => (isChanged ? setAsks(true) : close()),
    question: <DiscardQuestion open={asks} onAnswer={answer} />,
  };
}
