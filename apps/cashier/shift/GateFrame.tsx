/*
 * Draws the screen around a gate's card: a bar with the place and the way out, and the caller's
 * content below. Place reads the names and the connection from hooks, while the staff name and the
 * lock action come in as props. Elsewhere than on a phone, this frame does the scrolling; on a
 * phone the content must do it itself, as GateCard does.
 */
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useOnlineStatus } from '../api/online/onlineStatus';
import { useT } from '../i18n/I18nProvider';
import { I, type IconComponent } from '../kit/icons/I';
import { Press } from '../kit/Press';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { OutletBadge } from '../shell/OutletBadge';
import { useMerchantName, useOutletName } from '../shell/outletLabel';

/** The tray on which a gate's card lies: above it where one is and who, with the ways out. */
export function GateFrame(props: {
  staffName: string;
  onLock: () => void;
  /**
   * GateCard asks useIsPhone itself, so the caller should pass the same answer. If they differ,
   * either nothing scrolls or one scroll view stands within another.
   */
  isPhone: boolean;
  children: ReactNode;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const insets = useSafeAreaInsets();
  const { isPhone } = props;
  // The insets are padding and not margin, so the background also reaches behind the system's
  // bars.
  return (
    <View
      style={[
        styles.screen,
        { backgroundColor: isPhone ? theme.surface : theme.frameBg },
        { paddingTop: insets.top, paddingBottom: insets.bottom },
      ]}
    >
      <View style={[styles.bar, isPhone && styles.phoneBar]}>
        <Place />
        {!isPhone && <Chip icon={I.User} label={props.staffName} />}
        <Chip icon={I.Logout} label={t('shiftGate.lock')} onPress={props.onLock} iconOnly={isPhone} />
      </View>
      {isPhone ? (
        props.children
      ) : (
        <ScrollView contentContainerStyle={styles.middle} keyboardShouldPersistTaps="handled">
          {props.children}
        </ScrollView>
      )}
    </View>
  );
}

/**
 * Without a merchant name, the outlet's name serves for the badge and the first line.
 */
function Place() {
  const t = useT();
  const theme = useThemeOnly();
  const outlet = useOutletName();
  const merchant = useMerchantName();
  // Any status other than 'online' counts as offline: the dot turns gold, and the offline text
  // takes the place of the outlet's name.
  const isOnline = useOnlineStatus() === 'online';
  const dot = isOnline ? theme.tonesGreen.border : theme.tonesGold.border;
  return (
    <View style={styles.place}>
      <OutletBadge name={merchant || outlet} />
      <View style={styles.names}>
        <Text numberOfLines={1} style={styles.merchant}>
          {merchant || outlet}
        </Text>
        <View style={styles.where}>
          <View style={[styles.dot, { backgroundColor: dot }]} />
          <Text numberOfLines={1} style={[styles.outlet, { color: theme.textMuted }]}>
            {isOnline ? outlet : t('shiftGate.offline')}
          </Text>
        </View>
      </View>
    </View>
  );
}

function Chip(props: { icon: IconComponent; label: string; onPress?: () => void; iconOnly?: boolean }) {
  const theme = useThemeOnly();
  const { icon: Icon, label, onPress, iconOnly } = props;
  // Later styles win: `square` replaces the padding of 14 by 0 and sets the width to 44, which
  // with the chip's height makes a square. It has neither background nor shadow.
  const look = [
    styles.chip,
    iconOnly ? styles.square : { backgroundColor: theme.surface, boxShadow: theme.liftShadow },
  ];
  const content = (
    <>
      <Icon size={18} color={theme.textSub} />
      {!iconOnly && (
        <Text numberOfLines={1} style={styles.label}>
          {label}
        </Text>
      )}
    </>
  );
  // Without an action the chip is a plain view and doesn't look pressable. With one, Press gets
  // the label even if only the icon is drawn, so the button still has a name.
  if (!onPress) return <View style={look}>{content}</View>;
  return (
    <Press label={label} onPress={onPress} style={look}>
      {content}
    </Press>
  );
}

/**
 * In `middle`, flexGrow lets a short card be centred and a tall one scroll. Its padding of 16
 * above and 60 below puts the card (60 - 16) / 2 = 22 above the true middle. In the bar, `place`
 * takes the spare width and may shrink, so long names are cut off before they push the chips out.
 */
const styles = StyleSheet.create({
  screen: { flex: 1 },
  bar: { height: 76, paddingHorizontal: 32, flexDirection: 'row', alignItems: 'center', gap: 8 },
  phoneBar: { height: 60, paddingLeft: 16, paddingRight: 4 },
  middle: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', padding: 16, paddingBottom: 60 },
  place: { flex: 1, minWidth: 0, flexDirection: 'row', alignItems: 'center', gap: 14 },
  names: { flexShrink: 1 },
  merchant: { fontSize: 16, lineHeight: 20, fontWeight: '700' },
  where: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  outlet: { flexShrink: 1, fontSize: 12.5, lineHeight: 16 },
  chip: {
    height: 44,
    maxWidth: 220,
    paddingHorizontal: 14,
    borderRadius: 14,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
  },
  square: { width: 44, paddingHorizontal: 0, justifyContent: 'center' },
  label: { flexShrink: 1, fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
