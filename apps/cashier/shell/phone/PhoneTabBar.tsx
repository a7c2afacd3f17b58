/*
 * Draws the bar of tabs at the bottom of the phone and reports presses by tab id. It holds no
 * selection itself: the caller passes the active id and changes it in answer to onTab. Held
 * sideways, the bar is lower and puts each word beside its icon.
 */
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Icon } from '../../kit/icons/Icon';
import { Press } from '../../kit/Press';
import { useIsSideways } from '../../kit/phone/useIsSideways';
import { Text } from '../../kit/text/Text';
import { usePhoneTheme } from '../../kit/theme/phoneTheme';
import { CountBadge } from './CountBadge';
import { LOW_TAB_BAR_HEIGHT, TAB_BAR_HEIGHT } from './tabBarHeight';

export interface PhoneTab {
  id: string;
  label: string;
  /** A name of `Icon`. */
  icon: string;
  /**
   * Left out or 0, no count is drawn.
   */
  badge?: number;
  /** What the badge counts, read aloud after the label. */
  badgeLabel?: string;
}

export function PhoneTabBar(props: {
  tabs: readonly PhoneTab[];
  /**
   * An id that no tab has leaves them all unlit.
   */
  active: string;
  onTab: (id: string) => void;
}) {
  const pt = usePhoneTheme();
  // Added to both the height and the bottom padding, so the tabs keep their room and stay above
  // the system's own strip. With an inset of 34 the padding is 42 upright and 34 sideways.
  const insets = useSafeAreaInsets();
  const isLow = useIsSideways();
  return (
    <View
      style={[
        styles.bar,
        isLow && styles.low,
        {
          height: (isLow ? LOW_TAB_BAR_HEIGHT : TAB_BAR_HEIGHT) + insets.bottom,
          paddingBottom: (isLow ? 0 : 8) + insets.bottom,
          backgroundColor: pt.surface,
          borderColor: pt.border,
        },
      ]}
    >
      {props.tabs.map((tab) => (
        <Tab
          key={tab.id}
          tab={tab}
          active={tab.id === props.active}
          isLow={isLow}
          onPress={() => props.onTab(tab.id)}
        />
      ))}
    </View>
  );
}

function Tab(props: {
  tab: PhoneTab;
  active: boolean;
  /** The word stands beside its icon. */
  isLow: boolean;
  onPress: () => void;
}) {
  const { tab, active, onPress } = props;
  const pt = usePhoneTheme();
  // Without a badgeLabel the count is seen but not read aloud. Label "Orders", badge 3 and
  // badgeLabel "3 open" are read as "Orders, 3 open".
  const { id, label, badge = 0, badgeLabel } = tab;
  const ink = active ? pt.acInk : pt.ink40;
  return (
    <Press
      testID={`phone-tab-${id}`}
      label={badge > 0 && badgeLabel ? `${label}, ${badgeLabel}` : label}
      selected={active}
      onPress={onPress}
      style={[styles.tab, props.isLow && styles.beside]}
    >
      <View style={[styles.pill, active && { backgroundColor: pt.acSoft }]}>
        <Icon name={tab.icon} size={21} color={ink} sw={active ? 2.1 : 1.8} />
        {badge > 0 && (
          <View style={styles.badge}>
            <CountBadge
              testID={`phone-tab-badge-${id}`}
              count={badge}
              fill={pt.dangerSoft}
              ink={pt.dangerInk}
            />
          </View>
        )}
      </View>
      <Text
        numberOfLines={1}
        adjustsFontSizeToFit
        minimumFontScale={0.7}
        style={[styles.label, { color: ink }, active && styles.activeLabel]}
      >
        {label}
      </Text>
    </Press>
  );
}

/**
 * Tabs share the width equally, whatever their words. A long label first shrinks, down to 0.7 of
 * its size, and is cut after that. The pill has its size when unlit, too, so lighting a tab
 * changes its colour and moves nothing.
 */
const styles = StyleSheet.create({
  bar: { flexShrink: 0, flexDirection: 'row', paddingTop: 5, paddingHorizontal: 8, borderTopWidth: 1 },
  low: { paddingTop: 0 },
  tab: { flex: 1, minWidth: 0, alignItems: 'center', gap: 3 },
  beside: { flexDirection: 'row', justifyContent: 'center', gap: 2 },
  pill: { width: 56, height: 32, borderRadius: 16, alignItems: 'center', justifyContent: 'center' },
  badge: { position: 'absolute', top: -2, right: 6 },
  label: { fontSize: 11, lineHeight: 14, fontWeight: '600', maxWidth: '100%' },
  activeLabel: { fontWeight: '700' },
});
