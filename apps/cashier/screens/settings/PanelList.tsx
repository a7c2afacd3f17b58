import { ScrollView, StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { SubText } from '../../kit/text/Text';
import { chooseSettingsPanel } from '../../shell/settingsPanel';
import { InTopBar } from '../../shell/tablet/InTopBar';
import { PanelEntry } from './PanelEntry';
import { FoundRows } from './search/FoundRows';
import { SettingsSearch } from './search/SettingsSearch';
import type { FoundSetting } from './search/useSettingsSearch';
import type { SettingsGroup } from './settingsPanels';

export const SETTINGS_LIST_WIDTH = 232;

/** What can be set, beside the panel that is open. */
export function PanelList(props: {
  groups: readonly SettingsGroup[];
  openId: string | undefined;
  found: readonly FoundSetting[] | null;
}) {
  const t = useT();
  return (
    <>
      <InTopBar>
        <SettingsSearch onPaper />
      </InTopBar>
      <ScrollView
        keyboardShouldPersistTaps="handled"
        style={[styles.list, props.found && styles.results]}
        contentContainerStyle={styles.groups}
      >
        {props.found ? (
          <View style={styles.entries}>
            <FoundRows found={props.found} />
          </View>
        ) : (
          props.groups.map(({ title, panels }) => (
            <View key={title} role="group" aria-label={title} style={styles.entries}>
              <SubText style={styles.title}>{title}</SubText>
              {panels.map(({ id, labelKey, icon }) => (
                <PanelEntry
                  key={id}
                  label={t(labelKey)}
                  icon={icon}
                  open={id === props.openId}
                  onPress={() => chooseSettingsPanel(id)}
                />
              ))}
            </View>
          ))
        )}
      </ScrollView>
    </>
  );
}

const styles = StyleSheet.create({
  list: { flexGrow: 0, flexShrink: 0, width: SETTINGS_LIST_WIDTH },
  results: { width: SETTINGS_LIST_WIDTH + 56 },
  groups: { paddingVertical: 20, paddingLeft: 16, gap: 16 },
  entries: { gap: 2 },
  title: { fontSize: 13, lineHeight: 18, fontWeight: '600', marginBottom: 4, marginLeft: 14 },
});
