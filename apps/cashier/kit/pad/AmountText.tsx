import type { StyleProp, TextStyle } from 'react-native';
import { Text } from '../text/Text';
import { useThemeOnly } from '../theme/useTheme';

/** A big figure, whose "Rp" steps back behind it. */
export function AmountText({
  children,
  size,
  style,
}: {
  children: string;
  size: number;
  style?: StyleProp<TextStyle>;
}) {
  const { textMuted } = useThemeOnly();
  const [, sign, figures = children] = /^(\D?)Rp (.*)$/.exec(children) ?? [];
  const symbol = {
    fontSize: Math.round(size * 0.56),
    letterSpacing: 0,
    color: textMuted,
    fontFamily: 'Inter_500Medium',
  };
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
        style,
      ]}
    >
      {sign}
      {figures !== children && <Text style={symbol}>Rp </Text>}
      {figures}
    </Text>
  );
}
