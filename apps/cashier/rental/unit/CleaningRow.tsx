/*
 * Lets staff see and change whether a rental unit needs cleaning. `CleaningNote` and `CleaningRow`
 * take the same props and exclude each other: the note renders when `uncleaned` is set, the row
 * when it isn't. Both write through `useCleaned`, which saves the new status and then refreshes
 * the outlet's tables. Neither keeps the status itself, so what they show changes only when the
 * parent passes a different `uncleaned`.
 */
import { StyleSheet, View } from 'react-native';
import { refreshTablesCache, setTableCleaning } from '../../api/tables/tables';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { useAttempt } from '../../kit/load/useAttempt';
import { Press } from '../../kit/Press';
import { Note } from '../../kit/settings/Note';
import { SubText } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { Uncleaned } from '../board/uncleaned';

interface CleaningProps {
  outletId: string;
  tableId: string;
  uncleaned: Uncleaned | undefined;
  clock: (second: number) => string;
}

/**
 * Each component that calls this gets its own `busy` and `problem`, so a failed save is reported
 * beside the button that caused it.
 */
function useCleaned({ outletId, tableId }: CleaningProps) {
  const { busy, problem, attempt } = useAttempt({ failedKey: 'tables.saveError' });
  const mark = (status: 'clean' | 'dirty') =>
    attempt(async () => {
      await setTableCleaning(tableId, status);
      // The refresh waits for the save, since tables fetched earlier could still carry the old
      // status. If the save rejects, this line isn't reached.
      await refreshTablesCache(outletId);
    });
  return { busy, problem, mark };
}

/** Before the next guests sit down: what the last ones have left there. */
export function CleaningNote(props: CleaningProps) {
  const t = useT();
  const { busy, problem, mark } = useCleaned(props);
  const { uncleaned, clock } = props;
  if (!uncleaned) return null;
  // With an end time there is nothing to press, only the time to read. A null `until` leads to the
  // button below.
  if (uncleaned.until !== null) {
    return <Note tone="gold">{t('rental.clean.untilTpl', { time: clock(uncleaned.until) })}</Note>;
  }
  return (
    <View style={styles.note}>
      <Note tone="gold">{t('rental.clean.note')}</Note>
      <GhostButton testID="unit-clean" disabled={busy} onPress={() => void mark('clean')}>
        {t('tables.markClean')}
      </GhostButton>
      {problem && <Note tone="danger">{problem}</Note>}
    </View>
  );
}

/** Says that somebody has to clean a free unit first. */
export function CleaningRow(props: CleaningProps) {
  const t = useT();
  const theme = useThemeOnly();
  const { busy, problem, mark } = useCleaned(props);
  if (props.uncleaned) return null;
  return (
    <>
      <Press
        testID="unit-dirty"
        label={t('tables.markDirty')}
        disabled={busy}
        onPress={() => void mark('dirty')}
        style={styles.row}
      >
        <I.Broom size={18} color={theme.textSub} />
        <SubText style={styles.text}>{t('tables.markDirty')}</SubText>
      </Press>
      {problem && <Note tone="danger">{problem}</Note>}
    </>
  );
}

const styles = StyleSheet.create({
  note: { gap: 8 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 44, marginTop: -12 },
  text: { flex: 1, fontSize: 14, lineHeight: 18, fontWeight: '500' },
});
