import { ScrollView, StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { RowGroups } from '../../shell/phone/RowGroups';
import { chooseSettingsPanel } from '../../shell/settingsPanel';
import { FoundRows } from './search/FoundRows';
import { SettingsSearch } from './search/SettingsSearch';
import { panelStates } from './search/settingsIndex';
import { useSettingFacts } from './search/useSettingFacts';
import type { FoundSetting } from './search/useSettingsSearch';
import type { SettingsGroup } from './settingsPanels';

/** All that can be set as rows; each opens its panel in their place. */
export function PhoneSettings({
  groups,
  found,
}: {
  groups: readonly SettingsGroup[];
  found: readonly FoundSetting[] | null;
}) {
  const t = useT();
  const facts = useSettingFacts();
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

const styles = StyleSheet.create({
  fill: { flex: 1, minHeight: 0 },
  search: { paddingTop: 16, paddingHorizontal: 16 },
  rows: { padding: 16, paddingBottom: 24, gap: 20 },
});
