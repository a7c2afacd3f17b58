/*
 * Draws report rows as a scrolling list that shows the columns with room and keeps the others
 * behind a tap. `fitColumns` measures every row's text and picks the columns; what it leaves out
 * becomes `hidden`, and each `TableRow` gets both sets. The table itself holds the key of the open
 * row, so opening one closes another. On wider screens the headings travel through the list as an
 * item of their own, which lets them stick while `head` scrolls away. One `CellContext` serves
 * measuring and drawing, so widths fit the text that is drawn.
 */
import { type ReactElement, useCallback, useMemo, useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useShownClock } from '../sales/shownOutlet';
import { type CellContext, type Column, cellText, type FittedColumn, fitColumns } from './columns';
import { PaperRow } from './PaperRow';

/** What a row leads to. */
export interface RowLead<Row> {
  /**
   * A translation key, put through `context.t` on the button of an opened row.
   */
  label: string;
  /**
   * Called by a tap on the row itself when no column is hidden, otherwise by the button inside the
   * opened row.
   */
  open: (row: Row) => void;
  /** Without it each row has one. */
  has?: (row: Row) => boolean;
}

export interface ReportTableProps<Row> {
  rows: readonly Row[];
  /**
   * The first names the row and the last is its main figure; both stay at any width. Labels must
   * differ, since they serve as React keys and tell shown columns from hidden ones.
   */
  columns: readonly Column<Row>[];
  /**
   * Must be unique and stable: it is the list's key and also what remembers the open row.
   * 'headings' is taken by the headings item.
   */
  keyOf: (row: Row) => string;
  /** A second line below the first text, for what belongs to it. */
  noteOf?: ((row: Row) => string | undefined) | undefined;
  /** Says why a row has no figures. */
  idleText?: ((row: Row) => string | undefined) | undefined;
  lead?: RowLead<Row> | undefined;
  /** More may follow the last row. */
  onEnd?: (() => void) | undefined;
  /** What phones show beside the name; the last column without it. */
  phoneFigure?: Column<Row> | undefined;
  /** A heading above the first of each group. */
  groupOf?: ((row: Row) => string) | undefined;
}

/**
 * Memoised because the object is a dependency of the column fitting: a new one on each render
 * would measure all rows again.
 */
export function useCellContext(): CellContext {
  const t = useT();
  const lang = useCurrentLang();
  const offsetMin = useShownClock().utcOffsetMin;
  return useMemo(() => ({ t, lang, offsetMin }), [t, lang, offsetMin]);
}

/** Beside the rows: their margins within the table and those of the tray. */
const MARGINS = 72;

/**
 * As many columns as there is room for; the others are a tap away. A phone has the first and the last one, and no
 * headings.
 */
export function ReportTable<Row>({
  room,
  isPhone,
  head,
  ...props
}: ReportTableProps<Row> & {
  /** The width of the tray. */
  room: number;
  isPhone: boolean;
  /** Scrolls away above the rows. */
  head: ReactElement;
}) {
  const { rows, columns, keyOf, lead } = props;
  const context = useCellContext();
  // A key and not an index, so the same row stays open when rows are added or sorted anew.
  const [open, setOpen] = useState<string | null>(null);
  const phoneFigure = isPhone ? props.phoneFigure : undefined;
  // With a room of 0 nothing fits beyond the first and last column, which `fitColumns` keeps
  // regardless; that is how a phone gets its two. Elsewhere a tray of 600 leaves 528 for columns.
  const shown = useMemo(() => {
    const kept = phoneFigure ? [...columns.slice(0, 1), phoneFigure] : columns;
    return fitColumns(kept, rows, isPhone ? 0 : room - MARGINS, context);
  }, [columns, phoneFigure, rows, isPhone, room, context]);
  // Compared by label because `fitColumns` returns copies with a width, so the objects themselves
  // would not match. A column meant for the file alone is left out here too, or a tap would reveal
  // it.
  const hidden = useMemo(
    () =>
      columns.filter(({ label, onlyInFile }) => !onlyInFile && !shown.some((each) => each.label === label)),
    [columns, shown],
  );
  // The updater form reads the current key, so the callback needs no dependencies. The key of the
  // open row closes it; another key takes its place.
  const toggle = useCallback((key: string) => setOpen((now) => (now === key ? null : key)), []);
  // `head` is the list's child 0, so headings at `items[0]` are child 1, the number that
  // `stickyHeaderIndices` wants. Without rows there are no headings either.
  const items: (Row | 'headings')[] = isPhone || rows.length === 0 ? [...rows] : ['headings', ...rows];
  return (
    <FlatList
      data={items}
      keyExtractor={(row) => (row === 'headings' ? 'headings' : keyOf(row as Row))}
      ListHeaderComponent={head}
      stickyHeaderIndices={items[0] === 'headings' ? [1] : []}
      extraData={open}
      initialNumToRender={24}
      onEndReached={props.onEnd}
      renderItem={({ item, index }) => {
        if (item === 'headings') return <Headings columns={shown} context={context} />;
        const row = item as Row;
        const key = keyOf(row);
        const before = items[index - 1];
        const group = props.groupOf?.(row);
        // Compares with the row just before, so rows must come sorted by group: A, A, B gives
        // headings above the first and third, but A, B, A would show A twice.
        const isNewGroup =
          group !== undefined &&
          (before === undefined || before === 'headings' || props.groupOf?.(before as Row) !== group);
        // The spread comes first so that the fitted `columns` replace the full ones. Where
        // headings are shown they hold index 0, so no row counts as first and the headings bring
        // the rounded top. A tap unfolds hidden columns if there are some, and otherwise follows
        // the lead.
        return (
          <TableRow
            {...props}
            row={row}
            columns={shown}
            hidden={hidden}
            context={context}
            isPhone={isPhone}
            isFirst={index === 0}
            isLast={index === items.length - 1}
            isOpen={open === key}
            group={isNewGroup ? group : undefined}
            onPress={hidden.length > 0 ? () => toggle(key) : lead && (() => lead.open(row))}
          />
        );
      }}
      contentContainerStyle={styles.list}
    />
  );
}

/**
 * The name takes up spare room and gives way when it is short; figures keep their measured width.
 * Headings and rows both use this, which keeps them in line.
 */
const flexOf = (at: number) => (at === 0 ? styles.first : styles.figure);

/**
 * The outer view paints the frame's colour behind the rounded corners, so that rows passing below
 * the stuck headings don't show through there.
 */
function Headings<Row>(props: { columns: readonly FittedColumn<Row>[]; context: CellContext }) {
  const theme = useThemeOnly();
  return (
    <View style={{ backgroundColor: theme.frameBg }}>
      <View
        style={[styles.row, styles.headings, { backgroundColor: theme.surface, borderColor: theme.rowRule }]}
      >
        {props.columns.map(({ label, width }, at) => (
          <Text
            key={label}
            numberOfLines={1}
            style={[styles.heading, flexOf(at), { color: theme.textSub, minWidth: width, flexBasis: width }]}
          >
            {props.context.t(label)}
          </Text>
        ))}
      </View>
    </View>
  );
}

/**
 * `columns` is narrowed here from all columns to those that fit. `group` is set just on the row
 * that starts a group.
 */
interface TableRowProps<Row> extends ReportTableProps<Row> {
  row: Row;
  columns: readonly FittedColumn<Row>[];
  hidden: readonly Column<Row>[];
  context: CellContext;
  isPhone: boolean;
  isFirst: boolean;
  isLast: boolean;
  isOpen: boolean;
  group: string | undefined;
  onPress: (() => void) | undefined;
}

/**
 * An idle row keeps its name, leaves the middle cells blank and puts the idle text in the last
 * one: with four columns that reads name, '', '', idle text. Being amiss outranks idleness in the
 * choice of colour.
 */
function TableRow<Row>({
  row,
  columns,
  hidden,
  context,
  isPhone,
  isOpen,
  lead,
  ...props
}: TableRowProps<Row>) {
  const theme = useThemeOnly();
  const idle = props.idleText?.(row);
  const note = props.noteOf?.(row);
  // With hidden columns a tap unfolds the row, so it works even where `has` denies the lead;
  // without them the tap is the lead, and `has` decides. An idle row takes no tap in either case.
  const canPress = props.onPress && !idle && (hidden.length > 0 || !lead?.has || lead.has(row));
  return (
    <PaperRow isFirst={props.isFirst} isLast={props.isLast}>
      {props.group !== undefined && <SubText style={styles.group}>{props.group}</SubText>}
      <Press
        disabled={!canPress}
        onPress={props.onPress}
        expanded={hidden.length > 0 ? isOpen : undefined}
        style={[styles.row, isPhone && styles.tall]}
      >
        {columns.map((column, at) => (
          <View
            key={column.label}
            style={[
              flexOf(at),
              { minWidth: isPhone ? 0 : column.width, flexBasis: isPhone ? 'auto' : column.width },
            ]}
          >
            {column.heat && <Heat of={column.heat(row)} />}
            <Text
              numberOfLines={at === 0 && isPhone ? 2 : 1}
              style={[
                styles.cell,
                at > 0 && styles.right,
                (at === 0 || at === columns.length - 1) && styles.strong,
                {
                  color: column.isAmiss?.(row)
                    ? theme.tonesRose.fg
                    : idle || (at > 0 && at < columns.length - 1)
                      ? theme.textSub
                      : theme.text,
                },
              ]}
            >
              {idle && at > 0 ? (at === columns.length - 1 ? idle : '') : cellText(column, row, context)}
            </Text>
            {at === 0 && note ? (
              <MutedText numberOfLines={2} style={styles.note}>
                {note}
              </MutedText>
            ) : null}
          </View>
        ))}
      </Press>
      {isOpen && (
        <View style={styles.more}>
          {hidden.map((column) => (
            <View key={column.label} style={styles.pair}>
              <SubText style={styles.note}>{context.t(column.label)}</SubText>
              <Text style={[styles.cell, styles.right, styles.shrink]}>{cellText(column, row, context)}</Text>
            </View>
          ))}
          {lead && (lead.has?.(row) ?? true) && (
            <GhostButton icon={I.ArrowR} onPress={() => lead.open(row)} style={styles.lead}>
              {context.t(lead.label)}
            </GhostButton>
          )}
        </View>
      )}
    </PaperRow>
  );
}

/**
 * Lies behind the figure because it is drawn before the text and positioned absolutely. `of` runs
 * from 0 to 1, so 0.5 gives an opacity of 0.225 and 1 gives 0.45.
 */
function Heat({ of }: { of: number }) {
  const theme = useThemeOnly();
  return <View style={[styles.heat, { backgroundColor: theme.tonesGreen.fg, opacity: of * HOTTEST }]} />;
}

/** Deeper, and nobody could read the figure in it. */
const HOTTEST = 0.45;

/**
 * The side paddings of `list` (16) and `row` (20), taken twice, make the 72 of `MARGINS`; change
 * them together, or columns are fitted to the wrong room. `tall` must follow `row` in a style
 * array to override its height and padding.
 */
const styles = StyleSheet.create({
  heat: { position: 'absolute', top: -4, bottom: -4, left: 10, right: -6, borderRadius: 8 },
  list: { paddingHorizontal: 16, paddingBottom: 24 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 44,
    paddingHorizontal: 20,
    paddingVertical: 8,
  },
  tall: { minHeight: 60, gap: 12, paddingHorizontal: 16 },
  headings: { borderBottomWidth: 1, borderTopLeftRadius: 18, borderTopRightRadius: 18 },
  heading: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
  group: { paddingTop: 14, paddingHorizontal: 20, fontSize: 13, lineHeight: 18, fontWeight: '700' },
  first: { flexGrow: 1, flexShrink: 1 },
  figure: { flexGrow: 0, flexShrink: 0, textAlign: 'right' },
  cell: { fontSize: 14.5, lineHeight: 20, fontWeight: '500', fontVariant: ['tabular-nums'] },
  right: { textAlign: 'right' },
  strong: { fontWeight: '700' },
  note: { fontSize: 13, lineHeight: 17 },
  more: { gap: 6, paddingHorizontal: 20, paddingBottom: 14 },
  pair: { flexDirection: 'row', justifyContent: 'space-between', gap: 16 },
  shrink: { flexShrink: 1 },
  lead: { marginTop: 6, alignSelf: 'flex-start' },
});
