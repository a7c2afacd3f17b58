import type { RecipeComponentList } from '@meradin/wire/stock/recipes';
import { useEffect, useState } from 'react';
import { searchRecipeComponents } from '../../../api/stock/recipes';

const TYPING_MS = 250;

/** What may go in. The last list stays while the next is on its way; only the latest answer counts. */
export function useIngredientSearch(query: string) {
  const [found, setFound] = useState<RecipeComponentList>();
  const [error, setError] = useState<unknown>(null);
  const [tries, setTries] = useState(0);
  const text = query.trim();
  // biome-ignore lint/correctness/useExhaustiveDependencies: another try asks for the same again.
  useEffect(() => {
    const search = new AbortController();
    const ask = async () => {
      try {
        setFound(await searchRecipeComponents(text, search.signal));
        setError(null);
      } catch (failure) {
        if (!search.signal.aborted) setError(failure);
      }
    };
    const wait = setTimeout(() => void ask(), text === '' ? 0 : TYPING_MS);
    return () => {
      clearTimeout(wait);
      search.abort();
    };
  }, [text, tries]);
  return { found, error, retry: () => setTries((count) => count + 1) };
}
