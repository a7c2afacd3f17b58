import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { staffRoleLabelKey } from '../staffRoles';
import type { RosterStaff } from './rosterStaff';
import { StaffFace } from './StaffFace';

export function StaffRow(props: {
  staff: RosterStaff;
  selected: boolean;
  disabled?: boolean;
  onPress: () => void;
}) {
  const { staff, selected } = props;
  const theme = useThemeOnly();
  const t = useT();
  return (
    <Press
      label={staff.name}
      selected={selected}
      disabled={props.disabled}
      onPress={props.onPress}
      style={[
        styles.row,
        { borderColor: selected ? theme.text : 'transparent' },
        selected && { backgroundColor: theme.chip },
      ]}
    >
      <StaffFace staff={staff} />
      <View style={styles.who}>
        <Text numberOfLines={2} style={[styles.name, selected && styles.chosen]}>
          {staff.name}
        </Text>
        <Text numberOfLines={1} style={[styles.role, { color: theme.textMuted }]}>
          {t(staffRoleLabelKey(staff.role))}
        </Text>
      </View>
      {selected && <I.Check size={24} strokeWidth={2.4} />}
    </Press>
  );
}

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
  who: { flex: 1, minWidth: 0 },
  name: { fontSize: 17, lineHeight: 22, fontWeight: '600' },
  chosen: { fontWeight: '700' },
  role: { fontSize: 13, lineHeight: 18 },
});
