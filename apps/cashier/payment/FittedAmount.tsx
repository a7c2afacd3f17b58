import type { StyleProp, TextStyle } from 'react-native';
import { fmtNum } from '../kit/format/money';
import { Text } from '../kit/text/Text';

/** Widths of the big face, in parts of its size. */
const DIGIT = 0.69;
const DOT = 0.3;
const SYMBOL = 0.9;

/** A big figure that shrinks to its room: a browser can't fit texts by itself. */
export function FittedAmount(props: {
  amount: number;
  size: number;
  room: number;
  color?: string;
  /** Of "Rp", which is left out without it. */
  symbolColor?: string;
  /** Of "Rp" beside the figures. */
  symbolScale?: number;
  style?: StyleProp<TextStyle>;
}) {
  const { symbolColor, symbolScale = 0.56 } = props;
  const figures = fmtNum(props.amount);
  const width = [...figures].reduce(
    (sum, sign) => sum + (sign === '.' ? DOT : DIGIT),
    symbolColor ? SYMBOL * (symbolScale / 0.56) : 0,
  );
  const size = Math.floor(Math.min(props.size, props.room / width));
  return (
    <Text
      numberOfLines={1}
      style={[
        {
          fontFamily: 'PlusJakartaSans_800ExtraBold',
          fontSize: size,
          lineHeight: Math.round(props.size * 1.1),
          letterSpacing: size * -0.02,
        },
        props.color ? { color: props.color } : null,
        props.style,
      ]}
    >
      {symbolColor && (
        <Text
          style={{
            fontFamily: 'Inter_600SemiBold',
            fontSize: Math.round(size * symbolScale),
            letterSpacing: 0,
            color: symbolColor,
          }}
        >
          {'Rp '}
        </Text>
      )}
      {figures}
    </Text>
  );
}
