import type { CatalogItem, ItemVariant } from '@meradin/wire/catalog/items';
import { FormPart } from '../../../kit/form/FormPart';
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
  const { size, price, cost } = props;
  const { minor, recipe } = bookedHpp(size, useSizeRecipes(props.item).get(size.id));
  if (!access.visible || size.cost_hidden) return null;
  const title = t('phone.itemEditor.price.cost');
  const known = recipe ? (minor ?? 0) : Number(cost) || 0;
  return (
    <FormPart
      label={title}
      hint={recipe && t(recipe.kind === 'full' ? 'recipe.fromRecipe' : 'recipe.fromRecipePart')}
      more={<Margin price={Number(price) || 0} cost={known} />}
    >
      <PadAmountTile
        title={title}
        subtitle={props.label}
        value={String(known || '')}
        onChange={(text) => props.onChange(Number(text) ? text : '')}
        disabled={!access.editable || recipe !== undefined}
      />
    </FormPart>
  );
}
