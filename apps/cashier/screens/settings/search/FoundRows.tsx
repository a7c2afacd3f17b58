import { StyleSheet, View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { Press } from '../../../kit/Press';
import { MutedText, SubText, Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { useStore } from '../../../platform/createStore';
import { chooseSettingsPanel, useSettingsPanel, useWantedRow } from '../../../shell/settingsPanel';
import { foundIn } from './searchSettings';
import { type FoundSetting, settingsQuery } from './useSettingsSearch';

/** What was found, each with how it is set now: for many that is all they wanted to know. */
export function FoundRows({ found }: { found: readonly FoundSetting[] }) {
  const t = useT();
  const theme = useThemeOnly();
  const query = useStore(settingsQuery);
  const open = useSettingsPanel();
  const row = useWantedRow();
  if (found.length === 0) return <SubText style={styles.none}>{t('settings.search.none')}</SubText>;
  return found.map((setting) => {
    const { key, panel, panelLabel, label, rowKey, value } = setting;
    const isOpen = panel === open && rowKey === row?.labelKey;
    return (
      <Press
        key={key}
        label={[label, panelLabel && t('settings.search.inTpl', { panel: panelLabel }), value]
          .filter(Boolean)
          .join(', ')}
        selected={isOpen}
        onPress={() => chooseSettingsPanel(panel, rowKey)}
        style={[styles.row, isOpen && { backgroundColor: theme.surface, boxShadow: theme.liftShadow }]}
      >
        <View style={styles.texts}>
          <Text style={styles.label}>
            {foundIn(label, query).map(({ text, isFound }, at) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: pieces of one text
              <Text key={at} style={isFound ? styles.found : styles.label}>
                {text}
              </Text>
            ))}
          </Text>
          {panelLabel !== '' && (
            <MutedText style={styles.place}>{t('settings.search.inTpl', { panel: panelLabel })}</MutedText>
          )}
        </View>
        {value && (
          <SubText numberOfLines={1} style={styles.value}>
            {value}
          </SubText>
        )}
      </Press>
    );
  });
}

const styles = StyleSheet.create({
  none: { fontSize: 14, lineHeight: 20, padding: 14 },
  row: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingVertical: 8,
    paddingHorizontal: 14,
    borderRadius: 14,
  },
  texts: { flex: 1, minWidth: 0 },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  found: { fontSize: 15, lineHeight: 20, fontWeight: '800' },
  place: { fontSize: 13, lineHeight: 18 },
  value: { maxWidth: '45%', fontSize: 13, lineHeight: 18, fontWeight: '600' },
});
