/*
 * Shows the cost of one size and the margin it leaves. The cost is taken from the recipe if there
 * is one, else from the typed digits, else from the item. With a recipe the tile is locked, and
 * what was typed is left out of the margin as well.
 */
import type { CatalogItem, ItemVariant } from '@meradin/wire/catalog/items';
import { FormPart } from '../../../kit/form/FormPart';
import { fmtNum } from '../../../kit/format/money';
import { PadAmountTile } from '../../../kit/pad/PadAmountTile';
import { useCostAccess } from '../../costAccess';
import { Margin } from '../price/Margin';
import { bookedHpp } from '../recipe/bookedHpp';
import { useSizeRecipes } from '../recipe/recipeStore';
import { useEditorText } from '../useEditorText';

/** What a size costs and leaves. Where a recipe says it, nobody types it. */
export function SizeCostField(props: {
  item: CatalogItem;
  size: ItemVariant;
  label: string;
  price: string;
  /** Digits; empty for none. */
  cost: string;
  onChange: (cost: string) => void;
}) {
  const t = useEditorText();
  const access = useCostAccess();
  const { item, size, price, cost } = props;
  const { minor, recipe } = bookedHpp(size, item, useSizeRecipes(item).get(size.id));
  // The margin goes too, since together with the price it would give the cost away.
  if (!access.visible || size.cost_hidden) return null;
  const title = t('phone.itemEditor.price.cost');
  // Zero and empty are the same here. With nothing typed and 8000 on the item, the tile is empty
  // with 8000 as its placeholder, and the margin reckons with 8000.
  const typed = Number(cost) || 0;
  const ofItem = item.unit_cost_minor ?? 0;
  return (
    <FormPart
      label={title}
      hint={recipe && t(recipe.kind === 'full' ? 'recipe.fromRecipe' : 'recipe.fromRecipePart')}
      more={<Margin price={Number(price) || 0} cost={recipe ? (minor ?? 0) : typed || ofItem} />}
    >
      <PadAmountTile
        title={title}
        subtitle={props.label}
        value={String((recipe ? minor : typed) || '')}
        placeholder={recipe ? undefined : fmtNum(ofItem)}
        onChange={(text) => props.onChange(Number(text) ? text : '')}
        disabled={!access.editable || recipe !== undefined}
      />
    </FormPart>
  );
}
