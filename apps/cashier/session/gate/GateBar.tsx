/*
 * Draws the top bar of the gate: the badge and name of the place, a line about the connection, and
 * whatever buttons the caller passes as children. The chip below it is the shared look for such
 * buttons. The place comes from useGatePlace and the connection from useOnlineStatus, so the
 * caller supplies only the height and the buttons.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { useT } from '../../i18n/I18nProvider';
import type { IconComponent } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { OutletBadge } from '../../shell/OutletBadge';
import { useGatePlace } from './useGatePlace';

/** Where this till stands, and the ways out of the gate. */
export function GateBar({ height, children }: { height: number; children: ReactNode }) {
  const theme = useThemeOnly();
  const t = useT();
  // Any status other than 'offline' is shown as online.
  const offline = useOnlineStatus() === 'offline';
  // Either may be empty: the title then gives way to the product name, and the detail to the word
  // for online. Being offline goes before the detail, so the address of the place never hides it.
  const { title, detail } = useGatePlace();
  return (
    <View style={[styles.bar, { height }]}>
      <OutletBadge name={title} />
      <View style={styles.place}>
        <Text numberOfLines={1} style={styles.title}>
          {title || 'Meradin'}
        </Text>
        <View style={styles.line}>
          <View
            style={[
              styles.dot,
              { backgroundColor: offline ? theme.tonesGold.border : theme.tonesGreen.border },
            ]}
          />
          <MutedText numberOfLines={1} style={styles.detail}>
            {offline ? t('common.offline') : detail || t('common.online')}
          </MutedText>
        </View>
      </View>
      {children}
    </View>
  );
}

export function GateChip(props: {
  label: string;
  icon: IconComponent;
  /** Where the bar has no room for words. */
  iconOnly?: boolean;
  onPress: () => void;
}) {
  const theme = useThemeOnly();
  // JSX takes a lowercase tag for a built-in element, so the component needs a capitalised name
  // before it can be rendered.
  const { icon: Icon } = props;
  // The label goes to Press even when only the icon is drawn, so the button keeps its name without
  // visible words.
  return (
    <Press
      label={props.label}
      onPress={props.onPress}
      style={[styles.chip, { backgroundColor: theme.surface, boxShadow: theme.liftShadow }]}
    >
      <Icon size={18} color={theme.textSub} />
      {!props.iconOnly && (
        <Text numberOfLines={1} style={styles.chipText}>
          {props.label}
        </Text>
      )}
    </Press>
  );
}

/**
 * The contents sit at the bottom of the bar, so extra height becomes room above them.
 */
const styles = StyleSheet.create({
  bar: { alignSelf: 'stretch', flexDirection: 'row', alignItems: 'flex-end', gap: 8, paddingBottom: 4 },
  place: { flex: 1, minWidth: 0, marginLeft: 6, height: 44, justifyContent: 'center' },
  title: { fontSize: 16, lineHeight: 20, fontWeight: '700' },
  line: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  detail: { flexShrink: 1, fontSize: 12.5, lineHeight: 16 },
  chip: {
    height: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 14,
    borderRadius: 14,
  },
  chipText: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
