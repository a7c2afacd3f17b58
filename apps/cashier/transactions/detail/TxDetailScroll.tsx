/*
 * Lays out the detail's sections in one column that scrolls around the keyboard, with the gaps
 * between them set here rather than by each section.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { KeyboardScrollView } from '../../kit/keyboard/KeyboardScrollView';

export const TxDetailScroll = ({ children }: { children: ReactNode }) => (
  <KeyboardScrollView style={styles.fill} contentContainerStyle={styles.content}>
    {children}
  </KeyboardScrollView>
);

const styles = StyleSheet.create({
  fill: { flex: 1 },
  content: { gap: 20, paddingHorizontal: 16, paddingTop: 12, paddingBottom: 24 },
});
