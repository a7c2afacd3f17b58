/*
 * Shows one person as a pressable row with face, name and role. It holds no state: `selected`
 * comes from the caller, and a press goes back through `onPress`. In a narrow row the face, the
 * spacing and the name shrink.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { staffRoleLabelKey } from '../staffRoles';
import type { RosterStaff } from './rosterStaff';
import { StaffFace } from './StaffFace';

export function StaffRow(props: {
  staff: RosterStaff;
  selected: boolean;
  /** Little room for a name. */
  narrow?: boolean;
  disabled?: boolean;
  onPress: () => void;
}) {
  const { staff, selected, narrow } = props;
  const theme = useThemeOnly();
  const t = useT();
  // The border is there even when transparent, so a row keeps its size when it is chosen. A narrow
  // row leaves out the check mark to save room, and shows the choice by border, background and a
  // bolder name.
  return (
    <Press
      label={staff.name}
      selected={selected}
      disabled={props.disabled}
      onPress={props.onPress}
      style={[
        styles.row,
        narrow && styles.narrow,
        { borderColor: selected ? theme.text : 'transparent' },
        selected && { backgroundColor: theme.chip },
      ]}
    >
      <StaffFace staff={staff} size={narrow ? 48 : 56} />
      <View style={styles.who}>
        <Text numberOfLines={2} style={[styles.name, narrow && styles.smaller, selected && styles.chosen]}>
          {staff.name}
        </Text>
        <MutedText numberOfLines={1} style={styles.role}>
          {t(staffRoleLabelKey(staff.role))}
        </MutedText>
      </View>
      {selected && !narrow && <I.Check size={24} strokeWidth={2.4} />}
    </Press>
  );
}

/**
 * `narrow` and `smaller` override only part of `row` and `name`, so they must come after them in
 * the style arrays.
 */
const styles = StyleSheet.create({
  row: {
    minHeight: 88,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 16,
    paddingLeft: 14,
    paddingRight: 18,
    borderRadius: 18,
    borderWidth: 2,
  },
  narrow: { minHeight: 80, gap: 12, paddingLeft: 12, paddingRight: 8 },
  smaller: { fontSize: 16, lineHeight: 21 },
  who: { flex: 1, minWidth: 0 },
  name: { fontSize: 17, lineHeight: 22, fontWeight: '600' },
  chosen: { fontWeight: '700' },
  role: { fontSize: 13, lineHeight: 18 },
});
