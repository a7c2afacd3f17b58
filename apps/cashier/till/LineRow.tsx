/*
 * Draws one order line: the stepper, the name with an optional detail, and the line's gross
 * amount. The row keeps no state; a step goes from `LineStepper` to the cart and comes back as a
 * new `line`. `sent` only travels on to the stepper, where it takes the buttons away.
 */
import { lineGross } from '@meradin/domain';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { fmtNum } from '../kit/format/money';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import type { CartLine } from '../order/cartLine';
import { LineStepper } from './LineStepper';
import { lineDetail } from './lineDetail';

/**
 * `memo` compares props by identity, so a changed line must arrive as a new object, or the row
 * keeps showing the old quantity and amount. The first row goes without the rule that parts it
 * from a row above.
 */
export const LineRow = memo(function LineRow(props: { line: CartLine; first: boolean; sent: boolean }) {
  const { line } = props;
  const theme = useThemeOnly();
  const detail = lineDetail(line);
  return (
    <View style={[styles.row, !props.first && { borderTopWidth: 1, borderColor: theme.rowRule }]}>
      <LineStepper line={line} fixed={props.sent} />
      <View style={styles.texts}>
        <Text numberOfLines={2} style={styles.name}>
          {line.name}
        </Text>
        {detail !== '' && (
          <Text numberOfLines={2} style={[styles.detail, { color: theme.textMuted }]}>
            {detail}
          </Text>
        )}
      </View>
      <Text style={styles.amount}>{fmtNum(lineGross(line))}</Text>
    </View>
  );
});

const styles = StyleSheet.create({
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 3 },
  texts: { flex: 1, minWidth: 0 },
  name: { fontSize: 15, lineHeight: 19, fontWeight: '600' },
  detail: { fontSize: 12.5, lineHeight: 16, fontWeight: '500' },
  amount: { fontSize: 15, lineHeight: 19, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
