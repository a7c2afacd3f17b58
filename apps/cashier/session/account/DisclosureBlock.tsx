/*
 * Draws a titled, coloured box with an icon, one bullet for each item and an optional closing
 * note. It holds no state, and the caller passes the theme in.
 */
import { StyleSheet, View } from 'react-native';
import type { IconComponent } from '../../kit/icons/I';
import { Text } from '../../kit/text/Text';
import type { CashierTheme } from '../../kit/theme/cashierTheme';

/** What a step that can't be undone does, point by point. */
export function DisclosureBlock(props: {
  theme: CashierTheme;
  tone: 'rose' | 'navy';
  icon: IconComponent;
  title: string;
  /**
   * Each text is also the React key of its line, so the items within one block need to differ.
   */
  items: readonly string[];
  note?: string;
}) {
  const { theme, tone, icon: Icon } = props;
  // Background, border and ink come from one tone, so they change together: rose for what is lost,
  // navy for what is kept, as DeletionDisclosure uses them.
  const { bg, fg, border } = tone === 'rose' ? theme.tonesRose : theme.tonesNavy;
  const ink = { color: fg };
  return (
    <View style={[styles.block, { backgroundColor: bg, borderColor: border }]}>
      <View style={styles.line}>
        <Icon size={18} color={fg} />
        <Text style={[styles.title, ink]}>{props.title}</Text>
      </View>
      {props.items.map((item) => (
        <Text key={item} style={[styles.item, ink]}>
          • {item}
        </Text>
      ))}
      {props.note && <Text style={[styles.note, ink]}>{props.note}</Text>}
    </View>
  );
}

const styles = StyleSheet.create({
  block: { gap: 4, padding: 14, borderRadius: 14 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 10, marginBottom: 2 },
  title: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '700' },
  item: { fontSize: 14, lineHeight: 20 },
  note: { marginTop: 4, fontSize: 13, lineHeight: 18, opacity: 0.85 },
});
