/*
 * Lists the preparations that can be made and, below them, the others, which can be read but not
 * pressed. The parent owns the query, the loaded lists and the stock on hand; nothing is filtered
 * here. A press on a makeable row goes straight to startProduction and not back through a prop,
 * while the mark on the chosen row comes from chosenId.
 */
import type { RecipeComponent } from '@meradin/wire/stock/recipes';
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { translateApiError } from '../../api/http/translateApiError';
import { amountText } from '../../catalog/editor/recipe/ingredient';
import { useIngredientName } from '../../catalog/editor/recipe/ingredientNames';
import { useT } from '../../i18n/I18nProvider';
import { SearchBox } from '../../kit/form/SearchBox';
import { Press } from '../../kit/Press';
import { LoadError } from '../../kit/settings/LoadError';
import { SkeletonRows } from '../../kit/settings/SkeletonRows';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { startProduction } from './productionDraft';
import type { useProduction } from './useProduction';

/** What can be made; what still lacks a recipe stands below. */
export function ProductionList(props: {
  /**
   * Missing until something has loaded, and with no error that is what brings up the skeleton.
   */
  known: ReturnType<typeof useProduction>['known'];
  /**
   * Only null means that nothing failed; any other value, undefined too, draws the error with its
   * retry.
   */
  error: unknown;
  onRetry: () => void;
  query: string;
  onQuery: (query: string) => void;
  /**
   * Keyed by variant id. A variant that is not in it gets no figure, which is not the same as 0 on
   * hand.
   */
  onHand: ReadonlyMap<string, number>;
  chosenId: string | undefined;
  /**
   * Stands between the two lists, and is drawn while loading and after a failure as well.
   */
  children?: ReactNode;
}) {
  const t = useT();
  const { known, error, onHand } = props;
  // An error does not hide the lists: if they are known, both are shown. The line that nothing can
  // be made waits for an empty query, so a search without a match does not claim it. With taps
  // handled, a row answers the first press while the keyboard is still up. Among the others, one
  // that has recipe rows is called untracked, and one with none is said to lack a recipe.
  return (
    <>
      <View style={styles.search}>
        <SearchBox value={props.query} onChange={props.onQuery} label={t('production.search')} />
      </View>
      <ScrollView style={styles.list} contentContainerStyle={styles.rows} keyboardShouldPersistTaps="handled">
        {!known && error === null && <SkeletonRows />}
        {error !== null && (
          <LoadError message={translateApiError(error, t, 'production.loadFailed')} onRetry={props.onRetry} />
        )}
        {known?.makeable.map((prep) => (
          <Row
            key={prep.variant_id}
            prep={prep}
            line={t('production.recipeTpl', {
              n: prep.recipe_rows,
              amount: amountText(prep.recipe_yield_qty, prep.base_unit_label),
            })}
            left={onHand.get(prep.variant_id)}
            isChosen={prep.variant_id === props.chosenId}
            onPress={() => startProduction(prep)}
          />
        ))}
        {known?.makeable.length === 0 && props.query.trim() === '' && (
          <SubText style={styles.none}>{t('production.none')}</SubText>
        )}
        {props.children}
        {known && known.others.length > 0 && (
          <>
            <SubText style={styles.heading}>{t('production.others')}</SubText>
            {known.others.map((prep) => (
              <Row
                key={prep.variant_id}
                prep={prep}
                line={t(prep.recipe_rows > 0 ? 'production.untracked' : 'production.noRecipe')}
              />
            ))}
          </>
        )}
      </ScrollView>
    </>
  );
}

/**
 * Serves both lists. What sets them apart is `onPress`: without it the row is disabled, faded and
 * has no shadow.
 */
function Row(props: {
  prep: RecipeComponent;
  line: string;
  /**
   * Left out when undefined, but 0 is still shown.
   */
  left?: number | undefined;
  isChosen?: boolean;
  onPress?: () => void;
}) {
  const theme = useThemeOnly();
  const nameOf = useIngredientName();
  const { prep, line, left, isChosen, onPress } = props;
  const name = nameOf(prep.item_id, prep.variant_id, prep.item_name);
  return (
    <Press
      label={name}
      hint={line}
      disabled={!onPress}
      selected={isChosen}
      onPress={onPress}
      style={[
        styles.row,
        { backgroundColor: theme.surface, borderColor: isChosen ? theme.text : theme.surface },
        onPress ? { boxShadow: theme.liftShadow } : styles.off,
      ]}
    >
      <View style={styles.texts}>
        <Text numberOfLines={1} style={styles.name}>
          {name}
        </Text>
        <MutedText numberOfLines={1} style={styles.line}>
          {line}
        </MutedText>
      </View>
      {left !== undefined && (
        <Text style={styles.left}>{amountText(String(left), prep.base_unit_label)}</Text>
      )}
    </Press>
  );
}

/**
 * The row keeps its border at one width and takes the surface colour when it is not chosen, so the
 * mark moves nothing.
 */
const styles = StyleSheet.create({
  search: { flexDirection: 'row', padding: 8, paddingBottom: 4 },
  list: { flex: 1 },
  rows: { gap: 4, paddingHorizontal: 8, paddingTop: 4, paddingBottom: 24 },
  none: { padding: 24, fontSize: 15, lineHeight: 21, textAlign: 'center' },
  heading: {
    paddingTop: 20,
    paddingBottom: 4,
    paddingHorizontal: 8,
    fontSize: 14,
    lineHeight: 19,
    fontWeight: '600',
  },
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    borderWidth: 1.5,
    borderRadius: 16,
  },
  off: { opacity: 0.6 },
  texts: { flex: 1, minWidth: 0, gap: 1, paddingVertical: 7 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  line: { fontSize: 13, lineHeight: 17 },
  left: { fontSize: 16, lineHeight: 22, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
