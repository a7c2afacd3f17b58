import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { staffRoleLabelKey } from '../staffRoles';
import type { RosterStaff } from './rosterStaff';
import { StaffFace } from './StaffFace';

/** One person in the phone's list; two share a row unless `wide`. */
export function StaffTile(props: {
  staff: RosterStaff;
  active: boolean;
  wide: boolean;
  onPress: () => void;
}) {
  const { staff, active } = props;
  const t = useT();
  const theme = useThemeOnly();
  return (
    <Press
      role="radio"
      label={staff.name}
      checked={active}
      onPress={props.onPress}
      style={[styles.tile, { backgroundColor: theme.chip }, props.wide ? styles.wide : styles.half]}
    >
      <StaffFace staff={staff} size={48} />
      <View style={styles.who}>
        <Text numberOfLines={3} style={styles.name}>
          {staff.name}
        </Text>
        <Text numberOfLines={1} style={[styles.role, { color: theme.textMuted }]}>
          {t(staffRoleLabelKey(staff.role))}
        </Text>
      </View>
    </Press>
  );
}

const styles = StyleSheet.create({
  tile: {
    minHeight: 72,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    padding: 10,
    borderRadius: 18,
  },
  wide: { width: '100%' },
  half: { width: '48.5%' },
  who: { flex: 1, minWidth: 0 },
  name: { fontSize: 15, lineHeight: 19, fontWeight: '600' },
  role: { fontSize: 12.5, lineHeight: 16 },
});
