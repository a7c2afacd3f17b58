/*
 * Turns the groups from profileMenuGroups into titled blocks of menu rows. Most of a row's content
 * is looked up by its id through menuRow, while the language and the debug row have components of
 * their own. The caller's actions serve twice: they go into the choice of groups, and they are
 * what a pressed row calls.
 */
import { StyleSheet, View } from 'react-native';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { shopKey } from '../../i18n/shopKey';
import { I, type IconComponent } from '../../kit/icons/I';
import { LangSwitcher } from '../../kit/LanguageSwitcher';
import { Press } from '../../kit/Press';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { isDebugBuild } from '../../shell/debugOffline';
import { DebugOfflineRow } from './DebugOfflineRow';
import { type MenuRowId, menuRow, type ProfileMenuActions, profileMenuGroups } from './profileMenuRows';

/** What the till offers the person who works there. */
export function ProfileMenuList({ actions, onClose }: { actions: ProfileMenuActions; onClose: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  // Lets shopKey choose the wording of a label by the kind of shop; it is undefined while no
  // outlet is known.
  const vertical = useTillOutlet()?.vertical;
  const rowOf = (id: MenuRowId) => {
    if (id === 'language') return <LanguageRow key={id} />;
    if (id === 'debugOffline') return <DebugOfflineRow key={id} />;
    const row = menuRow(id);
    // An id without a row of its own stands for the kds element, which the caller supplies
    // ready-made and which is shown as it is.
    if (!row) return <View key={id}>{actions.kds}</View>;
    // The menu closes before the action runs, so whatever the action opens doesn't come up beneath
    // it. An action the caller left out does nothing more than close the menu.
    const act = () => {
      onClose();
      actions[row.action]?.();
    };
    return <Row key={id} icon={row.icon} label={t(shopKey(vertical, row.labelKey))} onPress={act} />;
  };
  return profileMenuGroups(actions, isDebugBuild()).map(({ id, titleKey, rows }) => (
    <View key={id} style={[styles.group, { borderColor: theme.rowRule }]}>
      {titleKey && (
        <MutedText role="heading" aria-level={2} style={styles.title}>
          {t(titleKey)}
        </MutedText>
      )}
      {rows.map(rowOf)}
    </View>
  ));
}

/**
 * Not pressable as a whole, unlike Row: only the switcher reacts, and choosing a language doesn't
 * call onClose.
 */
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
