import { useRef, useState } from 'react';

/** A call made while the last one still runs is dropped, so that a double tap acts once. */
export function oneAtATime<Args extends unknown[], T>(
  operation: (...args: Args) => Promise<T> | T,
): (...args: Args) => Promise<T | undefined> {
  let busy = false;
  return async (...args) => {
    if (busy) return undefined;
    busy = true;
    try {
      return await operation(...args);
    } finally {
      busy = false;
    }
  };
}

/** The same function for the component's whole life; it runs the operation of the latest drawing. */
export function useOneAtATime<Args extends unknown[], T>(
  operation: (...args: Args) => Promise<T> | T,
): (...args: Args) => Promise<T | undefined> {
  const latest = useRef(operation);
  latest.current = operation;
  const [guarded] = useState(() => oneAtATime((...args: Args) => latest.current(...args)));
  return guarded;
}
