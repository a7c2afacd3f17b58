import { type ReactNode, useState } from 'react';
import { type LayoutChangeEvent, ScrollView, StyleSheet, View } from 'react-native';
import { PadScrollView } from '../../kit/pad/PadScrollView';
import { useIsSideways } from '../../kit/phone/useIsSideways';
import { openShiftKeyHeight, openShiftOverflows } from './phoneKeyHeight';

/** The button, the distances between the parts, and those between the rows of the pad. */
const FIXED = 52 + 4 * 12 + 3 * 8;

const measure = (set: (height: number) => void) => (event: LayoutChangeEvent) =>
  set(Math.round(event.nativeEvent.layout.height));

/** For one hand: amount, keys and button stay at the foot of the phone, the rest scrolls above them. */
export function PhonePadForm(props: {
  about: ReactNode;
  amount: ReactNode;
  /** Without it nobody counts anything here. */
  keys?: ((keyHeight: number) => ReactNode) | undefined;
  foot: ReactNode;
  testID?: string;
}) {
  const isSideways = useIsSideways();
  const [height, setHeight] = useState(0);
  const [content, setContent] = useState(0);
  const [entry, setEntry] = useState(0);
  const room = { height, rest: entry + FIXED };
  const frame = { testID: props.testID, onLayout: measure(setHeight) };

  const about = (
    <View onLayout={measure(setContent)} style={styles.margins}>
      {props.about}
    </View>
  );
  const amount = (
    <View onLayout={measure(setEntry)} style={styles.entry}>
      {props.amount}
    </View>
  );
  const foot = <View style={[styles.margins, styles.foot]}>{props.foot}</View>;

  if (isSideways && props.keys) {
    return (
      <View {...frame} style={[styles.screen, styles.sideways]}>
        <ScrollView style={styles.screen}>
          {amount}
          {about}
        </ScrollView>
        <View style={styles.screen}>
          <PadScrollView style={styles.screen} contentContainerStyle={styles.keys}>
            {props.keys(openShiftKeyHeight({ height, rest: FIXED, content: 0 }))}
          </PadScrollView>
          {foot}
        </View>
      </View>
    );
  }
  // The keys need the whole height: what they are for can be read below them.
  const isLow = props.keys !== undefined && openShiftOverflows(room);
  return (
    <View {...frame} style={styles.screen}>
      {!isLow && <ScrollView style={styles.above}>{about}</ScrollView>}
      <PadScrollView style={isLow ? styles.above : styles.shrinking}>
        {amount}
        {props.keys && (
          <View style={styles.keys}>{props.keys(openShiftKeyHeight({ ...room, content }))}</View>
        )}
        {isLow && about}
      </PadScrollView>
      {foot}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  sideways: { flexDirection: 'row' },
  above: { flexGrow: 1, flexShrink: 1, flexBasis: 0 },
  shrinking: { flexGrow: 0, flexShrink: 1 },
  margins: { paddingHorizontal: 16 },
  entry: { gap: 12, paddingTop: 12 },
  keys: { paddingTop: 12, paddingHorizontal: 16 },
  foot: { gap: 12, paddingVertical: 12 },
});
