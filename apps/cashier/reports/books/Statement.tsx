/*
 * Renders statement rows as a scrolling list in which headings, accounts and totals share one line
 * layout. Statement decides for each row whether it can be pressed, whether it is the chosen one
 * and whether the screen has room for all its amounts; Line only draws the result. The choice
 * itself is held by the parent, which gets an account code through onChoose and passes it back as
 * `chosen`.
 */
import type { ReactElement } from 'react';
import { FlatList, StyleSheet } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { fmtColumn } from '../../kit/format/money';
import { Press } from '../../kit/Press';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { PaperRow } from '../frame/PaperRow';

/** An account, the heading of some, or what they come to. */
export interface StatementRow {
  /**
   * Identifies the row in the list, so it has to be unique across headings, accounts and totals
   * together.
   */
  key: string;
  kind: 'head' | 'account' | 'total';
  name: string;
  /**
   * Only a row with a code can be pressed or chosen.
   */
  code?: string;
  /** Money, or two columns of it. */
  amounts: readonly (number | null)[];
}

/** The lines of a statement; an account leads to what is behind it. */
export function Statement(props: {
  rows: readonly StatementRow[];
  /**
   * Compared with the code of a row, not with its key.
   */
  chosen: string | null;
  /**
   * When undefined, no line can be pressed.
   */
  onChoose: ((account: string) => void) | undefined;
  head: ReactElement;
  /** Keys of what the columns are called. A phone has room for one: the side on which an account stands. */
  sides: readonly string[];
}) {
  const { rows, chosen, onChoose, sides } = props;
  const isPhone = useIsPhone();
  // extraData is needed because FlatList skips rendering when its props are unchanged: a new
  // choice leaves `rows` as it was, and the old line would stay marked. Sides are passed on only
  // for a phone with more than one column; otherwise each line shows all its amounts.
  return (
    <FlatList
      data={rows}
      keyExtractor={({ key }) => key}
      ListHeaderComponent={props.head}
      extraData={chosen}
      renderItem={({ item, index }) => (
        <Line
          row={item}
          sides={isPhone && sides.length > 1 ? sides : undefined}
          isFirst={index === 0}
          isLast={index === rows.length - 1}
          isChosen={item.code !== undefined && item.code === chosen}
          onPress={item.code && onChoose ? () => onChoose(item.code!) : undefined}
        />
      )}
      contentContainerStyle={styles.list}
    />
  );
}

function Line(props: {
  row: StatementRow;
  sides: readonly string[] | undefined;
  isFirst: boolean;
  isLast: boolean;
  isChosen: boolean;
  onPress: (() => void) | undefined;
}) {
  const theme = useThemeOnly();
  const t = useT();
  const { sides } = props;
  const { kind, name, code, amounts } = props.row;
  // The first amount that is neither null nor 0: [null, 500] gives 1. With none, as in [0, 0],
  // findIndex returns -1 and the first column is taken.
  const side = Math.max(0, amounts.findIndex(Boolean));
  const isStrong = kind !== 'account';
  // The border is there on each line and merely transparent when not chosen, so choosing moves
  // nothing. A null amount stays blank while 0 shows a dash. With `sides` set, one amount is left,
  // and an account also names its column below the figure.
  return (
    <PaperRow isFirst={props.isFirst} isLast={props.isLast}>
      <Press
        disabled={!props.onPress}
        onPress={props.onPress}
        selected={props.isChosen}
        style={[
          styles.row,
          kind === 'total' && styles.total,
          { borderColor: props.isChosen ? theme.text : 'transparent' },
        ]}
      >
        {code && <MutedText style={styles.code}>{code}</MutedText>}
        <Text style={[styles.name, isStrong && styles.strong, kind === 'total' && styles.large]}>{name}</Text>
        {(sides ? [amounts[side] ?? null] : amounts).map((amount, at) => (
          <Text
            // biome-ignore lint/suspicious/noArrayIndexKey: columns have nothing but their place
            key={at}
            style={[styles.amount, isStrong && styles.strong, kind === 'total' && styles.large]}
          >
            {amount === null ? '' : amount === 0 ? '–' : fmtColumn(amount)}
            {sides && kind === 'account' && (
              <MutedText style={styles.side}>{`\n${t(sides[side]!)}`}</MutedText>
            )}
          </Text>
        ))}
      </Press>
    </PaperRow>
  );
}

const styles = StyleSheet.create({
  list: { paddingHorizontal: 16, paddingBottom: 24 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    minHeight: 44,
    paddingVertical: 8,
    paddingHorizontal: 18,
    borderWidth: 2,
    borderRadius: 16,
  },
  total: { minHeight: 52 },
  code: { width: 48, fontSize: 13, lineHeight: 18, fontVariant: ['tabular-nums'] },
  name: { flex: 1, minWidth: 0, fontSize: 15, lineHeight: 20, fontWeight: '500' },
  amount: {
    minWidth: 92,
    fontSize: 15,
    lineHeight: 20,
    fontWeight: '500',
    fontVariant: ['tabular-nums'],
    textAlign: 'right',
  },
  side: { fontSize: 13, lineHeight: 18 },
  strong: { fontWeight: '700' },
  large: { fontSize: 16.5 },
});
