import type { Ingredient } from './ingredient';
import type { IngredientForm, useIngredientForm } from './useIngredientForm';

export interface IngredientMark {
  text: string;
  /** Others of the same dish use it: it comes first. */
  isSuggested?: boolean;
  /** The amount begins with this. */
  known?: Partial<IngredientForm>;
}

/** What `AddBahanSheet` hands on to the sheet of each step. */
export interface AddBahanSheetProps {
  state: ReturnType<typeof useIngredientForm>;
  title: string;
  /** What it goes into. */
  about: string;
  /** The dish can't be made of itself. */
  dishId: string;
  /** By size, what is said beside an ingredient, such as how much of it goes in already. */
  marks: ReadonlyMap<string, IngredientMark>;
  /** Where it isn't asked how much. */
  onPick?: (ingredient: Ingredient) => void;
  /** Rejects when it wasn't saved. */
  onSave: (form: IngredientForm & { ingredient: Ingredient }, quantity: string) => Promise<void>;
  /** Offered for what is in already. */
  onRemove?: (form: IngredientForm) => void;
  /** Whether part of it may get lost in the kitchen. */
  hasUsable?: boolean;
}
