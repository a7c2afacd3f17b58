import { useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { I, type IconComponent } from '../../kit/icons/I';
import { LangSwitcher } from '../../kit/LanguageSwitcher';
import { AppModal } from '../../kit/modal/AppModal';
import { Backdrop } from '../../kit/modal/Backdrop';
import { Press } from '../../kit/Press';
import { initials } from '../../kit/text/initials';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { isDebugBuild } from '../../shell/debugOffline';
import type { Anchor } from '../../shell/tablet/ProfileButton';
import { DebugOfflineRow } from './DebugOfflineRow';
import { PROFILE_MENU_W, profileMenuFrame } from './profileMenuFrame';
import { type MenuRowId, menuRow, type ProfileMenuActions, profileMenuGroups } from './profileMenuRows';
import { profileShiftSince } from './profileShiftSince';

export interface ProfileMenuProps {
  /** Of the button that opened it. */
  anchor: Anchor;
  name: string;
  role: string;
  /** Where the person works. */
  place: string;
  shiftOpenedAt?: string | null;
  actions: ProfileMenuActions;
  onClose: () => void;
}

/** Who works here since when, and what else the till offers them. */
export function ProfileMenu({ actions, onClose, ...who }: ProfileMenuProps) {
  const t = useT();
  const theme = useThemeOnly();
  const frame = profileMenuFrame(who.anchor, useWindowDimensions(), useSafeAreaInsets());
  const groups = profileMenuGroups(actions, isDebugBuild());

  const rowOf = (id: MenuRowId) => {
    if (id === 'language') return <LanguageRow key={id} />;
    if (id === 'debugOffline') return <DebugOfflineRow key={id} />;
    const row = menuRow(id);
    if (!row) return <View key={id}>{actions.kds}</View>;
    const act = () => {
      onClose();
      actions[row.action]?.();
    };
    return <Row key={id} icon={row.icon} label={t(row.labelKey)} onPress={act} />;
  };

  return (
    <AppModal visible onRequestClose={onClose} label={who.name}>
      <Backdrop color="transparent" onPress={onClose} />
      <View
        style={[styles.menu, frame, { backgroundColor: theme.modalSurface, boxShadow: theme.sheetShadow }]}
      >
        <Who {...who} />
        <ScrollView style={styles.scroll}>
          {groups.map(({ id, titleKey, rows }) => (
            <View key={id} style={[styles.group, { borderColor: theme.rowRule }]}>
              {titleKey && (
                <Text role="heading" aria-level={2} style={[styles.title, { color: theme.textMuted }]}>
                  {t(titleKey)}
                </Text>
              )}
              {rows.map(rowOf)}
            </View>
          ))}
        </ScrollView>
      </View>
    </AppModal>
  );
}

function Who(props: Pick<ProfileMenuProps, 'name' | 'role' | 'place' | 'shiftOpenedAt'>) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
  const [now] = useState(Date.now);
  const since = profileShiftSince(props.shiftOpenedAt, now, locale);
  const detail = [styles.detail, { color: theme.textMuted }];
  return (
    <View style={styles.who}>
      <View style={[styles.face, { backgroundColor: theme.brandTint }]}>
        <Text style={[styles.initials, { color: theme.brandText }]}>{initials(props.name) || '?'}</Text>
      </View>
      <View style={styles.texts}>
        <Text numberOfLines={1} style={styles.name}>
          {props.name}
        </Text>
        <Text numberOfLines={2} style={detail}>
          {[props.role, props.place].filter(Boolean).join(' · ')}
        </Text>
        {since && (
          <Text style={detail}>
            {t(since.h > 0 ? 'userMenu.shiftSinceTpl' : 'userMenu.shiftSinceMinTpl', since)}
          </Text>
        )}
      </View>
    </View>
  );
}

function LanguageRow() {
  const t = useT();
  const { textSub } = useThemeOnly();
  return (
    <View style={styles.row}>
      <I.Language color={textSub} />
      <Text style={styles.label}>{t('userMenu.language')}</Text>
      <View>
        <LangSwitcher />
      </View>
    </View>
  );
}

function Row({ icon: Icon, ...props }: { icon: IconComponent; label: string; onPress: () => void }) {
  const { textSub } = useThemeOnly();
  return (
    <Press onPress={props.onPress} style={styles.row}>
      <Icon color={textSub} />
      <Text style={styles.label}>{props.label}</Text>
    </Press>
  );
}

const styles = StyleSheet.create({
  menu: { position: 'absolute', width: PROFILE_MENU_W, borderRadius: 20, overflow: 'hidden' },
  who: { flexDirection: 'row', gap: 12, paddingHorizontal: 20, paddingTop: 18, paddingBottom: 14 },
  face: { width: 44, height: 44, borderRadius: 22, alignItems: 'center', justifyContent: 'center' },
  initials: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
  texts: { flex: 1, minWidth: 0, gap: 1 },
  name: { fontSize: 16, lineHeight: 21, fontWeight: '700' },
  detail: { fontSize: 13, lineHeight: 18 },
  scroll: { flexGrow: 0, flexShrink: 1 },
  group: { borderTopWidth: 1, paddingHorizontal: 8, paddingVertical: 6 },
  title: {
    paddingHorizontal: 12,
    paddingTop: 6,
    paddingBottom: 2,
    fontSize: 12,
    lineHeight: 16,
    fontWeight: '700',
  },
  row: { minHeight: 48, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 12 },
  label: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
});
