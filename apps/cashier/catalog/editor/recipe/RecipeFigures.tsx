import { editorMargin } from '@meradin/domain/catalog/margin';
import { recipeCostState, recipeTotal } from '@meradin/domain/costing/recipeCostState';
import { MICROS_PER_RUPIAH } from '@meradin/domain/money/amounts';
import { formatIDRMicros } from '@meradin/domain/money/formatIDR';
import type { CatalogItem, ItemVariant } from '@meradin/wire/catalog/items';
import type { ItemRecipe } from '@meradin/wire/stock/recipes';
import { StyleSheet, View } from 'react-native';
import { useCurrentLang } from '../../../i18n/I18nProvider';
import { fmtNum } from '../../../kit/format/money';
import { formatPercent1 } from '../../../kit/format/percent';
import { Rupiah } from '../../../kit/text/Rupiah';
import { Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { useCostAccess } from '../../costAccess';
import { useNetOfPrice } from '../price/useNetOfPrice';
import { shortUnit } from './ingredient';
import { isCostOfLoad, recipeCostLabel } from './loadBasis';
import { useRecipeText } from './useRecipeText';

/** What one costs, and what is left of its price. While some costs are missing, that is the most it can be. */
export function RecipeFigures(props: {
  item: CatalogItem;
  recipe: ItemRecipe;
  size: ItemVariant;
  /** Of what the business makes for itself: nobody pays for it. */
  prepUnit: string | undefined;
}) {
  const t = useRecipeText();
  const theme = useThemeOnly();
  const lang = useCurrentLang();
  const { item, recipe, size, prepUnit } = props;
  const net = useNetOfPrice(size.unit_price_minor);
  if (!useCostAccess().visible) return null;
  const state = recipeCostState(recipe.rows, recipe.total_cost_minor);
  const total = recipeTotal(state);
  const margin = net === null || total === null || isCostOfLoad(item) ? null : editorMargin(net, total);
  const isPart = state.kind === 'partial';
  const label = { color: theme.textSub };
  return (
    <View style={[styles.figures, { borderColor: theme.rowRule }]}>
      <View style={styles.side}>
        <Text style={[styles.label, label]}>
          {prepUnit ? t('recipe.costOfTpl', { unit: shortUnit(prepUnit) }) : recipeCostLabel(t, item)}
        </Text>
        {total === null ? (
          <Text style={[styles.unknown, label]}>{t('recipe.costUnknown')}</Text>
        ) : prepUnit ? (
          <Text style={styles.figure}>{formatIDRMicros(unitMicros(recipe))}</Text>
        ) : (
          <Rupiah amount={total} style={styles.figure} />
        )}
      </View>
      {!prepUnit && margin && net !== null && (
        <View style={[styles.side, styles.right]}>
          <Text style={[styles.label, label]}>{t('recipe.marginTpl', { price: fmtNum(net) })}</Text>
          <View style={styles.value}>
            {isPart && <Text style={[styles.bound, label]}>{t('recipe.atMost')}</Text>}
            <Text style={[styles.figure, margin.pct < 0 && { color: theme.tonesRose.fg }]}>
              {formatPercent1(margin.pct, lang)}
            </Text>
          </View>
        </View>
      )}
    </View>
  );
}

/** A millilitre of syrup costs a few rupiah, so the parts of one matter. */
const unitMicros = ({ batch_cost_minor = 0, recipe_yield_qty }: ItemRecipe) =>
  Math.round((batch_cost_minor * MICROS_PER_RUPIAH) / Number(recipe_yield_qty));

const styles = StyleSheet.create({
  figures: { flexDirection: 'row', gap: 16, paddingTop: 4, paddingBottom: 12, borderBottomWidth: 1 },
  side: { flexShrink: 1, gap: 2 },
  right: { flexGrow: 1, alignItems: 'flex-end' },
  label: { fontSize: 14, lineHeight: 19, fontWeight: '600' },
  value: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: 6 },
  bound: { fontSize: 14, lineHeight: 19, fontWeight: '600' },
  figure: { fontSize: 28, lineHeight: 34, fontWeight: '700', fontVariant: ['tabular-nums'] },
  unknown: { fontSize: 17, lineHeight: 34, fontWeight: '600' },
});
