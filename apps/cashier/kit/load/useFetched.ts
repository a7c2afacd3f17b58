import { useEffect, useState } from 'react';

/**
 * What the server answers, for what a screen can do without: undefined until then, and nobody hears of a failure. Asked anew
 * when something of `about` changes, and not at all where `ask` gives nothing to wait for. The last answer stays until the
 * next one is there, also that about another id: where it would mislead, let the answer say whose it is.
 */
export function useFetched<T>(
  ask: () => Promise<T> | false | '' | null | undefined,
  about: readonly unknown[],
): T | undefined {
  const [answer, setAnswer] = useState<T>();
  useEffect(() => {
    const asked = ask();
    if (!asked) return;
    let isWanted = true;
    asked.then(
      (found) => isWanted && setAnswer(() => found),
      () => undefined,
    );
    return () => {
      isWanted = false;
    };
    // biome-ignore lint/correctness/useExhaustiveDependencies: whoever asks says what it is about
  }, about);
  return answer;
}
