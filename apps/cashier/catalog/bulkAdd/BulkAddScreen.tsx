/*
 * Draws the rows of the bulk record it is given and sends changes back to the store, keeping only
 * the measured width and the list's handle itself. From the rows, the known goods and what is held
 * or refused it derives one state per row, at the same index as the row. Those states feed the
 * drawn rows, the note about trouble, the count on the button and the save. Once the record has
 * `done`, a summary takes the place of the list.
 */
import { useCallback, useMemo, useRef, useState } from 'react';
import { FlatList, type ScrollViewProps, StyleSheet, useWindowDimensions, View } from 'react-native';
import { pickCategoryName } from '../../api/catalog/categories';
import { translateApiError } from '../../api/http/translateApiError';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { ChipRow } from '../../kit/controls/ChipRow';
import { FilterChip } from '../../kit/controls/FilterChip';
import { IconButton } from '../../kit/controls/IconButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { KeyboardScrollView } from '../../kit/keyboard/KeyboardScrollView';
import { useAttempt } from '../../kit/load/useAttempt';
import { Press } from '../../kit/Press';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { useStore } from '../../platform/createStore';
import { catalogLists } from '../catalogStore';
import { useMenuCategories } from '../categories/useMenuCategories';
import { useCostAccess } from '../costAccess';
import { useCatalog } from '../useCatalog';
import { BulkCard } from './BulkCard';
import { BulkDone } from './BulkDone';
import { BulkColumns, BulkTableRow } from './BulkTableRow';
import { type BulkAdd, changeBulk, closeBulkAdd, goTo } from './bulkAddStore';
import { type BulkRow, bulkRowStates, knownGoods, needsLook, troubledField } from './bulkRows';
import { NewCategoryButton } from './NewCategoryButton';
import { saveBulk } from './saveBulk';

/** From this width on there is room for a table. */
const TABLE_FROM = 700;

/** Keeps the row that is typed above the keyboard. */
const drawScroll = (props: ScrollViewProps) => <KeyboardScrollView {...props} />;

/** Many new goods, typed one below the other as on a delivery note, and saved in one go. */
export function BulkAddScreen({ bulk }: { bulk: BulkAdd }) {
  const t = useT();
  const theme = useThemeOnly();
  const toast = useToast();
  const locale = useLocale();
  // Keeps the lists fresh while somebody types.
  useCatalog();
  const categories = useMenuCategories();
  const items = useStore(catalogLists)?.items;
  const { editable: setsCosts } = useCostAccess();
  const { busy, attempt } = useAttempt();
  // The window's width is only a first guess for the first drawing; onLayout then puts in the
  // width of this view, which is what the choice between table and cards has to go by.
  const [width, setWidth] = useState(useWindowDimensions().width);
  const list = useRef<FlatList<BulkRow>>(null);
  const { rows, held, refusals, active, categoryId } = bulk;
  // Until the lists are loaded there are no items, and the rows are compared with an empty set of
  // goods.
  const known = useMemo(() => knownGoods(items ?? []), [items]);
  // The active row is left out of the dependencies on purpose of cost: moving from field to field
  // changes `active` but not the states, so nothing is compared again.
  const states = useMemo(() => {
    const sent = new Set(held.flatMap(({ keys }) => keys));
    return bulkRowStates(rows, known, sent, refusals);
  }, [rows, known, held, refusals]);
  // Nobody is told what is missing from a row while it is typed.
  const troubled = states.flatMap((state, at) =>
    needsLook(state) && rows[at]!.key !== active?.key ? [at] : [],
  );
  // Pending rows count as well, so the button stays enabled when they are all that is left: 3
  // ready and 1 pending give 4.
  const ready = states.filter(({ kind }) => kind === 'ready' || kind === 'pending').length;
  // The limit itself belongs to the table: 700 draws the table, 699 the cards.
  const isTable = width >= TABLE_FROM;

  // Opens the first troubled row. As the active row is not counted as troubled, pressing again
  // moves on: with trouble at 2 and 5, the first press opens 2, the next one 5, and a third one 2
  // again if it is still in trouble.
  const showTrouble = () => {
    const [at = 0] = troubled;
    // The list is given no row heights, so it can fail to reach a row that was not measured yet;
    // onScrollToIndexFailed then goes to the end instead.
    list.current?.scrollToIndex({ index: at, viewPosition: 0.3, animated: false });
    // Where the state names no field, the row opens at its name.
    goTo({ key: rows[at]!.key, field: troubledField(states[at]!) ?? 'name' });
  };
  const save = () =>
    attempt(async () => {
      // Leaves the row being typed before anything is sent. The save below still works with the
      // states of the drawing in which the button was pressed.
      goTo(null);
      // A failure comes back as a value and is shown as a toast; without one there is nothing to
      // tell here.
      const error = await saveBulk(states, setsCosts);
      if (error) {
        toast.show(translateApiError(error, t, 'phone.bulkAdd.err.failed'), { tone: 'danger', wrap: true });
      }
    });
  // What a row shows beyond its own data has to be among the dependencies, or rows would be drawn
  // with old states or the wrong one open.
  const renderItem = useCallback(
    ({ item: row, index }: { item: BulkRow; index: number }) => {
      // Crossing the limit changes the component's type, so React mounts the rows anew. Typed text
      // outlives this because it is in the bulk record, not in the row's component.
      const Row = isTable ? BulkTableRow : BulkCard;
      return (
        <Row
          row={row}
          at={index}
          state={states[index]!}
          field={active?.key === row.key ? active.field : null}
          setsCosts={setsCosts}
          isWide={width >= 1000}
          isLocked={busy}
        />
      );
    },
    [isTable, states, active, setsCosts, width, busy],
  );

  // This return has to stay below all hooks, as React needs the same hooks in the same order at
  // each drawing.
  if (bulk.done) return <BulkDone names={bulk.done} states={states} />;
  return (
    <View style={styles.view} onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}>
      <View style={styles.head}>
        <IconButton icon={I.ChevronL} label={t('common.back')} onPress={closeBulkAdd} />
        <Text role="heading" style={styles.title}>
          {t('phone.bulkAdd.title')}
        </Text>
      </View>
      <View>
        <ChipRow inset={12} style={styles.chips}>
          <SubText style={styles.into}>{t('phone.bulkAdd.into')}</SubText>
          {categories.map((each) => (
            <FilterChip
              key={each.id}
              label={pickCategoryName(each, locale)}
              active={each.id === categoryId}
              onPress={() => changeBulk((now) => ({ categoryId: now.categoryId === each.id ? '' : each.id }))}
            />
          ))}
          <NewCategoryButton />
        </ChipRow>
      </View>
      {isTable && <BulkColumns setsCosts={setsCosts} isWide={width >= 1000} />}
      <FlatList
        ref={list}
        data={rows}
        keyExtractor={({ key }) => key}
        renderItem={renderItem}
        initialNumToRender={12}
        windowSize={5}
        renderScrollComponent={drawScroll}
        onScrollToIndexFailed={() => list.current?.scrollToEnd({ animated: false })}
        style={[styles.rows, { backgroundColor: theme.surface }]}
      />
      <View style={[styles.foot, { backgroundColor: theme.surface, borderColor: theme.rowRule }]}>
        {troubled.length > 0 && (
          <Press onPress={showTrouble} style={styles.troubles}>
            <Text style={[styles.trouble, { color: theme.tonesGold.fg }]}>
              {t('phone.bulkAdd.attentionTpl', { count: troubled.length })}
            </Text>
            <SubText style={styles.hint}>{t('phone.bulkAdd.attentionHint')}</SubText>
          </Press>
        )}
        <PrimaryCta
          label={ready > 0 ? t('phone.bulkAdd.saveTpl', { count: ready }) : t('phone.bulkAdd.saveNone')}
          busy={busy}
          disabled={ready === 0}
          onPress={() => void save()}
          style={isTable ? styles.save : styles.saveWide}
        />
      </View>
    </View>
  );
}

/**
 * In the foot, note and button need at least 240 + 8 + 240 beside 32 of padding, so below 520 the
 * button wraps under the note. In a table it is 320 wide, and 600 is enough for both.
 */
const styles = StyleSheet.create({
  view: { flex: 1 },
  head: { flexDirection: 'row', alignItems: 'center', minHeight: 52, paddingHorizontal: 4 },
  title: { fontSize: 18, lineHeight: 22, fontWeight: '700' },
  chips: { marginBottom: 8 },
  into: { fontSize: 14, lineHeight: 18, fontWeight: '600' },
  rows: { flex: 1, marginHorizontal: 8, borderTopLeftRadius: 16, borderTopRightRadius: 16 },
  foot: {
    minHeight: 72,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'flex-end',
    gap: 8,
    paddingVertical: 10,
    paddingHorizontal: 16,
    borderTopWidth: 1,
  },
  troubles: { flex: 1, minWidth: 240, minHeight: 44, justifyContent: 'center' },
  trouble: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
  hint: { fontSize: 13, lineHeight: 17 },
  save: { width: 320 },
  saveWide: { flexGrow: 1, minWidth: 240 },
});
