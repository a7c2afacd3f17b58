import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { fmtNum } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { StockRow, StockSize } from '../stockRows';
import { leftText, stockLine } from '../stockTexts';
import { costOf, lackOf, openLine, type ReceiveLine, receivedOf } from './deliveries';
import { cameFigure, dearText, lineNote } from './receiveTexts';

export const RECEIVE_ROW_HEIGHT = 60;

/** What came of one size. */
export const ReceiveRow = memo(function ReceiveRow(props: {
  line: ReceiveLine;
  selected: boolean;
  showsCosts: boolean;
  /** What suppliers still owe of it. */
  coming: string;
  sellsFor: number | undefined;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { line, selected } = props;
  const came = receivedOf(line);
  const cost = props.showsCosts ? costOf(line) : undefined;
  const above = props.showsCosts && !lackOf(line) && dearText(t, line, props.sellsFor);
  const note = [above, lineNote(t, line), props.coming].filter(Boolean).join(' · ');
  const hasCome = came > 0 || lackOf(line) !== null;
  const [figure, unit] = cameFigure(t, line);
  const isShort = line.owed !== undefined && came < line.owed.quantity;
  const tone = lackOf(line) ? theme.tonesRose : isShort || line.was || above ? theme.tonesGold : undefined;
  return (
    <View style={styles.place}>
      <Press
        label={[line.name, `${figure} ${unit}`, note].filter(Boolean).join(', ')}
        selected={selected}
        onPress={() => openLine(line.key)}
        style={({ pressed }) => [
          styles.row,
          { backgroundColor: pressed ? theme.chip : theme.surface, boxShadow: theme.liftShadow },
          { borderColor: selected ? theme.text : theme.surface },
        ]}
      >
        <View style={[styles.dot, tone && { backgroundColor: tone.border }]} />
        <View style={styles.texts}>
          <Text numberOfLines={1} style={styles.name}>
            {line.name}
          </Text>
          {note !== '' && (
            <Text numberOfLines={1} style={[styles.note, { color: tone?.fg ?? theme.textMuted }]}>
              {note}
            </Text>
          )}
        </View>
        <Text style={[styles.figure, !hasCome && { color: theme.textMuted }]}>{hasCome ? figure : '–'}</Text>
        <MutedText numberOfLines={1} style={styles.unit}>
          {hasCome ? unit : ''}
        </MutedText>
        {props.showsCosts && (
          <Text style={[styles.cost, cost === undefined && { color: theme.textMuted }]}>
            {cost === undefined || came === 0 ? '–' : fmtNum(cost)}
          </Text>
        )}
      </Press>
    </View>
  );
});

/** Goods that may have come: a press opens their line. */
export const PickRow = memo(function PickRow(props: {
  row: StockRow;
  size: StockSize;
  name: string;
  coming: string;
  onPick: (row: StockRow, size: StockSize) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { row, size, name } = props;
  const isOut = !size.neverCounted && size.quantity <= 0;
  const left = leftText(t, row, size);
  const state = size.neverCounted ? t('stock.class.uncounted') : isOut ? t('stock.class.out') : left;
  const isTold = row.sizes.length > 1 || size.neverCounted || isOut;
  const note = [isTold ? state : `${left} · ${stockLine(t, row)}`, props.coming].filter(Boolean).join(' · ');
  return (
    <View style={styles.place}>
      <Press
        label={`${name}, ${note}`}
        onPress={() => props.onPick(row, size)}
        style={({ pressed }) => [
          styles.row,
          { backgroundColor: pressed ? theme.chip : theme.surface, boxShadow: theme.liftShadow },
          { borderColor: theme.surface },
        ]}
      >
        <View style={styles.dot} />
        <View style={styles.texts}>
          <Text numberOfLines={1} style={styles.name}>
            {name}
          </Text>
          <MutedText numberOfLines={1} style={styles.note}>
            {note}
          </MutedText>
        </View>
        <I.Plus size={20} color={theme.textSub} />
      </Press>
    </View>
  );
});

const styles = StyleSheet.create({
  place: { height: RECEIVE_ROW_HEIGHT, paddingHorizontal: 8, paddingBottom: 4 },
  row: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: 12,
    borderWidth: 1.5,
    borderRadius: 16,
  },
  dot: { width: 8, height: 8, borderRadius: 4, marginRight: 8 },
  texts: { flex: 1, minWidth: 0, gap: 1 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  note: { fontSize: 13, lineHeight: 17 },
  figure: {
    marginLeft: 8,
    fontSize: 18,
    lineHeight: 24,
    fontWeight: '700',
    fontVariant: ['tabular-nums'],
    textAlign: 'right',
  },
  unit: { width: 48, marginLeft: 6, fontSize: 13, lineHeight: 18 },
  cost: {
    minWidth: 76,
    fontSize: 15,
    lineHeight: 20,
    fontWeight: '700',
    fontVariant: ['tabular-nums'],
    textAlign: 'right',
  },
});
