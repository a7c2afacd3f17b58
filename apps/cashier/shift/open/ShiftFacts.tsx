import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { IconComponent } from '../../kit/icons/I';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** What is known of another shift, between two lines. */
export function ShiftFacts(props: {
  icon: IconComponent;
  summary: string;
  details: readonly string[];
  label?: string;
  /** Nothing stands above it. */
  isFirst?: boolean;
  children?: ReactNode;
}) {
  const theme = useThemeOnly();
  const { icon: Icon, details } = props;
  return (
    <View
      aria-label={props.label}
      style={[styles.row, { borderColor: theme.surfaceBorder }, props.isFirst && styles.first]}
    >
      <Icon size={20} color={theme.textMuted} />
      <View style={styles.texts}>
        <Text numberOfLines={2} style={styles.summary}>
          {props.summary}
        </Text>
        {details.length > 0 && <MutedText style={styles.details}>{details.join(' · ')}</MutedText>}
      </View>
      {props.children}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 80,
    marginTop: 20,
    paddingVertical: 12,
    borderTopWidth: 1,
    borderBottomWidth: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
  },
  first: { marginTop: 0, borderTopWidth: 0 },
  texts: { flex: 1, minWidth: 0 },
  summary: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  details: { fontSize: 12.5, lineHeight: 17 },
});
