import type { RecipeRow } from '@meradin/wire/stock/recipes';
import { StyleSheet, View } from 'react-native';
import { fmtNum } from '../../../kit/format/money';
import { Press } from '../../../kit/Press';
import { Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { useCostAccess } from '../../costAccess';
import { useEditorText } from '../useEditorText';
import { amountText, costMicrosOf, unitPriceText } from './ingredient';

/** One ingredient: how much of it, and what that costs. */
export function RecipeLine(props: {
  row: RecipeRow;
  name: string;
  /** Missing for those who only look. */
  onPress: (() => void) | undefined;
  onPrice: () => void;
}) {
  const t = useEditorText();
  const theme = useThemeOnly();
  const cost = useCostAccess();
  const { row, name } = props;
  const micros = costMicrosOf(row);
  const amount = amountText(row.quantity, row.component_unit_label, row);
  const isUnpriced = cost.visible && micros === null;
  const gone = row.component_gone;
  const about = [
    gone && t(`recipe.gone.${gone}`),
    isUnpriced && t('recipe.noPrice'),
    row.cost_error && t('recipe.costTooLarge'),
    typeof micros === 'number' && unitPriceText(t, micros, row.component_unit_label),
    micros && row.cost_source && row.cost_source !== 'catalog' && t(`costSource.${row.cost_source}`),
    row.yield_pct && t('recipe.usableTpl', { pct: row.yield_pct.replace('.', ',') }),
  ].filter(Boolean);
  return (
    <View style={[styles.row, { borderColor: theme.rowRule }]}>
      <Press
        label={`${name}, ${amount}`}
        hint={about.join(', ')}
        disabled={!props.onPress}
        onPress={props.onPress}
        style={styles.main}
      >
        <View style={styles.texts}>
          <Text numberOfLines={2} style={styles.name}>
            {name}
          </Text>
          {about.length > 0 && (
            <Text
              style={[
                styles.about,
                { color: isUnpriced || gone === 'archived' ? theme.tonesGold.fg : theme.textSub },
              ]}
            >
              {about.join(' · ')}
            </Text>
          )}
        </View>
        <Text style={styles.amount}>{amount}</Text>
        {cost.visible && typeof row.line_cost_minor === 'number' && (
          <Text style={[styles.amount, styles.cost]}>{fmtNum(row.line_cost_minor)}</Text>
        )}
      </Press>
      {isUnpriced &&
        (cost.editable ? (
          <Press label={t('recipe.setPriceOfTpl', { name })} onPress={props.onPrice} style={styles.price}>
            <Text style={[styles.priceText, { color: theme.tonesGold.fg }]}>{t('recipe.setPrice')}</Text>
          </Press>
        ) : (
          <Text style={[styles.amount, styles.cost]}>–</Text>
        ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center', borderBottomWidth: 1 },
  main: { flex: 1, minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 12 },
  texts: { flex: 1, gap: 1, paddingVertical: 8 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  about: { fontSize: 13, lineHeight: 17, fontWeight: '500' },
  amount: { fontSize: 15, lineHeight: 20, fontWeight: '600', fontVariant: ['tabular-nums'] },
  cost: { minWidth: 76, textAlign: 'right', fontWeight: '700' },
  price: { minWidth: 88, minHeight: 44, alignItems: 'flex-end', justifyContent: 'center' },
  priceText: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
});
