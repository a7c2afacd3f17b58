import { useRef, useState } from 'react';

/** A call made while the last one still runs is dropped, so that a double tap acts once. */
export function oneAtATime<T>(operation: () => Promise<T> | T): () => Promise<T | undefined> {
  let busy = false;
  return async () => {
    if (busy) return undefined;
    busy = true;
    try {
      return await operation();
    } finally {
      busy = false;
    }
  };
}

/** The same function for the component's whole life; it runs the operation of the latest drawing. */
export function useOneAtATime<T>(operation: () => Promise<T> | T): () => Promise<T | undefined> {
  const latest = useRef(operation);
  latest.current = operation;
  const [guarded] = useState(() => oneAtATime(() => latest.current()));
  return guarded;
}
