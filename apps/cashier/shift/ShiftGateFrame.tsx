import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useT } from '../i18n/I18nProvider';
import { IconButton } from '../kit/controls/IconButton';
import { I } from '../kit/icons/I';
import { useIsPhone } from '../kit/phone/useIsPhone';
import { MutedText, Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useFirstScreen } from '../platform/firstScreen';
import { GateBar, GateChip } from '../session/gate/GateBar';
import { gateSlots } from '../session/gate/gateSlots';
import { APP_VERSION } from '../shell/update/appVersion';

/** Like the gate before it, with the person who has come in. On a phone the form fills what is left. */
export function ShiftGateFrame(props: {
  staffName: string;
  onLock: () => void;
  /** Leads back to the till that lies below. */
  onBack?: () => void;
  children: ReactNode;
}) {
  useFirstScreen();
  const t = useT();
  const theme = useThemeOnly();
  const insets = useSafeAreaInsets();
  const inside = { paddingTop: insets.top, paddingBottom: insets.bottom };
  const isPhone = useIsPhone();
  // biome-ignore lint/suspicious/noArrayIndexKey: they are the same from the start on.
  const exits = !props.onBack && gateSlots.shiftExits.map((Exit, at) => <Exit key={at} />);
  if (isPhone) {
    return (
      <View style={[styles.screen, inside, { backgroundColor: theme.surface }]}>
        <View style={styles.phoneBar}>
          <GateBar height={60}>
            {exits}
            {props.onBack ? (
              <IconButton icon={I.X} label={t('common.back')} onPress={props.onBack} />
            ) : (
              <IconButton icon={I.Logout} label={t('shiftGate.lock')} onPress={props.onLock} />
            )}
          </GateBar>
        </View>
        {props.children}
      </View>
    );
  }
  return (
    <ScrollView
      style={{ backgroundColor: theme.frameBg }}
      contentContainerStyle={[styles.page, inside]}
      keyboardShouldPersistTaps="handled"
    >
      <GateBar height={64}>
        <View style={[styles.who, { backgroundColor: theme.surface, boxShadow: theme.liftShadow }]}>
          <I.User size={18} color={theme.textSub} />
          <Text numberOfLines={1} style={styles.name}>
            {props.staffName}
          </Text>
        </View>
        {exits}
        {props.onBack ? (
          <GateChip icon={I.X} label={t('common.back')} onPress={props.onBack} />
        ) : (
          <GateChip icon={I.Logout} label={t('shiftGate.lock')} onPress={props.onLock} />
        )}
      </GateBar>
      <View style={styles.middle}>{props.children}</View>
      <View style={styles.foot}>
        <MutedText style={styles.version}>Meradin v{APP_VERSION}</MutedText>
      </View>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  phoneBar: { paddingLeft: 16, paddingRight: 4 },
  page: { flexGrow: 1, paddingHorizontal: 32 },
  middle: { flexGrow: 1, marginTop: 12, alignItems: 'center', justifyContent: 'center', paddingVertical: 16 },
  who: {
    maxWidth: 240,
    height: 44,
    paddingHorizontal: 14,
    borderRadius: 14,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
  },
  name: { flexShrink: 1, fontSize: 14, lineHeight: 20, fontWeight: '600' },
  foot: { height: 44, justifyContent: 'center' },
  version: { fontSize: 12.5, lineHeight: 16 },
});
