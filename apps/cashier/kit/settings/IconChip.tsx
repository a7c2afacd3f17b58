/*
 * Centres its children on a square in the background colour of a tone, 40 wide unless told
 * otherwise. The corner radius stays 12 at any size, so a chip of 24 would be a circle.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useThemeOnly } from '../theme/useTheme';
import { type SettingsTone, toneTokens } from './settingsTone';

/** A tinted square that holds an icon. */
export function IconChip(props: { children: ReactNode; tone?: SettingsTone; size?: number }) {
  const theme = useThemeOnly();
  const size = props.size ?? 40;
  return (
    <View
      style={{
        width: size,
        height: size,
        borderRadius: 12,
        alignItems: 'center',
        justifyContent: 'center',
        backgroundColor: toneTokens(theme, props.tone).bg,
      }}
    >
      {props.children}
    </View>
  );
}
