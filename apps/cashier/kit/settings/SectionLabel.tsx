/*
 * Sets a heading with an optional element at its right and an optional caption on the line below.
 * The heading takes the free width, which pushes `right` to the end.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { MutedText, SubText } from '../text/Text';

/** The heading above a group of cards. */
export function SectionLabel(props: {
  children: string;
  right?: ReactNode;
  /**
   * Halves the space above, from 24 to 12, for a label with no group before it.
   */
  first?: boolean;
  caption?: string;
}) {
  return (
    <View style={[styles.section, props.first && styles.first]}>
      <View style={styles.line}>
        <SubText role="heading" style={styles.label}>
          {props.children}
        </SubText>
        {props.right}
      </View>
      {props.caption && <MutedText style={styles.caption}>{props.caption}</MutedText>}
    </View>
  );
}

const styles = StyleSheet.create({
  section: { paddingTop: 24, paddingBottom: 8, paddingHorizontal: 4, gap: 2 },
  first: { paddingTop: 12 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  label: { flex: 1, fontSize: 14, lineHeight: 20, fontWeight: '700' },
  caption: { fontSize: 13, lineHeight: 18 },
});
