import { pickName } from '@meradin/domain/catalog/localizedName';
import type { RecipeComponent } from '@meradin/wire/stock/recipes';
import { ScrollView, StyleSheet, View } from 'react-native';
import { translateApiError } from '../../../api/http/translateApiError';
import { useOnlineStatus } from '../../../api/online/onlineStatus';
import { useLocale, useT } from '../../../i18n/I18nProvider';
import { SearchBox } from '../../../kit/form/SearchBox';
import { I } from '../../../kit/icons/I';
import { useAttempt } from '../../../kit/load/useAttempt';
import { ModalSheet } from '../../../kit/modal/ModalSheet';
import { Press } from '../../../kit/Press';
import { LoadError } from '../../../kit/settings/LoadError';
import { SkeletonRows } from '../../../kit/settings/SkeletonRows';
import { SubText, Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { useStore } from '../../../platform/createStore';
import { useCan } from '../../../session/permissions/useCan';
import { catalogLists } from '../../catalogStore';
import { useItemRemoval } from '../../menu/itemRemoval';
import type { AddBahanSheetProps } from './addBahan';
import { costMicrosOf, type Ingredient, ingredientOf, unitPriceText } from './ingredient';
import { useIngredientName } from './ingredientNames';
import { ingredientMade } from './newIngredient';
import type { IngredientForm } from './useIngredientForm';
import { useIngredientSearch } from './useIngredientSearch';

/** What may go into a recipe; what isn't there yet can be made from its name. */
export function IngredientSearchSheet(props: AddBahanSheetProps & { form: IngredientForm }) {
  const t = useT();
  const { state, form, dishId, marks } = props;
  const nameOf = useIngredientName();
  const { found, error, retry } = useIngredientSearch(form.query);
  const isSuggested = ({ variant_id }: RecipeComponent) =>
    form.query.trim() === '' && marks.get(variant_id)?.isSuggested === true;
  const offered = (found?.components ?? []).filter(({ item_id }) => item_id !== dishId);
  const shown = [
    ...offered.filter(isSuggested),
    ...offered.filter((component) => !isSuggested(component)),
  ].map((component) => ({
    component,
    name: nameOf(
      component.item_id,
      component.variant_id,
      [component.item_name, component.variant_label].filter(Boolean).join(' '),
    ),
  }));
  const typed = form.query.trim();
  const isKnown = shown.some(({ name }) => name.toLowerCase() === typed.toLowerCase());
  const pick = ({ component, name }: (typeof shown)[number]) => {
    const ingredient = ingredientOf(component, name);
    if (props.onPick) props.onPick(ingredient);
    else state.measure(ingredient, marks.get(ingredient.variantId)?.known);
  };
  const takeUp = (ingredient: Ingredient) =>
    props.onPick ? props.onPick(ingredient) : state.measure(ingredient);
  return (
    <ModalSheet scroll={false} width={520} title={props.title} onClose={state.close}>
      <View style={styles.search}>
        <SearchBox
          onPaper
          value={form.query}
          onChange={(query) => state.change({ query })}
          onSubmit={() => shown.length === 1 && pick(shown[0]!)}
          label={t('recipe.search')}
        />
      </View>
      <ScrollView style={styles.list} keyboardShouldPersistTaps="handled">
        {!found && !error && <SkeletonRows />}
        {error !== null && (
          <LoadError message={translateApiError(error, t, 'recipe.searchFailed')} onRetry={retry} />
        )}
        {found && typed === '' && <MakeRow name="" onPress={() => state.make('')} />}
        {shown.map((each) => (
          <Row
            key={each.component.variant_id}
            component={each.component}
            name={each.name}
            mark={marks.get(each.component.variant_id)?.text}
            onPress={() => pick(each)}
          />
        ))}
        {found?.truncated && <More />}
        {found && typed !== '' && !isKnown && (
          <MissingRow name={typed} onMake={() => state.make(typed)} onBack={takeUp} />
        )}
      </ScrollView>
    </ModalSheet>
  );
}

function Row(props: {
  component: RecipeComponent;
  name: string;
  mark: string | undefined;
  onPress: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { component, name, mark } = props;
  const micros = costMicrosOf(component);
  const cost = micros
    ? unitPriceText(t, micros, component.base_unit_label)
    : micros === null
      ? t('recipe.noPrice')
      : component.base_unit_label;
  const line = mark ?? cost;
  return (
    <Press
      label={name}
      hint={line}
      onPress={props.onPress}
      style={[styles.row, { borderColor: theme.rowRule }]}
    >
      <View style={styles.texts}>
        <Text numberOfLines={2} style={styles.name}>
          {name}
        </Text>
        <Text style={[styles.line, { color: mark || micros !== null ? theme.textSub : theme.tonesGold.fg }]}>
          {line}
        </Text>
      </View>
      <I.Chevron size={18} color={theme.textMuted} />
    </Press>
  );
}

function More() {
  const t = useT();
  return <SubText style={styles.more}>{t('recipe.moreFound')}</SubText>;
}

/** What was removed comes back with its price and its units; a second one would know nothing of them. */
function MissingRow(props: { name: string; onMake: () => void; onBack: (ingredient: Ingredient) => void }) {
  const t = useT();
  const locale = useLocale();
  const { name } = props;
  const mayRestore = useCan('menu.item.archive');
  const { restore } = useItemRemoval();
  const { busy, attempt } = useAttempt();
  const wanted = name.toLowerCase();
  const removed = useStore(catalogLists, (lists) =>
    lists?.items.find((item) => item.archived_at && pickName(item, locale).toLowerCase() === wanted),
  );
  const ingredient = removed && ingredientMade(removed, pickName(removed, locale));
  if (!ingredient || !mayRestore) return <MakeRow name={name} onPress={props.onMake} />;
  return (
    <OfferRow
      label={t('recipe.restoreTpl', { name: ingredient.name })}
      note={t('recipe.restoreHint')}
      disabled={busy}
      onPress={() => void attempt(async () => (await restore(removed)) && props.onBack(ingredient))}
    />
  );
}

function MakeRow({ name, onPress }: { name: string; onPress: () => void }) {
  const t = useT();
  const mayMake = [useCan('menu.item.create'), useCan('menu.recipe.edit')].every(Boolean);
  const isOffline = useOnlineStatus() === 'offline';
  const hint = t(name ? 'recipe.makeHint' : 'recipe.makeNewHint');
  const note = isOffline ? t('recipe.makeOffline') : mayMake ? hint : t('recipe.makeDenied');
  return (
    <OfferRow
      label={name ? t('recipe.makeTpl', { name }) : t('recipe.makeTitle')}
      note={note}
      disabled={isOffline || !mayMake}
      onPress={onPress}
    />
  );
}

function OfferRow(props: { label: string; note: string; disabled: boolean; onPress: () => void }) {
  const theme = useThemeOnly();
  const { label, note, disabled, onPress } = props;
  return (
    <Press label={label} hint={note} disabled={disabled} onPress={onPress} style={[styles.row, styles.make]}>
      <View style={[styles.plus, { backgroundColor: theme.brandTint }]}>
        <I.Plus size={20} color={theme.brandText} />
      </View>
      <View style={styles.texts}>
        <Text numberOfLines={2} style={[styles.name, { color: theme.brandText }]}>
          {label}
        </Text>
        <SubText style={styles.line}>{note}</SubText>
      </View>
    </Press>
  );
}

const styles = StyleSheet.create({
  search: { flexDirection: 'row', paddingBottom: 8 },
  // The card keeps its height while letters come and go.
  list: { height: 420, flexShrink: 1 },
  row: { minHeight: 60, flexDirection: 'row', alignItems: 'center', gap: 12, borderBottomWidth: 1 },
  make: { borderBottomWidth: 0 },
  plus: { width: 40, height: 40, borderRadius: 13, alignItems: 'center', justifyContent: 'center' },
  texts: { flex: 1, gap: 1, paddingVertical: 8 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  line: { fontSize: 13, lineHeight: 18 },
  more: { paddingVertical: 14, fontSize: 14, lineHeight: 20 },
});
