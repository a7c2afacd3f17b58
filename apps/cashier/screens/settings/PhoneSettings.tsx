import { useLayoutEffect } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { KeyboardScrollView } from '../../kit/keyboard/KeyboardScrollView';
import { NarrowSettingsProvider } from '../../kit/settings/narrowSettings';
import { setSubPage } from '../../kit/settings/subPage';
import { RowGroups } from '../../shell/phone/RowGroups';
import { chooseSettingsPanel } from '../../shell/settingsPanel';
import type { SettingsGroup, SettingsPanel } from './settingsPanels';

/** All that can be set as rows, or the panel that one of them has opened. */
export function PhoneSettings({
  groups,
  open,
}: {
  groups: readonly SettingsGroup[];
  open: SettingsPanel | undefined;
}) {
  const t = useT();
  if (open) return <OpenPanel key={open.id} panel={open} />;
  const rows = groups.map(({ title, panels }) => ({
    title,
    items: panels.map(({ id, labelKey, subKey, icon }) => ({
      id,
      icon,
      label: t(labelKey),
      sub: t(subKey),
    })),
  }));
  return (
    <ScrollView style={styles.fill} contentContainerStyle={styles.rows}>
      <RowGroups groups={rows} onOpen={chooseSettingsPanel} />
    </ScrollView>
  );
}

function OpenPanel({ panel }: { panel: SettingsPanel }) {
  const title = useT()(panel.labelKey);
  // Before the panel's own effects: one that has pages of its own names them itself.
  useLayoutEffect(() => {
    setSubPage({ view: 'pengaturan', title, onBack: () => chooseSettingsPanel('') });
    return () => setSubPage(null);
  }, [title]);
  const Panel = panel.component;
  return (
    <NarrowSettingsProvider>
      {panel.fillsStage ? (
        <View style={styles.fill}>
          <Panel />
        </View>
      ) : (
        <KeyboardScrollView style={styles.fill} contentContainerStyle={styles.page}>
          <Panel />
        </KeyboardScrollView>
      )}
    </NarrowSettingsProvider>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1, minHeight: 0 },
  rows: { padding: 16, paddingBottom: 24, gap: 20 },
  page: { padding: 16, paddingBottom: 24 },
});
