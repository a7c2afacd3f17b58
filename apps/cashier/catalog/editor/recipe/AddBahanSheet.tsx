import { AmountSheet } from './AmountSheet';
import type { AddBahanSheetProps } from './addBahan';
import { IngredientSearchSheet } from './IngredientSearchSheet';
import { NewIngredientSheet } from './NewIngredientSheet';

/** One after the other: look for an ingredient, make it where nobody has it yet, say how much. */
export function AddBahanSheet(props: AddBahanSheetProps) {
  const { form } = props.state;
  if (!form) return null;
  if (form.ingredient) return <AmountSheet {...props} form={form} ingredient={form.ingredient} />;
  if (form.make) return <NewIngredientSheet {...props} form={form} make={form.make} />;
  return <IngredientSearchSheet {...props} form={form} />;
}
