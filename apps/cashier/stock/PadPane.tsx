import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { PadScrollView } from '../kit/pad/PadScrollView';
import { useHasOnePane } from '../kit/phone/useHasOnePane';

/** Where figures are typed: what they are about and the keys, and the buttons below, always in sight. */
export function PadPane({ children, foot }: { children: ReactNode; foot: ReactNode }) {
  // Of a sheet it takes only what it needs.
  const fills = !useHasOnePane();
  return (
    <>
      <PadScrollView style={[styles.page, fills && styles.fills]} contentContainerStyle={styles.content}>
        {children}
      </PadScrollView>
      <View style={styles.foot}>{foot}</View>
    </>
  );
}

const styles = StyleSheet.create({
  page: { flexGrow: 0, flexShrink: 1 },
  fills: { flexGrow: 1, flexBasis: 0 },
  content: { gap: 12, paddingHorizontal: 16 },
  foot: { gap: 12, padding: 16, paddingTop: 12, paddingBottom: 12 },
});
