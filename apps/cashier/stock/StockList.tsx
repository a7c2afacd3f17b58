import { pickName } from '@meradin/domain/catalog/localizedName';
import { useCallback, useDeferredValue, useEffect, useMemo, useRef, useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { catalogLists } from '../catalog/catalogStore';
import { useLocale, useT } from '../i18n/I18nProvider';
import { ChipRow } from '../kit/controls/ChipRow';
import { FilterChip } from '../kit/controls/FilterChip';
import { SearchBox } from '../kit/form/SearchBox';
import { I } from '../kit/icons/I';
import { Press } from '../kit/Press';
import { useIsPhone } from '../kit/phone/useIsPhone';
import { releaseFocus } from '../kit/releaseFocus';
import { CameraScanSheet, type ScanOutcome } from '../kit/scan/CameraScanSheet';
import { PageScanner } from '../kit/scan/PageScanner';
import { MutedText } from '../kit/text/Text';
import { CONTENT_MAX } from '../kit/theme/spacing';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useToast } from '../kit/toast/useToast';
import { useArrowKeys } from '../platform/arrowKeys';
import { useStore } from '../platform/createStore';
import { useOnItsWay } from './receive/useOnItsWay';
import { StockEmpty } from './StockEmpty';
import { STOCK_ROW_HEIGHT, StockTableRow } from './StockTableRow';
import { StockWays } from './StockWays';
import { findByCode, isIn, type StockFilter, type StockRow, type StockSize } from './stockRows';

interface Line {
  key: string;
  row: StockRow;
  size?: StockSize;
}

const FILTERS: readonly StockFilter[] = ['all', 'short', 'uncounted'];
/** Fewer are seen at a glance. */
const MANY = 20;

export function StockList(props: {
  rows: readonly StockRow[];
  chosenId: string | undefined;
  onChoose: (row: StockRow, size: StockSize | undefined) => void;
  /** Hears which rows are left to go through. */
  onShown: (rows: readonly StockRow[]) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const toast = useToast();
  const coming = useOnItsWay();
  const isPhone = useIsPhone();
  const { rows, chosenId, onChoose, onShown } = props;
  const [query, setQuery] = useState('');
  const [filter, setFilter] = useState<StockFilter>('all');
  const [category, setCategory] = useState('');
  const categories = useCategoriesOf(rows);
  const inCategory = useMemo(
    () => (category === '' ? rows : rows.filter(({ categoryId }) => categoryId === category)),
    [rows, category],
  );
  const [toggled, setToggled] = useState<ReadonlySet<string>>(new Set());
  const [scanning, setScanning] = useState(false);
  const list = useRef<FlatList<Line>>(null);
  useArrowKeys(list);

  const wanted = useDeferredValue(query.trim().toLowerCase());
  const shown = useMemo(
    () => inCategory.filter((row) => isIn(row, filter) && (wanted === '' || matches(row, wanted))),
    [inCategory, filter, wanted],
  );
  useEffect(() => onShown(shown), [shown, onShown]);

  // What a filter is about may lie in a size: there they are open, unless somebody closes them.
  const isOpen = (row: StockRow) => toggled.has(row.itemId) !== (filter !== 'all');
  const lines = shown.flatMap((row): Line[] => {
    const whole = { key: row.itemId, row };
    if (row.sizes.length < 2 || !isOpen(row)) return [whole];
    return [whole, ...row.sizes.map((size) => ({ key: size.variantId, row, size }))];
  });

  const press = useCallback(
    (row: StockRow, size: StockSize | undefined) => {
      if (size || row.sizes.length < 2) return onChoose(row, size);
      setToggled((before) => {
        const after = new Set(before);
        if (!after.delete(row.itemId)) after.add(row.itemId);
        return after;
      });
    },
    [onChoose],
  );

  function open(code: string): ScanOutcome {
    const found = findByCode(rows, code);
    if (!found) return { kind: 'warn', message: t('stock.scan.unknownTpl', { code: code.trim() }) };
    setScanning(false);
    setFilter('all');
    setCategory('');
    if (found.size) {
      setQuery('');
      // What is typed next is how many there are, not the next search.
      releaseFocus();
      onChoose(found.row, found.size);
    } else {
      setQuery(found.row.name);
      setToggled(new Set([found.row.itemId]));
    }
    return { kind: 'opened' };
  }

  const scan = (code: string) => {
    const outcome = open(code);
    if (outcome.kind === 'warn') toast.show(outcome.message, { tone: 'warn' });
  };

  const chips = [
    ...FILTERS.map((id) => (
      <FilterChip
        key={id}
        label={t(`stock.filter.${id}`)}
        count={inCategory.filter((row) => isIn(row, id)).length}
        active={filter === id}
        dot={id === 'short' ? theme.tonesGold.border : undefined}
        onPress={() => setFilter(id)}
      />
    )),
    ...categories.map(({ id, name }) => (
      <FilterChip
        key={id}
        label={name}
        active={category === id}
        onPress={() => setCategory(category === id ? '' : id)}
      />
    )),
  ];
  return (
    <View style={styles.list}>
      <View style={[styles.head, isPhone && styles.narrow]}>
        {isPhone && <StockWays />}
        <View style={[styles.search, !isPhone && styles.beside]}>
          <SearchBox
            value={query}
            onChange={setQuery}
            onSubmit={() => findByCode(rows, query) && open(query)}
            label={t('stock.search')}
          />
          {isPhone && (
            <Press
              label={t('scan.title')}
              onPress={() => setScanning(true)}
              style={[styles.scan, { backgroundColor: theme.surface }]}
            >
              <I.Scan />
            </Press>
          )}
        </View>
        <ChipRow style={styles.strip}>{chips}</ChipRow>
      </View>
      <FlatList
        ref={list}
        data={lines}
        keyExtractor={({ key }) => key}
        renderItem={({ item: { row, size } }) => (
          <StockTableRow
            row={row}
            size={size}
            selected={chosenId !== undefined && chosenId === ownSize(row, size)?.variantId}
            expanded={isOpen(row)}
            coming={coming(size ? [size] : row.sizes, row.unit)}
            onPress={press}
          />
        )}
        getItemLayout={(_, index) => ({ length: STOCK_ROW_HEIGHT, offset: STOCK_ROW_HEIGHT * index, index })}
        initialNumToRender={14}
        windowSize={7}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.rows}
        ListEmptyComponent={
          rows.length === 0 ? (
            <StockEmpty />
          ) : (
            <MutedText style={styles.empty}>{t('stock.noneFound')}</MutedText>
          )
        }
      />
      {/* The pad of what is chosen hears its own. */}
      {chosenId === undefined && <PageScanner onScan={({ code }) => scan(code)} />}
      <CameraScanSheet open={scanning} onClose={() => setScanning(false)} onCode={open} />
    </View>
  );
}

/** Of many goods, the categories that they are in, in the order of the menu. */
function useCategoriesOf(rows: readonly StockRow[]): { id: string; name: string }[] {
  const all = useStore(catalogLists, (lists) => lists?.categories);
  const locale = useLocale();
  return useMemo(() => {
    const used = new Set(rows.map(({ categoryId }) => categoryId));
    const found = (all ?? []).filter(({ id }) => used.has(id));
    if (rows.length <= MANY || found.length < 2) return [];
    return found
      .sort((a, b) => a.display_order - b.display_order)
      .map((category) => ({ id: category.id, name: pickName(category, locale) }));
  }, [rows, all, locale]);
}

/** Of an item without sizes, its only one. */
const ownSize = (row: StockRow, size: StockSize | undefined) =>
  size ?? (row.sizes.length === 1 ? row.sizes[0] : undefined);

const matches = (row: StockRow, wanted: string): boolean =>
  row.name.toLowerCase().includes(wanted) ||
  [row, ...row.sizes].some(({ codes }) => codes.some((code) => code.includes(wanted)));

const styles = StyleSheet.create({
  list: { flex: 1, minHeight: 0, width: '100%', maxWidth: CONTENT_MAX },
  head: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, padding: 8 },
  narrow: { flexDirection: 'column', flexWrap: 'nowrap', paddingVertical: 12 },
  search: { height: 44, flexDirection: 'row', gap: 8 },
  beside: { flexGrow: 1, flexBasis: 180, maxWidth: '100%' },
  scan: { width: 44, height: 44, borderRadius: 14, alignItems: 'center', justifyContent: 'center' },
  strip: { maxWidth: '100%' },
  rows: { paddingBottom: 84 },
  empty: { paddingTop: 64, paddingHorizontal: 24, fontSize: 15, lineHeight: 21, textAlign: 'center' },
});
