import type { StyleProp, TextStyle } from 'react-native';
import { Text } from '../text/Text';
import { useThemeOnly } from '../theme/useTheme';

/** A big figure; its "Rp" and its unit step back behind it. */
export function AmountText(props: { children: string; size: number; style?: StyleProp<TextStyle> }) {
  const { size, children } = props;
  const theme = useThemeOnly();
  const small = Math.round(size * 0.56);
  const beside = {
    fontFamily: 'Inter_500Medium',
    fontSize: small,
    // Otherwise the small text moves the figure off the middle.
    lineHeight: small,
    letterSpacing: 0,
    color: theme.textMuted,
  };
  const [, sign, symbol, figure = children, unit] = /^([^\dR]?)(Rp )?(\S+)( .+)?$/.exec(children) ?? [];
  return (
    <Text
      numberOfLines={1}
      adjustsFontSizeToFit
      style={[
        {
          fontFamily: 'PlusJakartaSans_800ExtraBold',
          fontSize: size,
          lineHeight: Math.round(size * 1.3),
          letterSpacing: size * -0.02,
        },
        props.style,
      ]}
    >
      {sign}
      {symbol && <Text style={beside}>{symbol}</Text>}
      {figure}
      {unit && <Text style={beside}>{unit}</Text>}
    </Text>
  );
}
