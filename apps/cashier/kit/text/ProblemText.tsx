import type { ReactNode } from 'react';
import type { StyleProp, TextStyle } from 'react-native';
import { useThemeOnly } from '../theme/useTheme';
import { Text } from './Text';

/** What went wrong, which is read out at once. Nothing as long as there is nothing to say. */
export function ProblemText({ style, children }: { style?: StyleProp<TextStyle>; children: ReactNode }) {
  const { tonesRose } = useThemeOnly();
  if (!children) return null;
  return (
    <Text role="alert" style={[style, { color: tonesRose.fg }]}>
      {children}
    </Text>
  );
}
