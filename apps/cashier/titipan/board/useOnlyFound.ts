import { useState } from 'react';

/** The only order that a search has found. None where it had found several: once one was handed over, the next one's button would stand under the same finger. */
export function useOnlyFound(query: string, hits: readonly { order_id: string }[]): string | undefined {
  const [several, setSeveral] = useState('');
  if (hits.length > 1 && several !== query) setSeveral(query);
  return query.trim().length >= 3 && hits.length === 1 && several !== query ? hits[0]!.order_id : undefined;
}
