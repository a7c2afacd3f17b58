/*
 * Draws the stock movement report as a list of goods, with the period, outlet and filter in its
 * head. The report is loaded for the chosen period and put in two orders, and the stored
 * showsOnlyLost switch decides which list is shown, what a row tells and whether it can be
 * pressed. A press keeps only the variant id; the row is looked up again at each render, and
 * LossesPane opens for it. GoodsLine builds the words and figures of a row from its moves and
 * reasons.
 */
import { sizedName } from '@meradin/domain/catalog/localizedName';
import { roundQuantity } from '@meradin/domain/stock/stockSnapshot';
import type { StockMovementRow } from '@meradin/wire/reports/stockMovement';
import { useMemo, useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { catalogLists } from '../../catalog/catalogStore';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { FilterChip } from '../../kit/controls/FilterChip';
import { LoadFrame } from '../../kit/load/LoadFrame';
import { Press } from '../../kit/Press';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { SkeletonRows } from '../../kit/settings/SkeletonRows';
import { Rupiah } from '../../kit/text/Rupiah';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useStore } from '../../platform/createStore';
import { PeriodBar } from '../../reports/period/PeriodBar';
import { OutletChoice } from '../../reports/sales/OutletChoice';
import { useShownToday } from '../../reports/sales/shownOutlet';
import { showsOnlyLost, stockDays } from '../../reports/stock/stockLosses';
import { useStockMovement } from '../../reports/stock/useStockMovement';
import { StockWork } from '../StockWork';
import { isWasteReason } from '../stockDraft';
import { stockText } from '../stockTexts';
import { LossesPane } from './LossesPane';
import { MovementSums } from './MovementSums';
import { byWorth, lossOf, lostOnly, MOVE_KINDS, type MoveKind } from './movementRows';

/**
 * The same two kinds that lossOf adds up, so the words of a loss row and its figure speak of the
 * same moves.
 */
const LOSSES: readonly MoveKind[] = ['waste', 'adjustment'];

/** What came, what left and what is missing, in goods and in money. */
export function StockMovementView() {
  const t = useT();
  const isPhone = useIsPhone();
  const locale = useLocale();
  const today = useShownToday();
  const period = stockDays.useChosen(today);
  const { data, savedAt, state, refresh } = useStockMovement(period);
  const onlyLost = useStore(showsOnlyLost);
  const all = useMemo(() => byWorth(data?.rows ?? []), [data]);
  // Built from the list already sorted by worth. Sorting is stable, so losses equal in value and
  // in quantity keep that order.
  const lost = useMemo(() => lostOnly(all), [all]);
  const items = useStore(catalogLists)?.items;
  // Ids of the items that are not sellable: flatMap drops the empty arrays and keeps the rest.
  // Until the catalogue is there the set is empty, and their moves read as sold.
  const used = useMemo(
    () => new Set(items?.flatMap(({ id, is_sellable }) => (is_sellable ? [] : id))),
    [items],
  );
  const isShown = state.kind === 'data';
  // Holds the variant id and not the row, so a refreshed report brings its new figures to the open
  // pane.
  const [chosen, setChosen] = useState('');
  // Looked up among the lost rows only. Turning to all goods, or to a period without this loss,
  // closes the pane though the id is kept, and turning back opens it again.
  const open =
    isShown && onlyLost ? lost.find(({ item_variant_id }) => item_variant_id === chosen) : undefined;
  const close = () => setChosen('');
  // Goes to StockWork as its idle content, and on a phone into the list head as well, but there
  // only while all goods are shown.
  const sums = isShown && data && <MovementSums report={data} />;
  const head = (
    <View style={styles.head}>
      <PeriodBar period={period} today={today} onChoose={stockDays.choose} />
      <OutletChoice />
      <LoadFrame
        testID="report-stockMovement"
        state={state}
        savedAt={savedAt}
        onRetry={refresh}
        skeleton={<SkeletonRows rows={8} height={56} />}
        empty={<MutedText style={styles.empty}>{t('stockMovement.none')}</MutedText>}
      >
        <View style={styles.shown}>
          <View style={styles.chips}>
            <FilterChip
              label={t('stock.filter.all')}
              count={all.length}
              active={!onlyLost}
              onPress={() => showsOnlyLost.set(false)}
            />
            <FilterChip
              label={t('stockMovement.lost')}
              count={lost.length}
              active={onlyLost}
              onPress={() => showsOnlyLost.set(true)}
            />
          </View>
          {isPhone && !onlyLost && sums}
        </View>
      </LoadFrame>
    </View>
  );
  // Keyed by the chosen variant, the pane mounts anew for other goods and carries no state over.
  // The list gets rows only in the 'data' state, and its empty text waits for that too, so nothing
  // is called empty while it still loads. A row is marked by identity, which works because `open`
  // is taken from the very list being shown.
  return (
    <StockWork
      title={t('stock.place.movement')}
      pane={open && <LossesPane key={chosen} row={open} period={period} onClose={close} />}
      paneLabel={open ? sizedName(open.item_name, open.variant_name, locale) : ''}
      onClose={close}
      idle={<View style={styles.pane}>{sums}</View>}
    >
      <FlatList
        data={isShown ? (onlyLost ? lost : all) : []}
        keyExtractor={({ item_variant_id }) => item_variant_id}
        renderItem={({ item }) => (
          <GoodsLine
            row={item}
            isUsed={used.has(item.item_id)}
            tellsLoss={onlyLost}
            selected={item === open}
            onPress={() => setChosen(item.item_variant_id)}
          />
        )}
        ListHeaderComponent={head}
        ListEmptyComponent={
          isShown ? <MutedText style={styles.empty}>{t('stockMovement.noneLost')}</MutedText> : null
        }
        contentContainerStyle={styles.rows}
      />
    </StockWork>
  );
}

/** How it came to what is left, or to what is missing. */
function GoodsLine(props: {
  row: StockMovementRow;
  /** Nobody buys it: it goes into what is sold. */
  isUsed: boolean;
  /** Pressed, it tells of each. */
  tellsLoss: boolean;
  selected: boolean;
  onPress: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { row, isUsed, tellsLoss } = props;
  const { item_name, variant_name, unit, moves } = row;
  const text = (quantity: number) => stockText(t, quantity, unit);
  // Reasons are told in the loss view only; the full list keeps to the kinds of move.
  const told = tellsLoss ? row.reasons : [];
  const because = told.map(
    ({ reason, qty }) =>
      `${isWasteReason(reason) ? t(`stock.reason.${reason}`) : reason} ${text(Number(qty))}`,
  );
  // Waste stands below zero and its reasons above, so adding them leaves the waste that no reason
  // accounts for: −3 + 2 = −1. With no reasons told it is the whole of the waste.
  const unexplained = told.reduce((left, { qty }) => left + Number(qty), Number(moves.waste?.qty ?? 0));
  // Gives the words for one kind, or an empty array that flatMap drops when nothing moved.
  const moved = (kind: MoveKind) => {
    // Sums of decimals can miss zero by a hair: −0.3 + 0.1 + 0.2 is not exactly 0 in floating
    // point. So the rest is rounded before it is held against zero.
    const quantity = kind === 'waste' ? roundQuantity(unexplained) : Number(moves[kind]?.qty ?? 0);
    if (quantity === 0) return [];
    // A count can find more or less than expected, so this kind shows its sign. The others show
    // only their size, as the label already says which way the goods went.
    if (kind === 'adjustment') {
      const sign = quantity < 0 ? '−' : '+';
      return `${t('stockMovement.kind.adjustment')} ${sign}${text(Math.abs(quantity))}`;
    }
    const label = t(kind === 'sold' && isUsed ? 'stockMovement.used' : `stockMovement.kind.${kind}`);
    return `${label} ${text(Math.abs(quantity))}`;
  };
  const loss = lossOf(row);
  // Without a closing figure the stock is unknown, which is said in words and not as 0.
  const left = moves.closing ? text(Number(moves.closing.qty)) : t('stock.class.uncounted');
  // Money is shown only above zero, so a loss without a cost has its quantity alone.
  const value = tellsLoss ? loss.value : (moves.closing?.value_minor ?? 0);
  const kinds = tellsLoss ? LOSSES : MOVE_KINDS;
  // Reasons come first, then what is left of the waste and the adjustment. If no part has anything
  // to say, the goods are said not to have moved.
  const line = [...because, ...kinds.flatMap(moved)].join(' · ') || t('stockMovement.still');
  const name = sizedName(item_name, variant_name, locale);
  const look = [styles.row, { backgroundColor: theme.surface, boxShadow: theme.liftShadow }];
  const content = (
    <>
      <View style={styles.texts}>
        <Text numberOfLines={1} style={styles.name}>
          {name}
        </Text>
        <MutedText style={styles.note}>{line}</MutedText>
      </View>
      <View style={styles.end}>
        <Text style={styles.figure}>{tellsLoss ? text(loss.quantity) : left}</Text>
        {value > 0 && <Rupiah amount={value} style={[styles.note, { color: theme.textMuted }]} />}
      </View>
    </>
  );
  // Rows of the full list are plain views, so `selected` and `onPress` matter in the loss view
  // only.
  if (!tellsLoss) return <View style={look}>{content}</View>;
  return (
    <Press
      label={[name, text(loss.quantity), line].join(', ')}
      selected={props.selected}
      onPress={props.onPress}
      style={[look, { borderColor: props.selected ? theme.text : theme.surface }]}
    >
      {content}
    </Press>
  );
}

/**
 * The row has a transparent border as wide as the coloured one, so choosing it changes the colour
 * without shifting the text.
 */
const styles = StyleSheet.create({
  head: { gap: 8, paddingTop: 12, paddingBottom: 4 },
  shown: { gap: 8 },
  chips: { flexDirection: 'row', gap: 8 },
  pane: { paddingTop: 12, paddingHorizontal: 12 },
  rows: { gap: 6, paddingHorizontal: 12, paddingBottom: 24 },
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 14,
    paddingVertical: 8,
    borderWidth: 1.5,
    borderColor: 'transparent',
    borderRadius: 16,
  },
  texts: { flex: 1, minWidth: 0, gap: 1 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  note: { fontSize: 13, lineHeight: 17, fontVariant: ['tabular-nums'] },
  end: { alignItems: 'flex-end' },
  figure: { fontSize: 16, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
  empty: { paddingVertical: 48, paddingHorizontal: 24, fontSize: 15, lineHeight: 21, textAlign: 'center' },
});
