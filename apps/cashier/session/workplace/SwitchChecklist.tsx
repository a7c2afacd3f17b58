/*
 * Shows the four conditions for leaving an outlet, each either ready or blocked. It only displays
 * the `SwitchState` it is given, and reads or changes nothing itself, so a new state has to come
 * from the parent.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { SwitchState } from './switchState';

/** What has to be finished before the device may go elsewhere. */
export function SwitchChecklist({ state }: { state: SwitchState }) {
  const t = useT();
  const theme = useThemeOnly();
  // `id` names the text of a ready row and `block` that of a blocked one. They differ just for the
  // connection: 'switch.ready.online' against 'switch.block.offline'. That row has no `hint`, so
  // nothing is looked up for it.
  const rows = [
    { id: 'online', blocked: !state.online, block: 'offline' },
    { id: 'unsent', blocked: state.unsent > 0, block: 'unsent', hint: true },
    { id: 'carts', blocked: state.unfinishedCarts, block: 'carts', hint: true },
    { id: 'shift', blocked: state.openShift, block: 'shift', hint: true },
  ];
  return (
    <View style={styles.list}>
      {rows.map(({ id, blocked, block, hint }) => {
        // With three unsent sales the row turns gold, its label gets n = 3, and the hint is
        // 'switch.block.unsentHint', or 'switch.block.needsShiftHint' if `needsShift` is set.
        const tone = blocked ? theme.tonesGold : theme.tonesGreen;
        // The capital letter matters: JSX takes a lowercase name for a built-in element, not for
        // this variable.
        const Mark = blocked ? I.Info : I.Check;
        return (
          <View key={id} style={styles.row}>
            <View style={[styles.mark, { backgroundColor: tone.bg }]}>
              <Mark size={16} color={tone.fg} strokeWidth={2.4} />
            </View>
            <View style={styles.fill}>
              <Text style={styles.label}>
                {blocked ? t(`switch.block.${block}`, { n: state.unsent }) : t(`switch.ready.${id}`)}
              </Text>
              {blocked && hint && (
                <MutedText style={styles.hint}>
                  {t(
                    block === 'unsent' && state.needsShift
                      ? 'switch.block.needsShiftHint'
                      : `switch.block.${block}Hint`,
                  )}
                </MutedText>
              )}
            </View>
          </View>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  list: { gap: 12 },
  row: { flexDirection: 'row', gap: 12 },
  mark: { width: 28, height: 28, borderRadius: 14, alignItems: 'center', justifyContent: 'center' },
  fill: { flex: 1, justifyContent: 'center' },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  hint: { fontSize: 13, lineHeight: 18 },
});
