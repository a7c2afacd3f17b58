/*
 * Draws a grid of prices and reports taps by row name and column key; the price data comes in
 * through props. With room, `PriceTable` puts `Header` above `Rows` with all columns; when narrow
 * with several columns, chips pick the one column that `Rows` gets. `Rows` looks up the cell of
 * each row and column, lays the typed number over the active one and hands the result to `Figure`.
 * The only state kept here is which chip is chosen; `active` and `typed` belong to the caller.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { SelectChip } from '../../kit/controls/SelectChip';
import { fmtNum } from '../../kit/format/money';
import { Press } from '../../kit/Press';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { PriceCell, PriceColumn, PriceRow } from './priceRows';

export interface PriceTableProps {
  columns: readonly PriceColumn[];
  /**
   * The name is a row's React key, what `active.row` is compared with and what the callbacks
   * report, so two rows must not share one.
   */
  rows: readonly PriceRow[];
  /** One class at a time. */
  narrow: boolean;
  /** The figure that is being typed. */
  active?: { row: string; column: string } | null;
  /** What is typed there so far. */
  typed?: number | null;
  /**
   * Gets the row's name and the column's key. Dashes and closed rows never call it.
   */
  onCell: (row: string, column: string) => void;
  /**
   * Without it the names are plain text instead of buttons.
   */
  onRow?: (row: string) => void;
}

/** Prices of an hour: a row for each tariff, a column for each class, and what members pay. */
export function PriceTable({ columns, narrow, ...table }: PriceTableProps) {
  // A position, not a key: if the columns change, the choice stays on the same place in the list.
  const [chosen, setChosen] = useState(0);
  const theme = useThemeOnly();
  // A single column needs no chips, so it gets the full layout even when narrow, and its label
  // still shows in the header.
  if (!narrow || columns.length === 1) {
    return (
      <View>
        <Header columns={columns} />
        <Rows {...table} columns={columns} shown={columns} />
      </View>
    );
  }
  // Falls back to the first column when the list has become shorter than the chosen position. The
  // narrow layout needs at least one column.
  const open = columns[chosen] ?? columns[0]!;
  return (
    <View>
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        contentContainerStyle={styles.chips}
        style={[styles.chipBar, { borderColor: theme.rowRule }]}
      >
        {columns.map(({ key, label }, index) => (
          <SelectChip key={key} label={label} selected={key === open.key} onPress={() => setChosen(index)} />
        ))}
      </ScrollView>
      <Rows {...table} columns={columns} shown={[open]} />
    </View>
  );
}

/**
 * The sign is put in front of the absolute amount, so -5000 is a minus before the text for 5000.
 * Zero would get a plus, but `Header` leaves out an offset of zero.
 */
const signed = (amount: number) => `${amount < 0 ? '−' : '+'}${fmtNum(Math.abs(amount))}`;

function Header({ columns }: Pick<PriceTableProps, 'columns'>) {
  const theme = useThemeOnly();
  return (
    <View style={[styles.header, { borderColor: theme.rowRule }]}>
      <View style={styles.name} />
      {columns.map(({ key, label, offset }) => (
        <View key={key} style={styles.column}>
          <Text numberOfLines={1} style={styles.label}>
            {label}
          </Text>
          {offset ? <MutedText style={[styles.sub, styles.figures]}>{signed(offset)}</MutedText> : null}
        </View>
      ))}
    </View>
  );
}

/**
 * `shown` are the columns to draw, `columns` the full list that gives each cell its place. `shown`
 * must hold the very objects of `columns`, since they are found by identity.
 */
function Rows(props: Omit<PriceTableProps, 'narrow'> & { shown: readonly PriceColumn[] }) {
  const t = useT();
  const theme = useThemeOnly();
  const { rows, columns, shown, active, onRow } = props;
  return rows.map((row, index) => {
    const texts = (
      <View style={styles.texts}>
        <Text style={styles.tariff}>{row.name}</Text>
        <MutedText style={styles.sub}>{row.when}</MutedText>
      </View>
    );
    return (
      <View
        key={row.name}
        style={[styles.row, index < rows.length - 1 && styles.rule, { borderColor: theme.rowRule }]}
      >
        {onRow ? (
          <Press label={`${row.name}, ${row.when}`} onPress={() => onRow(row.name)} style={styles.name}>
            {texts}
          </Press>
        ) : (
          <View style={styles.name}>{texts}</View>
        )}
        {row.cells === null ? (
          <MutedText style={styles.closed}>{t('rental.tarif.closed')}</MutedText>
        ) : (
          shown.map((column) => {
            // Cells stand in the order of all columns. With columns A, B, C and only C shown, the
            // place is 2; the position within `shown` would be 0 and give the price of A.
            const cell = row.cells?.[columns.indexOf(column)];
            const isActive = active?.row === row.name && active.column === column.key;
            return (
              <Figure
                key={column.key}
                label={`${row.name}, ${column.label}`}
                cell={cell && isActive && props.typed != null ? { ...cell, amount: props.typed } : cell}
                active={isActive}
                onPress={() => props.onCell(row.name, column.key)}
              />
            );
          })
        )}
      </View>
    );
  });
}

/**
 * A missing cell or a null amount becomes a dash that can't be pressed, while 0 is a price like
 * any other. The old price is struck through only where it differs: 45000 with `was` 40000 shows
 * both, with `was` 45000 just one.
 */
function Figure(props: { label: string; cell?: PriceCell; active: boolean; onPress: () => void }) {
  const theme = useThemeOnly();
  const { cell, active } = props;
  if (!cell || cell.amount === null) {
    return <MutedText style={[styles.column, styles.none]}>—</MutedText>;
  }
  const amount = fmtNum(cell.amount);
  return (
    <Press
      label={`${props.label}: ${amount}`}
      selected={active}
      onPress={props.onPress}
      style={[styles.column, styles.cell, active && { borderColor: theme.text, backgroundColor: theme.chip }]}
    >
      <Text
        style={[styles.amount, styles.figures, cell.isOwn ? styles.own : { color: theme.textSub }]}
        numberOfLines={1}
      >
        {amount}
      </Text>
      {cell.was !== undefined && cell.was !== cell.amount && (
        <MutedText style={[styles.was, styles.figures]}>{fmtNum(cell.was)}</MutedText>
      )}
    </Press>
  );
}

/**
 * Header and figures share `column`, and the names share `name`, which keeps them aligned. The
 * transparent border of `cell` reserves its width, so nothing moves when a figure becomes active.
 */
const styles = StyleSheet.create({
  chipBar: { flexGrow: 0, borderBottomWidth: 1 },
  chips: { gap: 8, paddingVertical: 12 },
  header: { flexDirection: 'row', alignItems: 'center', minHeight: 56, borderBottomWidth: 1 },
  row: { flexDirection: 'row', alignItems: 'center', minHeight: 68 },
  rule: { borderBottomWidth: 1 },
  name: { flex: 2, minWidth: 120 },
  texts: { gap: 2, paddingVertical: 10, paddingRight: 8 },
  tariff: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  column: { flex: 1, minWidth: 92, alignItems: 'flex-end', paddingRight: 10 },
  label: { fontSize: 14, lineHeight: 18, fontWeight: '600' },
  sub: { fontSize: 13, lineHeight: 18 },
  cell: {
    minHeight: 52,
    justifyContent: 'center',
    borderWidth: 1.5,
    borderColor: 'transparent',
    borderRadius: 12,
  },
  amount: { fontSize: 20, lineHeight: 25, fontWeight: '600' },
  own: { fontWeight: '700' },
  figures: { fontVariant: ['tabular-nums'] },
  was: { fontSize: 13, lineHeight: 16, textDecorationLine: 'line-through' },
  none: { textAlign: 'right', fontSize: 18 },
  closed: { flex: 3, textAlign: 'right', paddingRight: 10, fontSize: 14 },
});
