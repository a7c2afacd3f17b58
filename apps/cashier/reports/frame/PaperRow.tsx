/*
 * Draws one row of a joined sheet: the first rounds the top corners, the last rounds the bottom
 * ones, and the others end in a rule. A single row is both first and last, so it gets all four
 * corners and no rule.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** One of several that lie on one sheet of paper. */
export function PaperRow(props: { isFirst: boolean; isLast: boolean; children: ReactNode }) {
  const theme = useThemeOnly();
  return (
    <View
      style={[
        { backgroundColor: theme.surface },
        props.isFirst && styles.top,
        props.isLast ? styles.bottom : [styles.ruled, { borderColor: theme.rowRule }],
      ]}
    >
      {props.children}
    </View>
  );
}

const styles = StyleSheet.create({
  top: { borderTopLeftRadius: 18, borderTopRightRadius: 18 },
  bottom: { borderBottomLeftRadius: 18, borderBottomRightRadius: 18 },
  ruled: { borderBottomWidth: 1 },
});
