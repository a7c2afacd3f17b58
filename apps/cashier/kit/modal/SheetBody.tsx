import { type ReactNode, useState } from 'react';
import { StyleSheet, type ViewStyle } from 'react-native';
import { KeyboardScrollView } from '../keyboard/KeyboardScrollView';
import { useThemeOnly } from '../theme/useTheme';

/** The scrolling part of a sheet. Lines show where its content is cut. */
export function SheetBody({ padding, children }: { padding?: ViewStyle | false; children: ReactNode }) {
  const theme = useThemeOnly();
  const [contentHeight, setContentHeight] = useState(0);
  const [height, setHeight] = useState(0);
  const cut = contentHeight > height + 1;
  return (
    <KeyboardScrollView
      style={[styles.body, { borderColor: cut ? theme.surfaceBorder : 'transparent' }]}
      contentContainerStyle={[padding, padding && cut && styles.belowLine]}
      onContentSizeChange={(_width, next) => setContentHeight(next)}
      onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
    >
      {children}
    </KeyboardScrollView>
  );
}

const styles = StyleSheet.create({
  belowLine: { paddingTop: 12 },
  body: { flexGrow: 0, flexShrink: 1, borderTopWidth: 1, borderBottomWidth: 1 },
});
