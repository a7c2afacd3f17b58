import { memo, type ReactNode, useDeferredValue, useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { dismissOnDrag } from '../../kit/keyboard/dismissOnDrag';
import { CONTENT_MAX } from '../../kit/theme/spacing';
import type { SpendingRow } from './spendingRows';

/** So far the list is drawn beyond what is in sight, and so far it moves before more is drawn. */
const BEYOND = 1_000;
const STEP = 300;

/**
 * Rows that know their places, of which only those about the sight are drawn. A slow tablet keeps up with a fast finger,
 * since each step draws a few new ones and touches no other.
 */
export function EntryList(props: {
  rows: readonly SpendingRow[];
  /** Scrolls along where it would leave the rows no room; at most as high as `BEYOND`. */
  head?: ReactNode;
  /** Rows are drawn anew only when this or the row is another. */
  renderRow: (row: SpendingRow) => ReactNode;
  footer: ReactNode;
}) {
  const { rows, renderRow } = props;
  const { height } = useWindowDimensions();
  const [step, setStep] = useState(0);
  // What is in sight comes first.
  const beyond = useDeferredValue(BEYOND, 0);
  const from = indexAt(rows, step * STEP - beyond);
  const to = indexAt(rows, (step + 1) * STEP + height + beyond);
  return (
    <ScrollView
      onScroll={({ nativeEvent }) => setStep(Math.floor(Math.max(0, nativeEvent.contentOffset.y) / STEP))}
      scrollEventThrottle={16}
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode={dismissOnDrag}
      contentContainerStyle={styles.content}
    >
      {props.head}
      <View style={{ height: endOf(rows.at(-1)) }}>
        {rows.slice(from, to + 1).map((row) => (
          <Placed key={row.key} row={row} renderRow={renderRow} />
        ))}
      </View>
      {props.footer}
    </ScrollView>
  );
}

const Placed = memo(function Placed(props: { row: SpendingRow; renderRow: (row: SpendingRow) => ReactNode }) {
  return <View style={[styles.placed, { top: props.row.offset }]}>{props.renderRow(props.row)}</View>;
});

const endOf = (row: SpendingRow | undefined) => (row ? row.offset + row.height : 0);

/** The row at a height, or the nearest. */
function indexAt(rows: readonly SpendingRow[], y: number): number {
  let low = 0;
  let high = rows.length - 1;
  while (low < high) {
    const middle = Math.ceil((low + high) / 2);
    if (rows[middle]!.offset <= y) low = middle;
    else high = middle - 1;
  }
  return low;
}

const styles = StyleSheet.create({
  content: { width: '100%', maxWidth: CONTENT_MAX, paddingHorizontal: 16, paddingBottom: 16 },
  placed: { position: 'absolute', left: 0, right: 0 },
});
