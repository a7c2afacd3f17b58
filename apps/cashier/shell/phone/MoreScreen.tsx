import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Text } from '../../kit/text/Text';
import { usePhoneTheme } from '../../kit/theme/phoneTheme';
import { APP_VERSION } from '../update/appVersion';
import { PhoneUpdateMoreRow } from '../update/PhoneUpdateMoreRow';
import { MoreRow } from './MoreRow';
import type { MoreGroup } from './moreGroups';

/** Leads to all that has no tab of its own. */
export function MoreScreen(props: {
  groups: readonly MoreGroup[];
  badges?: Partial<Record<string, number>>;
  onOpen: (id: string) => void;
  /** Stands above the groups. */
  children?: ReactNode;
}) {
  const pt = usePhoneTheme();
  const card = [styles.card, { backgroundColor: pt.surface, boxShadow: pt.liftShadow }];
  return (
    <ScrollView style={[styles.tray, { backgroundColor: pt.bg }]} contentContainerStyle={styles.page}>
      <PhoneUpdateMoreRow style={card} />
      {props.children}
      {props.groups.map(({ title, items }) => (
        <View key={title} role="group" aria-label={title}>
          <Text style={[styles.group, { color: pt.ink60 }]}>{title}</Text>
          <View style={card}>
            {items.map((item, index) => (
              <MoreRow
                key={item.id}
                item={item}
                isFirst={index === 0}
                badge={props.badges?.[item.id]}
                onPress={() => props.onOpen(item.id)}
              />
            ))}
          </View>
        </View>
      ))}
      <Text style={[styles.version, { color: pt.ink40 }]}>v{APP_VERSION}</Text>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  tray: { borderTopLeftRadius: 22, borderTopRightRadius: 22 },
  page: { padding: 16, paddingBottom: 24, gap: 20 },
  group: { fontSize: 13, lineHeight: 18, fontWeight: '600', marginBottom: 8, marginLeft: 4 },
  card: { borderRadius: 18 },
  version: { fontSize: 12.5, lineHeight: 16, textAlign: 'center' },
});
