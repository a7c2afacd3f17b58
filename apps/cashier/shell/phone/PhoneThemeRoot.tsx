import { Fragment, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Gradient } from '../../kit/Gradient';
import { PHONE_FRAME_GRADIENT } from '../../kit/theme/phonePalettes';
import { useThemeOnly } from '../../kit/theme/useTheme';

/**
 * Draws its children anew in each scheme: they read the phone's colours while they draw. What must outlast that lives
 * in stores.
 */
export function PhoneThemeRoot({ children }: { children: ReactNode }) {
  const { scheme } = useThemeOnly();
  const backdrop = PHONE_FRAME_GRADIENT[scheme];
  return (
    <Fragment key={scheme}>
      {backdrop && (
        <View testID="phone-glass-backdrop" style={styles.backdrop}>
          <Gradient colors={backdrop} direction="diagonal" style={styles.fill} />
        </View>
      )}
      {children}
    </Fragment>
  );
}

const styles = StyleSheet.create({
  backdrop: { position: 'absolute', inset: 0, pointerEvents: 'none' },
  fill: { flex: 1 },
});
