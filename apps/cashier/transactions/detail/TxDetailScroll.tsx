import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { KeyboardScrollView } from '../../kit/keyboard/KeyboardScrollView';
import { useIsPhone } from '../../kit/phone/useIsPhone';

export function TxDetailScroll({ children }: { children: ReactNode }) {
  const side = useIsPhone() ? 16 : 24;
  return (
    <KeyboardScrollView
      style={styles.fill}
      contentContainerStyle={[styles.content, { paddingHorizontal: side }]}
    >
      {children}
    </KeyboardScrollView>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  content: { gap: 20, paddingTop: 16, paddingBottom: 24 },
});
