/*
 * Frames the content of a report in a raised card, with an optional heading above it. The title
 * also decides what assistive technology hears: with one the card is a named group, without one it
 * has no role or label.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** One question that a report answers. */
export function ReportCard(props: {
  title?: string;
  testID?: string;
  /**
   * Comes last in the style list, so it overrides the padding, the background and the shadow of
   * the card.
   */
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}) {
  const theme = useThemeOnly();
  return (
    <View
      testID={props.testID}
      role={props.title ? 'group' : undefined}
      aria-label={props.title}
      style={[styles.card, { backgroundColor: theme.surface, boxShadow: theme.liftShadow }, props.style]}
    >
      {props.title && (
        <Text role="heading" style={styles.title}>
          {props.title}
        </Text>
      )}
      {props.children}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { padding: 16, gap: 12, borderRadius: 18 },
  title: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
});
