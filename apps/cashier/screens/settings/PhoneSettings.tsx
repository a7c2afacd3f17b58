import { useLayoutEffect, useRef } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { KeyboardScrollView } from '../../kit/keyboard/KeyboardScrollView';
import { NarrowSettingsProvider } from '../../kit/settings/narrowSettings';
import { setSubPage } from '../../kit/settings/subPage';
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
}: {
  groups: readonly SettingsGroup[];
  open: SettingsPanel | undefined;
  found: readonly FoundSetting[] | null;
}) {
  const t = useT();
  const facts = useSettingFacts();
  if (open) return <OpenPanel key={open.id} panel={open} />;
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

function OpenPanel({ panel }: { panel: SettingsPanel }) {
  const title = useT()(panel.labelKey);
  // Before the panel's own effects: one that has pages of its own names them itself.
  useLayoutEffect(() => {
    setSubPage({ view: 'pengaturan', title, onBack: () => chooseSettingsPanel('') });
    return () => setSubPage(null);
  }, [title]);
  const scroll = useRef<ScrollView>(null);
  const Panel = panel.component;
  return (
    <NarrowSettingsProvider>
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
  search: { paddingTop: 16, paddingHorizontal: 16 },
  rows: { padding: 16, paddingBottom: 24, gap: 20 },
  page: { padding: 16, paddingBottom: 24 },
});
