/*
 * Draws each group as a title above a card with its rows, and hands a press back to the caller as
 * the row's id. It keeps no state: the groups, the badges and the way to a page come in as props,
 * while the colours come from the phone theme at each render.
 */
import { StyleSheet, View } from 'react-native';
import { Text } from '../../kit/text/Text';
import { usePhoneTheme } from '../../kit/theme/phoneTheme';
import { MoreRow } from './MoreRow';
import type { MoreGroup } from './moreGroups';

/** Titled cards of rows, each of which leads to a page. */
export function RowGroups(props: {
  groups: readonly MoreGroup[];
  /**
   * By the id of a row; one without an entry gets no badge number.
   */
  badges?: Partial<Record<string, number>> | undefined;
  onOpen: (id: string) => void;
}) {
  const pt = usePhoneTheme();
  // The title is also the React key, so two groups must not share one.
  return props.groups.map(({ title, items }) => (
    <View key={title} role="group" aria-label={title}>
      <Text style={[styles.title, { color: pt.ink60 }]}>{title}</Text>
      <View style={[styles.card, { backgroundColor: pt.surface, boxShadow: pt.liftShadow }]}>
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
  ));
}

const styles = StyleSheet.create({
  title: { fontSize: 13, lineHeight: 18, fontWeight: '600', marginBottom: 8, marginLeft: 4 },
  card: { borderRadius: 18 },
});
