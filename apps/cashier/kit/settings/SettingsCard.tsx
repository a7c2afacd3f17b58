/*
 * Draws a rounded card with an optional header above its children. The header holds a lead or an
 * icon, then the titles, then whatever belongs at the right. The title also serves as the key for
 * `useSettingMark`, whose ref goes on the whole card while the mark itself tints only the header.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { IconComponent } from '../icons/I';
import { MutedText, Text } from '../text/Text';
import { useThemeOnly } from '../theme/useTheme';
import { IconChip } from './IconChip';
import { useNarrowSettings } from './narrowSettings';
import { useSettingMark } from './settingMark';

/** A group of settings: white paper on the tray. */
export function SettingsCard(props: {
  title?: string;
  /**
   * Part of the header, which is drawn only with a title or `right`; a description or icon alone
   * does not show.
   */
  desc?: string;
  icon?: IconComponent;
  /** Stands in the icon's place. */
  lead?: ReactNode;
  right?: ReactNode;
  /** As high as the cards beside it. */
  fills?: boolean;
  /** False for rows that reach the edges. */
  pad?: boolean;
  testID?: string;
  children?: ReactNode;
}) {
  const theme = useThemeOnly();
  // Shared by header and body, so their contents start at the same edge. With `pad` false only the
  // body loses it.
  const margin = { paddingHorizontal: useNarrowSettings() ? 16 : 20 };
  const { icon: Icon } = props;
  const { row, isMarked } = useSettingMark(props.title);
  return (
    <View
      ref={row}
      testID={props.testID}
      style={[
        styles.card,
        props.fills && styles.fills,
        { backgroundColor: theme.surface, boxShadow: theme.liftShadow },
      ]}
    >
      {(props.title || props.right) && (
        <View
          style={[
            styles.header,
            margin,
            { borderColor: theme.rowRule },
            isMarked && { backgroundColor: theme.active },
          ]}
        >
          {props.lead ??
            (Icon && (
              <IconChip size={36}>
                <Icon size={18} color={theme.textSub} />
              </IconChip>
            ))}
          <View style={styles.titles}>
            {props.title && (
              <Text role="heading" style={styles.title}>
                {props.title}
              </Text>
            )}
            {props.desc && <MutedText style={styles.desc}>{props.desc}</MutedText>}
          </View>
          {props.right}
        </View>
      )}
      <View style={props.pad !== false && margin}>{props.children}</View>
    </View>
  );
}

/**
 * Clipping keeps the tinted header and rows without padding inside the rounded corners.
 */
const styles = StyleSheet.create({
  card: { borderRadius: 18, overflow: 'hidden' },
  fills: { flexGrow: 1, justifyContent: 'center' },
  header: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    alignContent: 'center',
    gap: 12,
    minHeight: 64,
    paddingVertical: 12,
    borderBottomWidth: 1,
  },
  // Beside a long word at the right, those of the title would be broken.
  titles: { flexGrow: 1, flexBasis: 100, maxWidth: '100%', gap: 1 },
  title: { fontSize: 16, lineHeight: 20, fontWeight: '700' },
  desc: { fontSize: 13, lineHeight: 18 },
});
