import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

/** As wide as its content, and in the middle of a row that is higher. */
export const PillFrame = (props: { fill: string; height: number; testID?: string; children: ReactNode }) => (
  <View style={styles.place}>
    <View
      testID={props.testID}
      style={[
        styles.pill,
        {
          backgroundColor: props.fill,
          minHeight: props.height,
          borderRadius: props.height / 2,
          paddingHorizontal: props.height > 28 ? 12 : 10,
        },
      ]}
    >
      {props.children}
    </View>
  </View>
);

const styles = StyleSheet.create({
  place: { flexDirection: 'row', alignItems: 'center' },
  pill: { flexDirection: 'row', alignItems: 'center', gap: 6 },
});
