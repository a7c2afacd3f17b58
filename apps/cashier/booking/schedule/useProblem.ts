import { useEffect, useRef, useState } from 'react';
import { useToast } from '../../kit/toast/useToast';

/** What went wrong, beside the button. Whoever has opened another paper meanwhile reads it as a notice. */
export function useProblem(): [problem: string, tell: (problem: string) => void] {
  const toast = useToast();
  const [problem, setProblem] = useState('');
  const isShown = useRef(false);
  useEffect(() => {
    isShown.current = true;
    return () => {
      isShown.current = false;
    };
  }, []);
  const tell = (text: string) => {
    if (isShown.current) setProblem(text);
    else if (text !== '') toast.show(text, { tone: 'danger', wrap: true });
  };
  return [problem, tell];
}
