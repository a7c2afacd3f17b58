import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useCurrentLang, useT } from '../i18n/I18nProvider';
import { langToLocale } from '../i18n/lang';
import { clockAt } from '../kit/format/clock';
import { I, type IconComponent } from '../kit/icons/I';
import { LangSwitcher } from '../kit/LanguageSwitcher';
import { AppModal } from '../kit/modal/AppModal';
import { Backdrop } from '../kit/modal/Backdrop';
import { Press } from '../kit/Press';
import { anchoredMenuBox } from '../kit/sheet/popoverPlace';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { lockStaff } from '../session/staffSession';
import { useOutletName } from '../shell/outletLabel';
import type { Anchor } from '../shell/tablet/ProfileButton';
import { useShift } from '../shift/ShiftContext';

const WIDTH = 316;

/** Who works here since when, and how to hand the till over. */
export function ProfileMenu(props: {
  anchor: Anchor;
  name: string;
  role: string;
  onSignOut: () => void;
  onClose: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
  const window = useWindowDimensions();
  const outlet = useOutletName();
  const openedAt = useShift().shift?.opened_at;
  const { x, y, width, height } = props.anchor;
  const box = anchoredMenuBox({
    anchor: { x, y, w: width, h: height },
    width: WIDTH,
    windowW: window.width,
    bottom: window.height,
    align: 'right',
    gap: 8,
  });
  const then = (act: () => void) => () => {
    props.onClose();
    act();
  };
  return (
    <AppModal visible onRequestClose={props.onClose} label={props.name}>
      <Backdrop color="transparent" onPress={props.onClose} />
      <View style={[styles.menu, box, { backgroundColor: theme.modalSurface, boxShadow: theme.sheetShadow }]}>
        <View style={styles.who}>
          <Text numberOfLines={1} style={styles.name}>
            {props.name}
          </Text>
          <Text style={[styles.detail, { color: theme.textMuted }]}>
            {[props.role, outlet].filter(Boolean).join(' · ')}
          </Text>
          {openedAt && (
            <Text style={[styles.detail, { color: theme.textMuted }]}>
              {t('userMenu.shiftSinceTpl', { time: clockAt(openedAt, locale) })}
            </Text>
          )}
        </View>
        <View style={styles.language}>
          <LangSwitcher />
        </View>
        <Row icon={I.Users} label={t('userMenu.lockPos')} onPress={then(() => void lockStaff())} />
        <Row icon={I.Logout} label={t('userMenu.signOut')} onPress={then(props.onSignOut)} />
      </View>
    </AppModal>
  );
}

function Row(props: { icon: IconComponent; label: string; onPress: () => void }) {
  const { textSub } = useThemeOnly();
  const { icon: Icon } = props;
  return (
    <Press onPress={props.onPress} style={styles.row}>
      <Icon color={textSub} />
      <Text style={styles.label}>{props.label}</Text>
    </Press>
  );
}

const styles = StyleSheet.create({
  menu: { position: 'absolute', width: WIDTH, padding: 8, borderRadius: 20 },
  who: { paddingHorizontal: 12, paddingTop: 8, paddingBottom: 12 },
  name: { fontSize: 16, lineHeight: 20, fontWeight: '700' },
  detail: { fontSize: 13, lineHeight: 18 },
  language: { paddingHorizontal: 4, paddingBottom: 8 },
  row: { minHeight: 48, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 12 },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
});
