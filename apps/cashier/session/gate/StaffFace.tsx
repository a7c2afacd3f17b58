/*
 * Draws a person's initials on a disc in the colours of their tone. It is hidden from screen
 * readers, so whoever uses it must give the name.
 */
import { View } from 'react-native';
import { Text } from '../../kit/text/Text';
import type { CashierTheme } from '../../kit/theme/cashierTheme';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { RosterStaff, RosterTone } from './rosterStaff';

/**
 * Holds functions, since the theme is known only while rendering.
 */
const colours: Record<RosterTone, (theme: CashierTheme) => { bg: string; fg: string }> = {
  // Red is kept for what goes wrong.
  merah: (theme) => ({ bg: theme.surfaceBorder, fg: theme.textSub }),
  navy: (theme) => theme.tonesNavy,
  gold: (theme) => theme.tonesGold,
  success: (theme) => theme.tonesGreen,
};

export function StaffFace({
  staff,
  size = 56,
}: {
  staff: Pick<RosterStaff, 'initials' | 'tone'>;
  size?: number;
}) {
  // The letters follow the disc, not the system's font size: a disc of 56 gets 16.8.
  const { bg, fg } = colours[staff.tone](useThemeOnly());
  return (
    <View
      aria-hidden
      style={{
        width: size,
        height: size,
        flexShrink: 0,
        borderRadius: size / 2,
        alignItems: 'center',
        justifyContent: 'center',
        backgroundColor: bg,
      }}
    >
      <Text allowFontScaling={false} style={{ color: fg, fontSize: size * 0.3, fontWeight: '700' }}>
        {staff.initials}
      </Text>
    </View>
  );
}
