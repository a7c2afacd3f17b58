import type { ProductionRun, RecipeComponent } from '@meradin/wire/stock/recipes';
import { useEffect, useState } from 'react';
import { fetchProductionPicker, fetchProductionRuns } from '../../api/stock/recipes';

interface Production {
  /** Made by a recipe, and counted. */
  makeable: RecipeComponent[];
  /** Without a recipe, or without anybody who counts them. */
  others: RecipeComponent[];
  runs: ProductionRun[];
}

const TYPING_MS = 250;

/** What can be made, and what was made last. The last answer stays while the next is on its way. */
export function useProduction(outletId: string | undefined, query: string) {
  const [known, setKnown] = useState<Production>();
  const [error, setError] = useState<unknown>(null);
  const [reads, setReads] = useState(0);
  const text = query.trim();
  // biome-ignore lint/correctness/useExhaustiveDependencies: another read asks for the same again.
  useEffect(() => {
    if (!outletId) return;
    const reading = new AbortController();
    const read = async () => {
      try {
        const [{ preps, plain }, runs] = await Promise.all([
          fetchProductionPicker(text, reading.signal),
          fetchProductionRuns(outletId),
        ]);
        if (reading.signal.aborted) return;
        const isCounted = (prep: RecipeComponent) => prep.item_is_inventory_tracked;
        const others = [...preps.filter((prep) => !isCounted(prep)), ...plain];
        setKnown({ makeable: preps.filter(isCounted), others, runs });
        setError(null);
      } catch (failure) {
        if (!reading.signal.aborted) setError(failure);
      }
    };
    const wait = setTimeout(() => void read(), text === '' ? 0 : TYPING_MS);
    return () => {
      clearTimeout(wait);
      reading.abort();
    };
  }, [outletId, text, reads]);
  return { known, error, reload: () => setReads((count) => count + 1) };
}
