import { isBundle } from '@meradin/domain/catalog/bundleSlot';
import { editorMargin, netPrice } from '@meradin/domain/catalog/margin';
import type { MoneyMinor } from '@meradin/domain/money/amounts';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { StyleSheet, View } from 'react-native';
import { useCurrentLang } from '../../../i18n/I18nProvider';
import { FormPart } from '../../../kit/form/FormPart';
import { fmtIDR } from '../../../kit/format/money';
import { formatPercent1 } from '../../../kit/format/percent';
import { PadAmountTile } from '../../../kit/pad/PadAmountTile';
import { Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { weighedUnitOf } from '../../../order/weighedUnitOf';
import { useCostAccess } from '../../costAccess';
import { selectableVariants } from '../../variantLabel';
import { changeDraft } from '../editorStore';
import { sizesOf } from '../itemDraft';
import { bookedHpp } from '../recipe/bookedHpp';
import { useSizeRecipes } from '../recipe/recipeStore';
import { useOpenItem } from '../useDraft';
import { useEditorText } from '../useEditorText';
import { isSoldAnew } from '../weigh/sellUnit';
import { SizeCosts } from './SizeCosts';
import { useTaxBasis } from './useTaxBasis';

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
  const costs = sizes.map((size) => ({ size, cost: bookedHpp(size, recipes.get(size.id)) }));
  const isTyped = costs.length < 2 && !costs[0]?.cost.recipe;
  return isTyped ? <TypedCost /> : <SizeCosts item={item} costs={costs} />;
}

function TypedCost() {
  const t = useEditorText();
  const { draft } = useOpenItem();
  const { editable } = useCostAccess();
  const unit = weighedUnitOf({ kind: draft.kind, weight_unit_label: draft.weightUnitLabel });
  const title = unit ? t('weighKind.costTpl', { unit }) : t('phone.itemEditor.price.cost');
  return (
    <FormPart
      label={title}
      hint={t('catalogItemEditor.field.costHint')}
      more={<Margin price={draft.priceMinor} cost={draft.costMinor} />}
    >
      <PadAmountTile
        title={title}
        subtitle={draft.name['id-ID']}
        value={String(draft.costMinor || '')}
        onChange={(digits) => changeDraft({ costMinor: Number(digits) || 0 })}
        disabled={!editable}
      />
    </FormPart>
  );
}

function Margin({ price, cost }: { price: MoneyMinor; cost: MoneyMinor }) {
  const t = useEditorText();
  const theme = useThemeOnly();
  const lang = useCurrentLang();
  const net = netPrice(price, useTaxBasis());
  const margin = net === null ? null : editorMargin(net, cost);
  if (!margin) return null;
  const tone = margin.profitMinor < 0 ? theme.tonesRose : theme.tonesGreen;
  return (
    <View style={[styles.margin, { backgroundColor: tone.bg }]}>
      <Text style={[styles.label, { color: tone.fg }]}>{t('phone.itemEditor.price.profitLabel')}</Text>
      <Text style={[styles.figure, { color: tone.fg }]}>
        {fmtIDR(margin.profitMinor)} · {formatPercent1(margin.pct, lang)}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  margin: { flexDirection: 'row', gap: 12, paddingVertical: 12, paddingHorizontal: 14, borderRadius: 14 },
  label: { flex: 1, fontSize: 14, lineHeight: 20, fontWeight: '600' },
  figure: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
