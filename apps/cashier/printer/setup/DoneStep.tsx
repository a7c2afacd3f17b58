/*
 * Shows one row for each offered role with the printer that now does it. The pairings come from
 * the stored record through a hook, so the rows follow a change made while they are on screen.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { PrinterPillView } from '../PrinterPillView';
import { useStationPairings } from '../registry';
import { ROLE_ICONS } from '../roleIcons';
import { type PrinterRole, printerOfRole } from '../roles';

/** Who prints what from now on. */
export function DoneStep({ offered }: { offered: readonly PrinterRole[] }) {
  const t = useT();
  const theme = useThemeOnly();
  const pairings = useStationPairings();
  return (
    <View style={styles.step}>
      {offered.map((role, at) => {
        // Without a kitchen printer of its own, the kitchen row names the receipt printer too.
        // With no printer at all, the name is a dash and the pill is left out.
        const device = printerOfRole(pairings, role);
        const Icon = ROLE_ICONS[role];
        return (
          <View key={role} style={[styles.row, at > 0 && styles.rule, { borderColor: theme.rowRule }]}>
            <Icon size={22} color={theme.textSub} />
            <View style={styles.words}>
              <MutedText style={styles.role}>{t(`printerSetup.roles.${role}`)}</MutedText>
              <Text style={styles.name}>{device?.name ?? '—'}</Text>
            </View>
            {device && <PrinterPillView printerId={device.id} />}
          </View>
        );
      })}
    </View>
  );
}

/**
 * The theme's border colour is set on every row, but only those after the first get a border
 * width.
 */
const styles = StyleSheet.create({
  step: { paddingVertical: 4 },
  row: { minHeight: 68, flexDirection: 'row', alignItems: 'center', gap: 14 },
  rule: { borderTopWidth: 1 },
  words: { flex: 1, gap: 1 },
  role: { fontSize: 13, lineHeight: 18 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
});
