/*
 * A single press marks the unit as out of order through `useOutOfOrder`, without asking for a
 * reason here. The row is disabled while that runs, and a failure appears as a note below it.
 */
import { StyleSheet } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Note } from '../../kit/settings/Note';
import { SubText } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useCan } from '../../session/permissions/useCan';
import { useOutOfOrder } from '../useOutOfOrder';

/** Takes a free unit out of use; its pane then asks what is wrong, and brings it back. */
export function BrokenRow({ outletId, tableId }: { outletId: string; tableId: string }) {
  const t = useT();
  const theme = useThemeOnly();
  const { busy, failure, mark } = useOutOfOrder(outletId, tableId);
  // Stands after the other hooks and is called on every render, so the early return never changes
  // their order. Without the right, nothing is drawn.
  if (!useCan('rental.unit.maintenance')) return null;
  return (
    <>
      <Press
        testID="unit-broken"
        label={t('rental.unit.markBroken')}
        disabled={busy}
        onPress={() => void mark('')}
        style={styles.row}
      >
        <I.Wrench size={18} color={theme.textSub} />
        <SubText style={styles.text}>{t('rental.unit.markBroken')}</SubText>
      </Press>
      {failure && <Note tone="danger">{failure}</Note>}
    </>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 44, marginTop: -12 },
  text: { flex: 1, fontSize: 14, lineHeight: 18, fontWeight: '500' },
});
