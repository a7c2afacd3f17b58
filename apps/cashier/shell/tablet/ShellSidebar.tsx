/*
 * Draws the navigation rail: the outlet at the top, a scrolling list of entries, an optional
 * drawer card and a settings tile at the bottom. Tile heights go through a loop of layout: the
 * list and its labels report their heights, both land in state, and railTileHeight turns them into
 * the height for the next render. The caller holds the selection, passes the active key in and
 * gets the pressed key back.
 */
import { memo, type ReactNode, useCallback, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Text } from '../../kit/text/Text';
import { useCashierTheme } from '../../kit/theme/useTheme';
import { OutletBadge } from '../OutletBadge';
import { useBadgeName } from '../outletLabel';
import { NavTile } from './NavTile';
import type { NavEntry } from './navEntries';
import { RAIL_TILE_GAP, railTileHeight } from './railTileHeight';

/**
 * Both the navKey of the settings tile and the key under which TabletFrame looks up the settings
 * view, so the two have to stay the same.
 */
export const SETTINGS_KEY = 'pengaturan';

export const ShellSidebar = memo(function ShellSidebar(props: {
  items: readonly NavEntry[];
  activeKey: string;
  onSelect: (key: string) => void;
  /** Without it there is no settings tile. */
  onOpenSettings?: (key: string) => void;
  /**
   * The settings tile stands outside the list, so its state does not come from activeKey.
   */
  settingsActive: boolean;
  outlet: { name: string; subtitle?: string };
  /** Stands under the entries, such as the card of the cash drawer. */
  drawer?: ReactNode;
}) {
  const t = useT();
  const { theme, sidebarExpanded: expanded } = useCashierTheme();
  const insets = useSafeAreaInsets();
  // Stays 0 until the first layout, so the first render asks for tile heights without a known list
  // height.
  const [listHeight, setListHeight] = useState(0);
  // Kept apart for the two widths, as their labels differ in line height: 18 when wide, 13 when
  // narrow. After a switch back, the height measured before is at hand at once.
  const [labelHeights, setLabelHeights] = useState({ wide: 0, narrow: 0 });
  const width = expanded ? 'wide' : 'narrow';
  const labelHeight = labelHeights[width];
  // Stays the same function while the width does, as the memoized tiles need.
  const noteLabel = useCallback(
    (height: number) => setLabelHeights((now) => (now[width] === height ? now : { ...now, [width]: height })),
    [width],
  );
  const { items, outlet } = props;
  const badgeName = useBadgeName(outlet.name);

  return (
    <View
      role="navigation"
      aria-label={t('sidebar.nav')}
      style={[
        styles.rail,
        {
          width: (expanded ? 232 : 96) + insets.left,
          paddingLeft: 8 + insets.left,
          paddingTop: insets.top,
          paddingBottom: 12 + insets.bottom,
        },
      ]}
    >
      <View
        accessibilityRole="header"
        aria-label={outlet.name}
        style={[styles.outlet, expanded && styles.wide]}
      >
        <OutletBadge name={badgeName} />
        {expanded && (
          <View style={styles.names}>
            <Text numberOfLines={1} style={styles.name}>
              {outlet.name}
            </Text>
            {outlet.subtitle && (
              <Text numberOfLines={1} style={[styles.subtitle, { color: theme.textMuted }]}>
                {outlet.subtitle}
              </Text>
            )}
          </View>
        )}
      </View>
      <ScrollView
        testID="shell-sidebar-nav"
        showsVerticalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        onLayout={({ nativeEvent }) => setListHeight(Math.round(nativeEvent.layout.height))}
        style={styles.list}
        contentContainerStyle={styles.entries}
      >
        {items.map((entry) => (
          <NavTile
            key={entry.key}
            navKey={entry.key}
            icon={entry.icon}
            label={t(entry.labelKey)}
            a11yLabel={t(entry.a11yKey)}
            badge={entry.badge}
            active={entry.key === props.activeKey}
            expanded={expanded}
            height={railTileHeight(listHeight, items.length, width, labelHeight)}
            onLabelLayout={noteLabel}
            theme={theme}
            onSelect={props.onSelect}
          />
        ))}
      </ScrollView>
      {props.drawer}
      {props.onOpenSettings && (
        <NavTile
          navKey={SETTINGS_KEY}
          icon={I.Settings}
          label={t('sidebar.pengaturan')}
          a11yLabel={t('sidebar.pengaturan')}
          active={props.settingsActive}
          expanded={expanded}
          height={railTileHeight(0, 1, width, labelHeight)}
          theme={theme}
          onSelect={props.onOpenSettings}
        />
      )}
    </View>
  );
});

/**
 * With 8 of padding on both sides the content is 232 - 16 = 216 or 96 - 16 = 80 wide, whatever the
 * left inset. The outlet is 64 high like the bar in TopBar, so the two line up.
 */
const styles = StyleSheet.create({
  rail: { flexShrink: 0, paddingRight: 8 },
  outlet: { height: 64, marginBottom: 8, alignItems: 'center', justifyContent: 'center' },
  wide: { flexDirection: 'row', justifyContent: 'flex-start', gap: 12, paddingHorizontal: 8 },
  names: { flex: 1 },
  name: { fontSize: 16, lineHeight: 20, fontWeight: '700' },
  subtitle: { fontSize: 12.5, lineHeight: 16 },
  list: { flex: 1 },
  entries: { flexGrow: 1, gap: RAIL_TILE_GAP },
});
