/*
 * Draws one row of the list of further views: icon tile, label with a line below it, an optional
 * count and a chevron. The row keeps no state; a press goes straight to the caller's onPress.
 */
import { StyleSheet, View } from 'react-native';
import { Icon } from '../../kit/icons/Icon';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { usePhoneTheme } from '../../kit/theme/phoneTheme';
import { CountBadge } from './CountBadge';
import type { MoreItem } from './moreGroups';

export function MoreRow(props: {
  item: MoreItem;
  /**
   * The first row has no line above it, so a line stands between rows but not at the top of the
   * group.
   */
  isFirst: boolean;
  /**
   * Left out or 0, there is no pill. A 3 is drawn and also read aloud after the label, as in
   * "Stock, 3".
   */
  badge?: number;
  onPress: () => void;
  testID?: string;
}) {
  const pt = usePhoneTheme();
  const { item, badge = 0 } = props;
  // Needs its capital letter to be used as a JSX tag. A string is a name for Icon; anything else
  // is drawn as a component.
  const Glyph = item.icon;
  return (
    <Press
      testID={props.testID ?? `phone-more-row-${item.id}`}
      label={badge > 0 ? `${item.label}, ${badge}` : item.label}
      onPress={props.onPress}
      style={styles.row}
    >
      <View style={[styles.tile, { backgroundColor: pt.acSoft }]}>
        {typeof Glyph === 'string' ? (
          <Icon name={Glyph} size={19} color={pt.acInk} />
        ) : (
          <Glyph size={19} color={pt.acInk} />
        )}
      </View>
      <View style={[styles.content, !props.isFirst && { borderTopWidth: 1, borderColor: pt.border }]}>
        <View style={styles.texts}>
          <Text numberOfLines={1} style={styles.label}>
            {item.label}
          </Text>
          <Text numberOfLines={2} style={[styles.sub, { color: pt.ink40 }]}>
            {item.sub}
          </Text>
        </View>
        {badge > 0 && (
          <View style={[styles.badge, { borderColor: pt.warningBorder }]}>
            <CountBadge
              testID={`phone-more-badge-${item.id}`}
              count={badge}
              fill={pt.warningSoft}
              ink={pt.warningInk}
            />
          </View>
        )}
        <Icon name="chevR" size={18} color={pt.ink40} />
      </View>
    </Press>
  );
}

/**
 * The dividing line belongs to `content`, not to `row`, so it starts beside the tile, 14 + 38 + 12
 * = 64 from the left edge. minWidth 0 lets long texts be cut instead of pushing the count and the
 * chevron out.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingLeft: 14 },
  tile: { width: 38, height: 38, borderRadius: 12, alignItems: 'center', justifyContent: 'center' },
  content: {
    flex: 1,
    minWidth: 0,
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingVertical: 10,
    paddingRight: 14,
  },
  texts: { flex: 1, minWidth: 0 },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
  sub: { fontSize: 12.5, lineHeight: 16 },
  badge: { borderWidth: 1, borderRadius: 10 },
});
