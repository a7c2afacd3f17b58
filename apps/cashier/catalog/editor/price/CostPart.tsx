import { isBundle } from '@meradin/domain/catalog/bundleSlot';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { FormPart } from '../../../kit/form/FormPart';
import { PadAmountTile } from '../../../kit/pad/PadAmountTile';
import { weighedUnitOf } from '../../../order/weighedUnitOf';
import { useCostAccess } from '../../costAccess';
import { selectableVariants } from '../../variantLabel';
import { changeDraft } from '../editorStore';
import { sizesOf } from '../itemDraft';
import { bookedHpp } from '../recipe/bookedHpp';
import { useSizeRecipes } from '../recipe/recipeStore';
import { useOpenItem, useShownName } from '../useDraft';
import { useEditorText } from '../useEditorText';
import { isSoldAnew } from '../weigh/sellUnit';
import { Margin } from './Margin';
import { SizeCosts } from './SizeCosts';

/** What one costs the business, and what is left of its price. A package costs what its parts do. */
export function CostPart() {
  const editing = useOpenItem();
  const { item, draft } = editing;
  const access = useCostAccess();
  if (!access.visible || item?.cost_hidden || isBundle(draft)) return null;
  // What the sizes cost has to be found out anew, once their unit is saved.
  if (sizesOf(item).length > 0 && isSoldAnew(editing)) return null;
  return item ? <KnownCost item={item} /> : <TypedCost />;
}

/** Sizes have costs of their own, and what is made to order has that of its recipe. */
function KnownCost({ item }: { item: CatalogItem }) {
  const recipes = useSizeRecipes(item);
  const sizes = selectableVariants(item.variants ?? []);
  const costs = sizes.map((size) => ({ size, cost: bookedHpp(size, item, recipes.get(size.id)) }));
  const isTyped = costs.length < 2 && !costs[0]?.cost.recipe;
  return isTyped ? <TypedCost /> : <SizeCosts item={item} costs={costs} />;
}

function TypedCost() {
  const t = useEditorText();
  const { draft, item, copyOf } = useOpenItem();
  const { editable } = useCostAccess();
  const unit = weighedUnitOf({ kind: draft.kind, weight_unit_label: draft.weightUnitLabel });
  const title = unit ? t('weighKind.costTpl', { unit }) : t('phone.itemEditor.price.cost');
  return (
    <FormPart
      label={title}
      hint={t('catalogItemEditor.field.costHint')}
      more={
        sizesOf(item ?? copyOf).length === 0 && <Margin price={draft.priceMinor} cost={draft.costMinor} />
      }
    >
      <PadAmountTile
        title={title}
        subtitle={useShownName()}
        value={String(draft.costMinor || '')}
        onChange={(digits) => changeDraft({ costMinor: Number(digits) || 0 })}
        disabled={!editable}
      />
    </FormPart>
  );
}
