import { newClientEventId } from '../../../api/write/clientEventId';
import { useTyped } from '../editorStore';
import type { Ingredient } from './ingredient';

/** An ingredient that is being made, since nobody had it yet. */
export interface NewIngredient {
  name: string;
  unit: string;
  /** Digits. */
  price: string;
  eventId: string;
  /** Sent, and no answer came: it may exist, so only the very same may be sent again. */
  isUnanswered?: boolean;
}

/** What goes into a recipe next. It outlives its sheets: a tablet turns or locks. */
export interface IngredientForm {
  query: string;
  make?: NewIngredient;
  ingredient?: Ingredient;
  /** In the recipe already, and by this row. */
  rowId?: string;
  /** As typed, with a comma. */
  text: string;
  unit: string;
  /** Percent that is left once it is trimmed. */
  usable: string;
}

/** The sheets of a recipe (`name`) take turns: look for an ingredient, make one, say how much. */
export function useIngredientForm(name: string) {
  const [form, setForm] = useTyped<IngredientForm>(name);
  const empty = { query: '', text: '', unit: '', usable: '100' };
  return {
    form,
    search: (query = '') => setForm({ ...empty, query }),
    make: (named: string) =>
      setForm({
        ...empty,
        query: named,
        make: { name: named, unit: 'gram', price: '', eventId: newClientEventId() },
      }),
    /** Asks how much of it, beginning with what is known. */
    measure: (ingredient: Ingredient, known: Partial<IngredientForm> = {}) =>
      setForm({ ...empty, query: form?.query ?? '', unit: ingredient.stockUnit, ...known, ingredient }),
    change: (part: Partial<IngredientForm>) => form && setForm({ ...form, ...part }),
    close: () => setForm(undefined),
  };
}
