import type { ReactNode } from 'react';
import { ScrollView, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';

/** Choices beside each other. Those that find no room are swiped to, out to the edge of what the row stands in. */
export function ChipRow(props: {
  /** The way from that edge to the first and the last one. */
  inset?: number;
  style?: StyleProp<ViewStyle>;
  testID?: string;
  children: ReactNode;
}) {
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      testID={props.testID}
      style={[styles.row, props.style]}
      contentContainerStyle={[styles.chips, { paddingHorizontal: props.inset ?? 0 }]}
    >
      {props.children}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  row: { flexGrow: 0, flexShrink: 0 },
  chips: { alignItems: 'center', gap: 8 },
});
