import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryButton } from '../../kit/controls/PrimaryButton';
import { Press } from '../../kit/Press';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

export interface GuestRowAction {
  label: string;
  onPress: () => void;
}

/** A party in the list: when, who, how many, and what to do next. A tap shows what else can be done. */
export function GuestRow(props: {
  testID: string;
  lead: string;
  name: string;
  about: string;
  /** What needs somebody's eye. */
  alert?: { text: string; tone: 'rose' | 'gold' };
  next?: GuestRowAction & { isMain?: boolean };
  isOpen: boolean;
  onToggle?: () => void;
  more: readonly GuestRowAction[];
  trailing?: ReactNode;
}) {
  const theme = useThemeOnly();
  const { lead, name, about, alert, next } = props;
  const tones = { rose: theme.tonesRose.fg, gold: theme.tonesGold.fg };
  return (
    <View style={[styles.item, { borderColor: theme.rowRule }]}>
      <View testID={props.testID} style={styles.row}>
        <Press
          label={[lead, name, about, alert?.text].filter(Boolean).join(', ')}
          selected={props.isOpen}
          onPress={props.onToggle}
          disabled={!props.onToggle}
          style={styles.facts}
        >
          <Text style={styles.lead}>{lead}</Text>
          <View style={styles.who}>
            <Text style={styles.name}>{name}</Text>
            <SubText style={styles.about}>{about}</SubText>
            {alert && (
              <Text style={[styles.about, styles.alert, { color: tones[alert.tone] }]}>{alert.text}</Text>
            )}
          </View>
        </Press>
        {next &&
          (next.isMain ? (
            <View style={styles.next}>
              <PrimaryButton onPress={next.onPress}>{next.label}</PrimaryButton>
            </View>
          ) : (
            <GhostButton onPress={next.onPress} style={styles.next}>
              {next.label}
            </GhostButton>
          ))}
      </View>
      {props.isOpen && props.more.length > 0 && (
        <View style={styles.more}>
          {props.more.map(({ label, onPress }) => (
            <Press
              key={label}
              label={label}
              onPress={onPress}
              style={[
                styles.tile,
                { backgroundColor: theme.chip, flexBasis: props.more.length > 3 ? '46%' : '28%' },
              ]}
            >
              <Text numberOfLines={1} style={styles.tileText}>
                {label}
              </Text>
            </Press>
          ))}
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  item: { gap: 8, paddingVertical: 10, borderBottomWidth: 1 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  facts: { flex: 1, minWidth: 0, flexDirection: 'row', gap: 12, borderRadius: 12 },
  lead: { minWidth: 48, fontSize: 16, lineHeight: 22, fontWeight: '700', fontVariant: ['tabular-nums'] },
  who: { flex: 1, minWidth: 0, gap: 1 },
  name: { fontSize: 16, lineHeight: 22, fontWeight: '700' },
  about: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
  alert: { fontWeight: '600' },
  next: { width: 118 },
  more: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  tile: {
    flexGrow: 1,
    minHeight: 44,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 8,
    borderRadius: 14,
  },
  tileText: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
});
