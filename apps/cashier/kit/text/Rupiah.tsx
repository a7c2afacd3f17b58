import { type StyleProp, StyleSheet, type TextStyle } from 'react-native';
import { fixedStyle } from '../fixedStyle';
import { fmtNum } from '../format/money';
import { useThemeOnly } from '../theme/useTheme';
import { Text } from './Text';

/**
 * An amount among texts. "Rp" is lighter than its figures; a reduction has a true minus sign. Names beside it give way: in a
 * browser it would lose its last digits.
 */
export function Rupiah(props: {
  amount: number;
  /** What it buys, such as "kg". */
  per?: string;
  /** Stands in the place of “Rp”, such as “from”; "" where there is no room for any. */
  symbol?: string | undefined;
  style?: StyleProp<TextStyle>;
  symbolColor?: string;
  /** It has all the room that it needs. */
  uncut?: boolean;
}) {
  const { textMuted } = useThemeOnly();
  const symbol = fixedStyle({ fontWeight: '500', color: props.symbolColor ?? textMuted });
  return (
    <Text
      numberOfLines={1}
      ellipsizeMode={props.uncut ? 'clip' : undefined}
      style={[styles.whole, props.style]}
    >
      {props.amount < 0 && '−'}
      {props.symbol !== '' && <Text style={symbol}>{`${props.symbol ?? 'Rp'} `}</Text>}
      {fmtNum(Math.abs(props.amount))}
      {props.per && <Text style={symbol}>{`/${props.per}`}</Text>}
    </Text>
  );
}

const styles = StyleSheet.create({ whole: { flexShrink: 0 } });
