import { dualStatus, onShelf } from '@meradin/domain/stock/dualUnit';
import type { StockClass } from '@meradin/domain/stock/stockClass';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { fmtQty } from '../kit/format/quantity';
import { I } from '../kit/icons/I';
import { Press } from '../kit/Press';
import { MutedText, SubText, Text } from '../kit/text/Text';
import type { CashierTheme } from '../kit/theme/cashierTheme';
import { useThemeOnly } from '../kit/theme/useTheme';
import { MARKETPLACE_RELEASE } from '../shell/releaseSwitches';
import { entryQuantity, foundInEntry, quantityAfter, useEntry } from './stockDraft';
import { onRecord, type StockRow, type StockSize } from './stockRows';
import { orderedText, piecesOf, stockLine, useStockFigure } from './stockTexts';

export const STOCK_ROW_HEIGHT = 64;

const dotOf = (theme: CashierTheme, kind: StockClass): string | undefined =>
  kind === 'out'
    ? theme.tonesRose.border
    : kind === 'low' || kind === 'recount'
      ? theme.tonesGold.border
      : undefined;

const sizeClass = ({ neverCounted, quantity, minimum, dual }: StockSize): StockClass => {
  if (neverCounted) return 'uncounted';
  const status = dual ? dualStatus(dual) : 'ok';
  if (status !== 'ok') return status;
  if (quantity <= 0) return 'out';
  return minimum !== undefined && quantity <= minimum ? 'low' : 'ok';
};

/** An item, or with `size` one of its sizes below it. Redraws alone when its own figure or entry changes. */
export const StockTableRow = memo(function StockTableRow(props: {
  row: StockRow;
  size?: StockSize;
  selected: boolean;
  expanded: boolean;
  /** What suppliers still owe of it. */
  coming: string;
  onPress: (row: StockRow, size: StockSize | undefined) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { row, size, expanded } = props;
  const hasSizes = !size && row.sizes.length > 1;
  const kind = size ? sizeClass(size) : row.class;
  const state = size
    ? stockLine(t, { ...row, class: kind, minimum: size.minimum ?? null, reason: null, uncounted: 0 }, size)
    : stockLine(t, row);
  // What has come is there, also where nobody has counted what else is.
  const isKnown =
    (size?.quantity ?? row.quantity) > 0 || (size ? !size.neverCounted : row.uncounted < row.sizes.length);
  const quantity = useStockFigure(size?.quantity ?? row.quantity, row.unit, row.minimum);
  const pieces = isKnown ? piecesOf(row, size) : undefined;
  const [figure, unit] = pieces ?? quantity;
  const online = MARKETPLACE_RELEASE.till && !size && row.online;
  const { ordered } = size ?? row;
  const orders = ordered && orderedText(t, ordered);
  const line = [
    pieces && quantity.join(' '),
    state,
    online && t('mkord.till.tileHeld', { n: fmtQty(online) }),
    orders !== state && orders,
    props.coming,
  ]
    .filter(Boolean)
    .join(' · ');
  const name = size ? size.label : row.name;
  const dot = dotOf(theme, kind);
  return (
    <View style={[styles.place, size && styles.indented]}>
      <Press
        label={`${size ? `${row.name} ${name}` : name}, ${line}, ${isKnown ? `${figure} ${unit}` : '—'}`}
        onPress={() => props.onPress(row, size)}
        selected={props.selected}
        expanded={hasSizes ? expanded : undefined}
        style={({ pressed }) => [
          styles.row,
          { backgroundColor: pressed ? theme.chip : theme.surface, boxShadow: theme.liftShadow },
          { borderColor: props.selected ? theme.text : theme.surface },
        ]}
      >
        <View style={[styles.dot, dot ? { backgroundColor: dot } : null]} />
        <View style={styles.texts}>
          <Text numberOfLines={1} style={styles.name}>
            {name}
          </Text>
          <MutedText numberOfLines={2} style={styles.line}>
            {line}
          </MutedText>
        </View>
        {hasSizes && (
          <View style={expanded && styles.turned}>
            <I.ChevronD size={18} color={theme.textMuted} />
          </View>
        )}
        {hasSizes ? null : <Entered row={row} size={size ?? row.sizes[0]!} />}
        <Text style={[styles.figure, !isKnown && { color: theme.textMuted }]}>{isKnown ? figure : '–'}</Text>
        <MutedText numberOfLines={1} style={styles.unit}>
          {isKnown ? unit : ''}
        </MutedText>
      </Press>
    </View>
  );
});

/** What somebody has typed and not yet saved lies over the figure. */
function Entered({ row, size }: { row: StockRow; size: StockSize }) {
  const theme = useThemeOnly();
  const entry = useEntry(size.variantId);
  const there = entry?.intent === 'count' ? onRecord(size) : size.quantity;
  const after = entry ? quantityAfter(entry, there) : null;
  const [weight] = useStockFigure(there, row.unit, row.minimum);
  const weightAfter = useStockFigure(after ?? 0, row.unit, row.minimum);
  const found = entry && foundInEntry(entry);
  const pieces = size.dual && onShelf(size.dual).pieces;
  const before = found && pieces !== undefined ? fmtQty(pieces) : weight;
  const [figure, unit] =
    found && size.dual
      ? [fmtQty(entry.intent === 'waste' ? pieces! - found.pieces : found.pieces), size.dual.label]
      : weightAfter;
  if (!entry || after === null || entryQuantity(entry) === null) return null;
  const tone = entry.isUnsure ? theme.tonesGold : undefined;
  return (
    <View style={[styles.entered, { backgroundColor: tone?.bg ?? theme.chip }]}>
      {!size.neverCounted && (
        <>
          <SubText style={styles.before}>{before}</SubText>
          <I.ArrowR size={16} color={theme.textSub} />
        </>
      )}
      <Text style={[styles.figure, styles.after]}>{figure}</Text>
      <MutedText numberOfLines={1} style={[styles.unit, styles.after]}>
        {unit}
      </MutedText>
    </View>
  );
}

const styles = StyleSheet.create({
  place: { height: STOCK_ROW_HEIGHT, paddingHorizontal: 8, paddingBottom: 4 },
  indented: { paddingLeft: 32 },
  row: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    paddingLeft: 12,
    paddingRight: 12,
    borderWidth: 1.5,
    borderRadius: 16,
  },
  dot: { width: 8, height: 8, borderRadius: 4, marginRight: 8 },
  texts: { flex: 1, minWidth: 0 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  line: { fontSize: 13, lineHeight: 16 },
  turned: { transform: [{ rotate: '180deg' }] },
  figure: {
    minWidth: 44,
    marginLeft: 8,
    textAlign: 'right',
    fontSize: 18,
    lineHeight: 24,
    fontWeight: '700',
    fontVariant: ['tabular-nums'],
  },
  unit: { width: 32, marginLeft: 6, fontSize: 13, lineHeight: 18 },
  // Over the figure that it will replace, on the same right edge.
  entered: {
    position: 'absolute',
    right: 4,
    top: 6,
    bottom: 6,
    zIndex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingLeft: 12,
    paddingRight: 8,
    borderRadius: 11,
  },
  before: { fontSize: 15, lineHeight: 20, fontVariant: ['tabular-nums'] },
  after: { minWidth: 0, marginLeft: 0 },
});
