import { fmtNum } from '../kit/format/money';
import { Text } from '../kit/text/Text';

/** Widths of the big face, in parts of its size. */
const DIGIT = 0.69;
const DOT = 0.3;
/** "Rp " beside it, in parts of its own size. */
const SYMBOL = 1.6;

/** A big figure that shrinks to its room: a browser can't fit texts by itself. */
export function FittedAmount(props: {
  amount: number;
  size: number;
  lineHeight: number;
  room: number;
  color?: string;
  /** Of "Rp", which is left out without it. */
  symbolColor?: string;
  /** Of "Rp" beside the figures. */
  symbolScale?: number;
}) {
  const { symbolColor, symbolScale = 0.56 } = props;
  const minus = props.amount < 0 ? '−' : '';
  const figures = fmtNum(Math.abs(props.amount));
  const width = [...minus, ...figures].reduce(
    (sum, sign) => sum + (sign === '.' ? DOT : DIGIT),
    symbolColor ? SYMBOL * symbolScale : 0,
  );
  const size = Math.floor(Math.min(props.size, props.room / width));
  const symbolSize = Math.round(size * symbolScale);
  return (
    <Text
      numberOfLines={1}
      // It fills its room as it is: a larger one would lose its last digits.
      allowFontScaling={false}
      style={{
        fontFamily: 'PlusJakartaSans_800ExtraBold',
        fontSize: size,
        lineHeight: props.lineHeight,
        letterSpacing: size * (size > 80 ? -0.035 : -0.02),
        ...(props.color && { color: props.color }),
      }}
    >
      {minus}
      {symbolColor && (
        <Text
          allowFontScaling={false}
          style={{
            fontFamily: 'Inter_600SemiBold',
            fontSize: symbolSize,
            // Otherwise the small text moves the figures off the middle.
            lineHeight: symbolSize,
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
