import type { ReactNode } from 'react';
import { ScrollView, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Gradient } from '../Gradient';

const FADE = 24;

/** Choices beside each other. Those that find no room are swiped to, out to the edge of what the row stands in. */
export function ChipRow(props: {
  /** The way from that edge to the first and the last one. */
  inset?: number;
  /** The ground that it runs out into, where something stands beside it. */
  fadesInto?: string | undefined;
  style?: StyleProp<ViewStyle>;
  testID?: string;
  children: ReactNode;
}) {
  const { fadesInto: ground } = props;
  const row = (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      testID={props.testID}
      style={[styles.row, !ground && props.style]}
      contentContainerStyle={[
        styles.chips,
        { paddingHorizontal: props.inset ?? 0 },
        ground !== undefined && { paddingRight: FADE },
      ]}
    >
      {props.children}
    </ScrollView>
  );
  if (!ground) return row;
  return (
    <View style={props.style}>
      {row}
      <Gradient direction="right" colors={[`${ground}00`, ground]} style={styles.fade} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexGrow: 0, flexShrink: 0 },
  chips: { alignItems: 'center', gap: 8 },
  fade: { position: 'absolute', top: 0, bottom: 0, right: 0, width: FADE, pointerEvents: 'none' },
});
