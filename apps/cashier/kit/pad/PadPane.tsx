import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useHasOnePane } from '../phone/useHasOnePane';
import { useIsSideways } from '../phone/useIsSideways';
import { PadScrollView } from './PadScrollView';

interface PadPaneProps {
  children: ReactNode;
  keys: ReactNode;
  /** What can wait until something was typed. */
  below?: ReactNode;
  foot: ReactNode;
  /** A whole page also on the phone, with its buttons at the lower edge. False: a sheet in a wide window, too. */
  isPage?: boolean;
}

/** Where figures are typed: what they are about and the keys, and the buttons below, always in sight. */
export function PadPane({ below, isPage, ...props }: PadPaneProps) {
  const hasOnePane = useHasOnePane();
  // Of a sheet it takes only what it needs.
  const fills = isPage ?? !hasOnePane;
  // A phone on its side has room for the keys beside them only.
  const isSideways = useIsSideways();
  return (
    <>
      <PadScrollView style={[styles.page, fills && styles.fills]} contentContainerStyle={styles.content}>
        <View style={isSideways ? styles.columns : styles.parts}>
          <View style={[styles.parts, isSideways && styles.column]}>
            {props.children}
            {isSideways && below}
          </View>
          <View style={isSideways && styles.column}>{props.keys}</View>
          {!isSideways && below}
        </View>
      </PadScrollView>
      <View style={styles.foot}>{props.foot}</View>
    </>
  );
}

const styles = StyleSheet.create({
  page: { flexGrow: 0, flexShrink: 1 },
  fills: { flexGrow: 1, flexBasis: 0 },
  content: { paddingHorizontal: 16 },
  parts: { gap: 12 },
  columns: { flexDirection: 'row', gap: 16 },
  column: { flex: 1 },
  foot: { gap: 12, padding: 16, paddingTop: 12, paddingBottom: 12 },
});
