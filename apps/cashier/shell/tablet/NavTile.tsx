/*
 * Draws one tile of the navigation rail, either narrow with the label under the icon or wide with
 * both in a row. It holds no state: colours, height and the active flag come in as props, and a
 * press hands navKey to onSelect. The label can report its measured height, from which the rail
 * works out the height it gives back to the tile.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import type { IconComponent } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import type { CashierTheme } from '../../kit/theme/cashierTheme';

/**
 * Memoized, so the caller has to keep onSelect, onLabelLayout and theme the same between renders.
 * The key goes in as navKey for this reason: a closure made for each tile would be new every time
 * and redraw it.
 */
export const NavTile = memo(function NavTile(props: {
  icon: IconComponent;
  label: string;
  a11yLabel: string;
  badge?: number;
  active: boolean;
  expanded: boolean;
  /**
   * Without it the tile is 44 high when expanded and 46 when narrow.
   */
  height?: number;
  /**
   * Gets the label's height rounded up to a whole number.
   */
  onLabelLayout?: (height: number) => void;
  theme: CashierTheme;
  navKey: string;
  onSelect: (key: string) => void;
}) {
  const { icon: Icon, active, expanded, theme, badge = 0, onLabelLayout } = props;
  const ink = active ? theme.brandText : theme.textSub;
  return (
    <Press
      label={badge > 0 ? `${props.a11yLabel}, ${badge}` : props.a11yLabel}
      selected={active}
      onPress={() => props.onSelect(props.navKey)}
      // Low tiles take the gap between them, too.
      reach={{ top: 1, bottom: 1 }}
      style={[
        styles.tile,
        expanded ? styles.wide : styles.narrow,
        { height: props.height ?? (expanded ? 44 : 46) },
      ]}
    >
      {active && (
        <View testID="rail-tile-fill" style={[styles.fill, { backgroundColor: theme.brandTint }]}>
          <View style={[styles.bar, { backgroundColor: theme.brandText }]} />
        </View>
      )}
      {/* In a browser a bare drawing would lie under the fill. */}
      <View>
        <Icon color={ink} strokeWidth={active ? 2.1 : 1.6} />
      </View>
      <Text
        numberOfLines={1}
        adjustsFontSizeToFit={!expanded}
        minimumFontScale={0.85}
        onLayout={onLabelLayout && (({ nativeEvent }) => onLabelLayout(Math.ceil(nativeEvent.layout.height)))}
        style={[expanded ? styles.wideLabel : styles.label, { color: ink }]}
      >
        {props.label}
      </Text>
      {badge > 0 && (
        <View style={[styles.badge, !expanded && styles.pinned, { backgroundColor: theme.countBadge.bg }]}>
          <Text style={[styles.count, { color: theme.countBadge.fg }]}>{badge}</Text>
        </View>
      )}
    </Press>
  );
});

/**
 * In the narrow form the pinned badge leaves the flow, so it does not push the icon and label up.
 * In the wide form it stands in the row, and the label's flex: 1 moves it to the right edge.
 */
const styles = StyleSheet.create({
  tile: { borderRadius: 14, flexShrink: 0 },
  narrow: { alignItems: 'center', justifyContent: 'center', gap: 1 },
  wide: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 14 },
  fill: {
    position: 'absolute',
    inset: 0,
    borderRadius: 14,
    overflow: 'hidden',
    pointerEvents: 'none',
  },
  bar: {
    position: 'absolute',
    left: 0,
    top: 12,
    bottom: 12,
    width: 3,
    borderTopRightRadius: 3,
    borderBottomRightRadius: 3,
  },
  label: { fontSize: 10, lineHeight: 13, fontWeight: '700', maxWidth: '100%' },
  wideLabel: { flex: 1, fontSize: 14, lineHeight: 18, fontWeight: '700' },
  badge: {
    minWidth: 18,
    height: 18,
    borderRadius: 9,
    paddingHorizontal: 5,
    alignItems: 'center',
    justifyContent: 'center',
  },
  pinned: { position: 'absolute', top: 2, right: 6 },
  count: { fontSize: 11, lineHeight: 14, fontWeight: '700' },
});
