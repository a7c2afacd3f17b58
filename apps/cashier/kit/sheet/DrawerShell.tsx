/*
 * Lays a panel over its parent, with a dimmed backdrop that calls onDismiss when tapped. It shows
 * for as long as it is rendered.
 */
import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { Backdrop } from '../modal/Backdrop';
import { useThemeOnly } from '../theme/useTheme';

/** A panel along the right edge, as high as the window. */
export function DrawerShell({ onDismiss, children }: { onDismiss: () => void; children: ReactNode }) {
  // The panel leaves 40 free within its bounds of 380 and 760: a window of 1000 gives 760, 600
  // gives 560, and 400 gives 380.
  const { width } = useWindowDimensions();
  const theme = useThemeOnly();
  return (
    <View style={StyleSheet.absoluteFill}>
      <Backdrop color="rgba(15, 23, 42, 0.35)" onPress={onDismiss} />
      <View
        style={[
          styles.panel,
          { width: Math.min(760, Math.max(380, width - 40)), backgroundColor: theme.modalSurface },
        ]}
      >
        {children}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  panel: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    right: 0,
    boxShadow: '-8px 0px 24px rgba(0,0,0,0.18)',
  },
});
