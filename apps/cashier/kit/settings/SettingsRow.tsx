/*
 * Draws one setting as a line: icon, label with badge, description and control. SettingsRow keeps
 * back onPress and testID for the outer element and hands all else to RowContent, which does the
 * drawing and asks hooks for the theme, the narrow mode and the mark. RowContent stands apart so
 * that ToggleRow can put the same line inside a switch, with no second button around it.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { IconComponent } from '../icons/I';
import { Press } from '../Press';
import { Text } from '../text/Text';
import { useThemeOnly } from '../theme/useTheme';
import { IconChip } from './IconChip';
import { useNarrowSettings } from './narrowSettings';
import { useSettingMark } from './settingMark';

export interface SettingsRowProps {
  icon?: IconComponent;
  label: string;
  badge?: ReactNode;
  desc?: string;
  /**
   * Gold also makes the description bolder; without it the text is muted.
   */
  descTone?: 'gold';
  /** The row's control. */
  children?: ReactNode;
  /**
   * Leaves out the rule below the row.
   */
  last?: boolean;
  /** Makes the whole row one button. */
  onPress?: () => void;
  testID?: string;
  /** Keeps the control at the far end when a narrow row puts it on a line of its own. */
  controlEnd?: boolean;
}

/** One line of a settings card. */
export function SettingsRow({ onPress, testID, ...row }: SettingsRowProps) {
  const content = <RowContent {...row} />;
  return onPress ? (
    <Press label={row.label} onPress={onPress} testID={testID}>
      {content}
    </Press>
  ) : (
    <View testID={testID}>{content}</View>
  );
}

export function RowContent({ icon: Icon, ...row }: Omit<SettingsRowProps, 'onPress' | 'testID'>) {
  const theme = useThemeOnly();
  const narrow = useNarrowSettings();
  const gold = row.descTone === 'gold';
  // The mark is found by the label's text, so labels have to differ among rows that share a mark.
  // The ref must sit on the outer View, since an empty one is never revealed.
  const mark = useSettingMark(row.label);
  // A marked row grows by this on both sides and pads itself by as much: -20 and 20 cancel out, so
  // only the background widens and the content stays put.
  const margin = narrow ? 16 : 20;
  return (
    <View
      ref={mark.row}
      style={[
        styles.row,
        narrow && styles.wrap,
        !row.last && styles.rule,
        { borderColor: theme.rowRule },
        // Up to the edges of its card.
        mark.isMarked && {
          backgroundColor: theme.active,
          marginHorizontal: -margin,
          paddingHorizontal: margin,
        },
      ]}
    >
      {Icon && (
        <IconChip size={36}>
          <Icon size={18} color={theme.textSub} />
        </IconChip>
      )}
      <View style={[styles.texts, narrow && styles.narrowTexts]}>
        <View style={styles.title}>
          <Text style={styles.label}>{row.label}</Text>
          {row.badge}
        </View>
        {row.desc && (
          <Text
            style={[
              styles.desc,
              gold && styles.strong,
              { color: gold ? theme.tonesGold.fg : theme.textMuted },
            ]}
          >
            {row.desc}
          </Text>
        )}
      </View>
      {row.children && (
        <View style={[styles.control, narrow && styles.narrowControl, row.controlEnd && styles.end]}>
          {row.children}
        </View>
      )}
    </View>
  );
}

/**
 * In a narrow row 300 wide, an icon of 36, texts of at least 160 and two gaps of 12 leave 80; a
 * wider control wraps below.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', columnGap: 12, minHeight: 64, paddingVertical: 12 },
  wrap: { flexWrap: 'wrap', alignContent: 'center', rowGap: 10 },
  rule: { borderBottomWidth: 1 },
  texts: { flex: 1, minWidth: 0, gap: 1 },
  narrowTexts: { minWidth: 160 },
  title: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  desc: { fontSize: 13, lineHeight: 18 },
  strong: { fontWeight: '600' },
  control: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  narrowControl: { flexShrink: 1, maxWidth: '100%' },
  end: { marginLeft: 'auto' },
});
