/*
 * Draws the menu as a searchable, filterable list and decides what a tap or a scan in it opens.
 * Items from the catalog store are prepared for the language, narrowed by one filter and the
 * search text, and drawn as rows of a fixed height. Taps and scans that find an item meet in one
 * function, which opens an archived item in its sheet and any other in the editor. The width at
 * hand chooses between table and two-line rows and moves some buttons. The margin column depends
 * on access to costs and on the items shown.
 */
import { isTempOutActive } from '@meradin/domain/catalog/availability';
import { isSoldAtOutlet } from '@meradin/domain/catalog/offered';
import { asVertical } from '@meradin/domain/outlet/vertical';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { useCallback, useDeferredValue, useMemo, useRef, useState } from 'react';
import { FlatList, StyleSheet, useWindowDimensions, View } from 'react-native';
import { pickCategoryName } from '../../api/catalog/categories';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useCurrentLang, useLocale } from '../../i18n/I18nProvider';
import { ChipRow } from '../../kit/controls/ChipRow';
import { FilterChip } from '../../kit/controls/FilterChip';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { ListSearch } from '../../kit/form/ListSearch';
import { formatPercent1 } from '../../kit/format/percent';
import { I } from '../../kit/icons/I';
import { PageScanner } from '../../kit/scan/PageScanner';
import type { KeyScan } from '../../kit/scan/scanListeners';
import { CONTENT_MAX } from '../../kit/theme/spacing';
import { useToast } from '../../kit/toast/useToast';
import { useRoom } from '../../kit/useRoom';
import { useArrowKeys } from '../../platform/arrowKeys';
import { useStore } from '../../platform/createStore';
import { openBulkAdd } from '../bulkAdd/bulkAddStore';
import { catalogLists } from '../catalogStore';
import { CategoriesSheet } from '../categories/CategoriesSheet';
import { openCategories } from '../categories/categoryForm';
import { useMenuCategories } from '../categories/useMenuCategories';
import { useCostAccess } from '../costAccess';
import { addItem, editItem, useOpenId } from '../editor/editorStore';
import { leaveEditor } from '../editor/leaveEditor';
import { listMarginPct } from '../editor/price/netOfPrice';
import { takeAsBarcode, takeOutOfName } from '../editor/takeScan';
import { useEditorText } from '../editor/useEditorText';
import { isIngredient } from '../isIngredient';
import { StarterMenuButton } from '../starterMenu/StarterMenuButton';
import { useCatalog } from '../useCatalog';
import { ArchivedItemSheet } from './ArchivedItemSheet';
import { MenuEmpty } from './MenuEmpty';
import { MenuColumns, MenuRow, ROW_HEIGHT } from './MenuRow';
import { itemOfCode, matchesSearch, menuItems } from './menuRows';
import { useMeantRow } from './useMeantRow';
import { useOutletCommission } from './useOutletCommission';

/** From this width on there is room for a table. */
const TABLE_FROM = 860;

/**
 * These values share one string space with the category ids, because a filter is either of them.
 * They must therefore differ from every category id.
 */
const ALL = '';
const OUT = 'out';
const NOT_SOLD = 'off';
const ARCHIVED = 'archived';

/**
 * Goes through leaveEditor, as opening another item does, so that a draft with changes isn't
 * dropped without a question.
 */
const startNew = () => leaveEditor(() => addItem());

/**
 * Lets the list jump to a row without measuring those before it: row 10 begins at 10 × 68 = 680.
 * This holds only while every row has exactly ROW_HEIGHT and nothing in the list stands above the
 * first row, neither a header nor top padding.
 */
const layoutOf = (_: unknown, index: number) => ({ length: ROW_HEIGHT, offset: ROW_HEIGHT * index, index });

/** The menu as a list that is searched rather than scrolled. */
export function MenuList() {
  const t = useEditorText();
  const locale = useLocale();
  // Keeps the lists fresh while somebody looks at them.
  useCatalog();
  const lists = useStore(catalogLists);
  const openId = useOpenId();
  const outlet = useTillOutlet();
  const isShop = outlet?.vertical === 'retail';
  const { room: width, place } = useRoom(useWindowDimensions().width);
  const [query, setQuery] = useState('');
  const [askedFilter, setFilter] = useState(ALL);
  const [archived, setArchived] = useState<CatalogItem | null>(null);
  // Until the lists have been read there are no items; MenuEmpty then shows the loading state
  // instead of an empty menu.
  const items = useMemo(() => menuItems(lists?.items ?? [], locale), [lists?.items, locale]);
  const stored = useMenuCategories();
  const categories = useMemo(
    () => stored.map((category) => ({ id: category.id, label: pickCategoryName(category, locale) })),
    [stored, locale],
  );
  // For the rows, which know their category by id alone. An item without a category, or with an id
  // that isn't in here, gets the text for no category.
  const labels = useMemo(() => new Map(categories.map(({ id, label }) => [id, label])), [categories]);
  const filters = useMemo(() => {
    // A special filter is offered if at least one item would be in it, so no such chip leads to an
    // empty list by itself. Categories are offered even when they are empty.
    const special = [
      { id: OUT, label: t('till.soldOut') },
      { id: NOT_SOLD, label: t('menuManager.row.notSellable') },
      { id: ARCHIVED, label: t('menuManager.row.archived') },
    ].filter(({ id }) => items.some((item) => isIn(item, id)));
    return [{ id: ALL, label: t('till.allItems') }, ...categories, ...special];
  }, [items, categories, t]);
  // The last item of its kind may have left.
  const filter = filters.some(({ id }) => id === askedFilter) ? askedFilter : ALL;
  // The deferred value lets typing go ahead of the filtering of a long menu, so the rows may lag
  // behind the field for a moment. Here " Kopi " becomes "kopi"; matchesSearch is given the text
  // in this form.
  const wanted = useDeferredValue(query.trim().toLowerCase());
  // An item has to pass both the filter and the search. Whether a search is on matters to isIn as
  // well, since it brings ingredients into the unfiltered list.
  const shown = useMemo(
    () => items.filter((item) => isIn(item, filter, wanted !== '') && matchesSearch(item, wanted)),
    [items, filter, wanted],
  );
  // The second argument changes with the filter and with the search, the two things by which
  // somebody at the till narrows the rows. The function that comes back turns the tapped item into
  // the one to open.
  const meant = useMeantRow(shown, `${filter} ${wanted}`);
  const isTable = width >= TABLE_FROM;
  const list = useRef<FlatList<CatalogItem>>(null);
  useArrowKeys(list);
  // Archived items don't go to the editor, so no draft has to be left for them. The empty
  // dependencies keep this function the same from draw to draw, which the memo of the rows relies
  // on.
  const open = useCallback((item: CatalogItem) => {
    if (item.archived_at) setArchived(item);
    else leaveEditor(() => editItem(item));
  }, []);
  const openTapped = useCallback((tapped: CatalogItem) => open(meant(tapped)), [open, meant]);
  const toast = useToast();
  const scan = ({ code, wasTyped }: KeyScan) => {
    // A scanner that types like a keyboard has already put its code into the focused field. If
    // that was the search, the code is cut off its end again: "kopi8991" with the code "8991"
    // becomes "kopi".
    if (wasTyped && query.endsWith(code)) setQuery(query.slice(0, -code.length));
    // Any other field is meant to have it, such as the barcode of the open item.
    else if (wasTyped && !takeOutOfName(code)) return;
    // Looks through all items, not just the rows shown, so a scan finds its item whatever the
    // filter is. An unknown code is next offered to the editor as a barcode, and a miss is
    // reported if that doesn't take it.
    const item = itemOfCode(code, items);
    if (item) open(item);
    else if (takeAsBarcode(code)) toast.show(t('menuManager.scannedTpl', { code }), { tone: 'success' });
    else toast.show(t('shop.scanMissTpl', { code }), { tone: 'warn' });
  };
  // The text is worked out for table rows alone, and just when the column is shown. It takes a
  // visible cost and at least one shown item with a cost other than zero.
  const marginOf = useMarginText();
  const commission = useOutletCommission();
  // A column of dashes would say nothing.
  const seesMargins = useCostAccess().visible && shown.some(({ unit_cost_minor }) => unit_cost_minor);
  // Gets a new identity when the open item changes, which makes the list draw its rows again. The
  // memo of MenuRow then skips those whose props are the same: going from one open item to the
  // next changes isOpen for two rows.
  const renderItem = useCallback(
    ({ item }: { item: CatalogItem }) => (
      <MenuRow
        item={item}
        category={labels.get(item.category_id ?? '') ?? t('menuManager.noCategory')}
        isTable={isTable}
        margin={isTable && seesMargins ? marginOf(item) : undefined}
        commission={commission}
        isSoldHere={isSoldAtOutlet(item, outlet)}
        isOpen={item.id === openId}
        onPress={openTapped}
      />
    ),
    [labels, isTable, seesMargins, marginOf, commission, outlet, openId, openTapped, t],
  );
  // A second, lower threshold than that of the table. At 700 the bulk button stands beside the
  // search while the rows still have two lines; at 500 the button moves into the chips, which a
  // shop therefore gets even without any filter to choose.
  const isWide = width >= 600;
  const many = (
    <GhostButton icon={I.Layers} onPress={openBulkAdd}>
      {t('phone.bulkAdd.open')}
    </GhostButton>
  );
  // Shared by both forms of the button, so the test id and the action are the same. It is the
  // quieter one while an item is open.
  const add = { testID: 'menu-create', onPress: startNew, icon: I.Plus };

  return (
    <View {...place} style={styles.list}>
      <View style={styles.head}>
        <ListSearch
          value={query}
          onChange={setQuery}
          label={t('menuManager.search')}
          hint={isWide ? undefined : t('rules.search')}
        />
        {isShop && isWide && openId === null && many}
        {openId !== null ? (
          <GhostButton {...add}>{t('menuManager.create')}</GhostButton>
        ) : (
          <PrimaryCta size="md" {...add} label={t('menuManager.create')} />
        )}
      </View>
      {filters.length > 1 || (isShop && !isWide) ? (
        <ChipRow inset={16} style={styles.chips}>
          {isShop && !isWide && many}
          {filters.map(({ id, label }) => (
            <FilterChip key={id} label={label} active={id === filter} onPress={() => setFilter(id)} />
          ))}
          {categories.length > 0 && (
            <GhostButton icon={I.Pencil} onPress={openCategories}>
              {t('categories.open')}
            </GhostButton>
          )}
        </ChipRow>
      ) : (
        <View style={styles.noChips} />
      )}
      {isTable && shown.length > 0 && <MenuColumns withMargins={seesMargins} />}
      <FlatList
        ref={list}
        data={shown}
        keyExtractor={({ id }) => id}
        renderItem={renderItem}
        getItemLayout={layoutOf}
        ListFooterComponent={
          filter === ALL && wanted === '' && shown.length > 0 ? (
            <View style={styles.more}>
              <StarterMenuButton />
            </View>
          ) : undefined
        }
        initialNumToRender={12}
        windowSize={5}
        keyboardShouldPersistTaps="handled"
        ListEmptyComponent={<MenuEmpty search={query} isFiltered={filter !== ALL} onCreate={startNew} />}
        style={styles.rows}
        contentContainerStyle={styles.rowsEnd}
      />
      <PageScanner onScan={scan} />
      <CategoriesSheet />
      {archived && <ArchivedItemSheet item={archived} onClose={() => setArchived(null)} />}
    </View>
  );
}

/** What is left of an item's price, in percent. */
function useMarginText() {
  const lang = useCurrentLang();
  const outlet = useTillOutlet();
  const menu = useCatalog();
  // Stays the same until outlet, menu or language change, so that it doesn't renew renderItem at
  // every draw. Where asVertical has no answer for the outlet, the margin is reckoned as for
  // 'fnb'.
  return useCallback(
    (item: CatalogItem) =>
      formatPercent1(listMarginPct(item, asVertical(outlet?.vertical) ?? 'fnb', outlet, menu), lang),
    [outlet, menu, lang],
  );
}

/**
 * Decides whether an item belongs under a filter. The order of the checks is part of the rule, as
 * each one relies on those before it.
 */
function isIn(item: CatalogItem, filter: string, isSearching = false): boolean {
  // Archived items and the archived filter belong to each other alone. An archived item is thus in
  // no category and in no search of the whole menu, and everything below deals with items that are
  // still on it.
  if (filter === ARCHIVED || item.archived_at) return filter === ARCHIVED && !!item.archived_at;
  // An ingredient that nobody counts is no part of the menu, but has no other place.
  if (isIngredient(item) && filter === ALL) return isSearching;
  // Ingredients get here as well, because they were held back under the filter for everything
  // only. They count as not sold, and are found under their own category too.
  if (filter === NOT_SOLD) return !item.is_sellable;
  // An item that isn't sold at all is not called sold out, even if a temporary stop is still
  // running on it.
  if (filter === OUT) return item.is_sellable && isTempOutActive(item.temp_out_until);
  return filter === ALL || item.category_id === filter;
}

const styles = StyleSheet.create({
  list: { flex: 1, width: '100%', maxWidth: CONTENT_MAX, paddingTop: 12 },
  head: { flexDirection: 'row', gap: 8, paddingHorizontal: 16 },
  chips: { marginVertical: 12 },
  noChips: { height: 12 },
  rows: { flex: 1 },
  more: { alignItems: 'center', gap: 8, paddingTop: 12 },
  rowsEnd: { paddingHorizontal: 16, paddingBottom: 16 },
});
