import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { Press } from '../../kit/Press';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { staffRoleLabelKey } from '../staffRoles';
import type { RosterStaff } from './rosterStaff';
import { StaffFace } from './StaffFace';

/** One person in the phone's list; two share a row unless `wide`. */
export function StaffTile(props: { staff: RosterStaff; wide: boolean; onPress: () => void }) {
  const { staff } = props;
  const t = useT();
  const theme = useThemeOnly();
  const isNarrow = useWindowDimensions().width < 380 && !props.wide;
  return (
    <Press
      role="radio"
      label={staff.name}
      checked={false}
      onPress={props.onPress}
      style={[
        styles.tile,
        { backgroundColor: theme.chip },
        props.wide ? styles.wide : styles.half,
        isNarrow && styles.narrow,
      ]}
    >
      <StaffFace staff={staff} size={isNarrow ? 40 : 48} />
      <View style={styles.who}>
        <Text numberOfLines={3} style={styles.name}>
          {staff.name}
        </Text>
        <MutedText numberOfLines={1} style={styles.role}>
          {t(staffRoleLabelKey(staff.role))}
        </MutedText>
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
  // On narrow phones two of a fixed share and the gap between them wouldn't fit.
  half: { flexBasis: '45%', flexGrow: 1, maxWidth: '48.5%' },
  // Leaves room for names like “Wicaksono”, which would break within the word.
  narrow: { gap: 8, padding: 8 },
  who: { flex: 1, minWidth: 0 },
  name: { fontSize: 15, lineHeight: 19, fontWeight: '600' },
  role: { fontSize: 12.5, lineHeight: 16 },
});
