/*
 * Draws a count as a small pill in the colours its caller passes. It draws a zero as well, so
 * callers leave the badge out themselves.
 */
import { StyleSheet, View } from 'react-native';
import { Text } from '../../kit/text/Text';

/**
 * Keeps the pill narrow: 99 is shown as "99", 100 as "99+".
 */
export const shownCount = (count: number) => (count > 99 ? '99+' : `${count}`);

export function CountBadge(props: { count: number; fill: string; ink: string; testID?: string }) {
  return (
    <View testID={props.testID} style={[styles.badge, { backgroundColor: props.fill }]}>
      <Text allowFontScaling={false} style={[styles.count, { color: props.ink }]}>
        {shownCount(props.count)}
      </Text>
    </View>
  );
}

/**
 * With minWidth equal to height, a single digit sits in a circle.
 */
const styles = StyleSheet.create({
  badge: {
    minWidth: 18,
    height: 18,
    borderRadius: 9,
    paddingHorizontal: 5,
    alignItems: 'center',
    justifyContent: 'center',
  },
  count: { fontSize: 11, lineHeight: 14, fontWeight: '700' },
});
