import { AmountSheet } from './AmountSheet';
import { type IngredientMark, IngredientSearchSheet } from './IngredientSearchSheet';
import type { Ingredient } from './ingredient';
import { NewIngredientSheet } from './NewIngredientSheet';
import type { IngredientForm, useIngredientForm } from './useIngredientForm';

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

/** One after the other: look for an ingredient, make it where nobody has it yet, say how much. */
export function AddBahanSheet(props: AddBahanSheetProps) {
  const { form } = props.state;
  if (!form) return null;
  if (form.ingredient) return <AmountSheet {...props} form={form} ingredient={form.ingredient} />;
  if (form.make) return <NewIngredientSheet {...props} form={form} make={form.make} />;
  return <IngredientSearchSheet {...props} form={form} />;
}
