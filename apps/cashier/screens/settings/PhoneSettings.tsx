import { useLayoutEffect, useRef } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { KeyboardScrollView } from '../../kit/keyboard/KeyboardScrollView';
import { Press } from '../../kit/Press';
import { NarrowSettingsProvider } from '../../kit/settings/narrowSettings';
import { setSubPage } from '../../kit/settings/subPage';
import { Text } from '../../kit/text/Text';
import { RowGroups } from '../../shell/phone/RowGroups';
import { chooseSettingsPanel } from '../../shell/settingsPanel';
import { FoundRows } from './search/FoundRows';
import { MarkedSettings } from './search/MarkedSettings';
import { SettingsSearch } from './search/SettingsSearch';
import { panelStates } from './search/settingsIndex';
import { useSettingFacts } from './search/useSettingFacts';
import type { FoundSetting } from './search/useSettingsSearch';
import type { SettingsGroup, SettingsPanel } from './settingsPanels';

/** All that can be set as rows, or the panel that one of them has opened. */
export function PhoneSettings({
  groups,
  open,
  found,
  hasOwnHead,
}: {
  groups: readonly SettingsGroup[];
  open: SettingsPanel | undefined;
  found: readonly FoundSetting[] | null;
  /** On a small tablet, whose top bar leads to the views and not back. */
  hasOwnHead: boolean;
}) {
  const t = useT();
  const facts = useSettingFacts();
  if (open) return <OpenPanel key={open.id} panel={open} hasOwnHead={hasOwnHead} />;
  const rows = groups.map(({ title, panels }) => ({
    title,
    items: panels.map(({ id, labelKey, subKey, icon }) => ({
      id,
      icon,
      label: t(labelKey),
      // How it stands now tells more than what it is about.
      sub: (facts && panelStates[id]?.(facts)) || t(subKey),
    })),
  }));
  return (
    <View style={styles.fill}>
      <View style={styles.search}>
        <SettingsSearch />
      </View>
      <ScrollView keyboardShouldPersistTaps="handled" style={styles.fill} contentContainerStyle={styles.rows}>
        {found ? (
          <View>
            <FoundRows found={found} />
          </View>
        ) : (
          <RowGroups groups={rows} onOpen={(id) => chooseSettingsPanel(id)} />
        )}
      </ScrollView>
    </View>
  );
}

function OpenPanel({ panel, hasOwnHead }: { panel: SettingsPanel; hasOwnHead: boolean }) {
  const t = useT();
  const title = t(panel.labelKey);
  const backLabel = t('common.back');
  // Before the panel's own effects: one that has pages of its own names them itself.
  useLayoutEffect(() => {
    setSubPage({ view: 'pengaturan', title, onBack: () => chooseSettingsPanel('') });
    return () => setSubPage(null);
  }, [title]);
  const scroll = useRef<ScrollView>(null);
  const Panel = panel.component;
  return (
    <NarrowSettingsProvider>
      {hasOwnHead && !panel.fillsStage && (
        <Press label={backLabel} onPress={() => chooseSettingsPanel('')} style={styles.head}>
          <I.ArrowL />
          <Text role="heading" style={styles.title}>
            {title}
          </Text>
        </Press>
      )}
      {panel.fillsStage ? (
        <View style={styles.fill}>
          <Panel />
        </View>
      ) : (
        <KeyboardScrollView ref={scroll} style={styles.fill} contentContainerStyle={styles.page}>
          <MarkedSettings scroll={scroll}>
            <Panel />
          </MarkedSettings>
        </KeyboardScrollView>
      )}
    </NarrowSettingsProvider>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1, minHeight: 0 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 56, paddingHorizontal: 20 },
  title: { fontSize: 18, lineHeight: 24, fontWeight: '700' },
  search: { paddingTop: 16, paddingHorizontal: 16 },
  rows: { padding: 16, paddingBottom: 24, gap: 20 },
  page: { padding: 16, paddingBottom: 24 },
});
