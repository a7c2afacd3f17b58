/*
 * Draws one line of the features list: icon, name, description and switch, and while the feature
 * is on also a button to its settings panel. The row keeps no state of its own. A flick of the
 * switch only calls `onToggle`, and the value shown follows the `isOn` that the caller passes
 * next.
 */
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { shopKey } from '../../../i18n/shopKey';
import { I } from '../../../kit/icons/I';
import { Press } from '../../../kit/Press';
import { useNarrowSettings } from '../../../kit/settings/narrowSettings';
import { ToggleSwitch } from '../../../kit/settings/ToggleSwitch';
import { MutedText, Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { chooseSettingsPanel } from '../../../shell/settingsPanel';
import { FeatureState } from './FeatureState';
import type { Feature } from './features';

/** One feature with its switch; where it is on, also how it is set and the way to its page. */
export function FeatureRow(props: {
  feature: Feature;
  outlet: Outlet;
  isOn: boolean;
  /**
   * False locks the switch only; the way to the panel stays open.
   */
  canSwitch: boolean;
  last: boolean;
  onToggle: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const isNarrow = useNarrowSettings();
  const { feature, outlet, isOn } = props;
  // Renamed with capitals because JSX takes a lower-case tag for a built-in element.
  const { icon: Icon, panel, state: State } = feature;
  const name = t(`fitur.mod.${feature.module}.title`);
  // Built once and placed in one of two spots below: beside the texts, or under the row where the
  // settings are narrow. A feature without a state component, such as `titipan`, shows the plain
  // `fitur.set` text.
  const way = isOn && panel && (
    <Press
      label={t('fitur.setTpl', { name })}
      onPress={() => chooseSettingsPanel(panel)}
      style={[styles.way, isNarrow ? styles.below : styles.beside]}
    >
      {State ? <State outlet={outlet} /> : <FeatureState>{t('fitur.set')}</FeatureState>}
      <I.Chevron size={16} color={theme.textMuted} />
    </Press>
  );
  return (
    <View style={!props.last && [styles.rule, { borderColor: theme.rowRule }]}>
      <View style={styles.row}>
        <Icon size={22} color={theme.text} />
        <View style={styles.texts}>
          <Text style={styles.name}>{name}</Text>
          <MutedText style={styles.desc}>
            {t(shopKey(outlet.vertical, `fitur.mod.${feature.module}.desc`))}
          </MutedText>
        </View>
        {!isNarrow && way}
        <ToggleSwitch
          value={isOn}
          disabled={!props.canSwitch}
          accessibilityLabel={name}
          onChange={props.onToggle}
        />
      </View>
      {isNarrow && way}
    </View>
  );
}

/**
 * In `below`, the margin of 28 and the padding of 8 make 36, the same as the icon of 22 and the
 * gap of 14, so the state starts exactly under the name. The -12 takes back the bottom padding of
 * the row.
 */
const styles = StyleSheet.create({
  rule: { borderBottomWidth: 1 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 14, minHeight: 72, paddingVertical: 12 },
  texts: { flex: 1, minWidth: 0, gap: 1 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  desc: { fontSize: 13, lineHeight: 18 },
  way: {
    flexShrink: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    minHeight: 44,
    paddingHorizontal: 8,
  },
  // A long state wraps, and the name beside it stays in one piece.
  beside: { maxWidth: '60%' },
  below: { marginLeft: 28, marginTop: -12, marginBottom: 4 },
});
