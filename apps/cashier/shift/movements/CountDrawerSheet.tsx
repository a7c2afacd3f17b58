/*
 * Records what was counted in the drawer in the middle of a shift, without moving any money or
 * closing the shift. The typed digits become a count, which is compared with the running report
 * unless the outlet counts blind. The verdict from that comparison appears while typing and again
 * in the toast after saving. The record goes out through a call that can also queue it.
 */
import { StyleSheet, View } from 'react-native';
import { recordTillMovementOrQueue } from '../../api/shift/recordTillMovement';
import type { Shift } from '../../api/shift/shifts';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { useAttempt } from '../../kit/load/useAttempt';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { useKept } from '../../payment/useKept';
import { useSession } from '../../session/SessionContext';
import { AllDrawersNote } from '../AllDrawersNote';
import { useCashCountBlind } from '../cashCount';
import { NoteRow } from '../NoteRow';
import { useRunningReport } from '../running/useRunningReport';
import { countVerdict } from './countVerdict';
import { DrawerAmountSheet } from './DrawerAmountSheet';
import type { DrawerForm } from './openDrawerSheet';

/** A look into the drawer while the shift goes on: what was found stays in its list. */
export function CountDrawerSheet(props: { opened: DrawerForm; shift: Shift; onClose: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const toast = useToast();
  const { opened, shift, onClose } = props;
  const { staffId: actorUserId } = useSession().session;
  const isBlind = useCashCountBlind(shift.outlet_id);
  const { report } = useRunningReport(shift);
  const [typed, setTyped] = useKept(opened, 'typed', '');
  const { busy, problem, setError, attempt } = useAttempt({ failedKey: 'till.saveFailed' });
  // An empty string turns into 0 here, which is why the checks below look at typed: "0" is a
  // count, "" is none.
  const counted = Number(typed);
  // Undefined for a blind count, and also while there is no report yet. In both cases no verdict
  // is formed, and the count can still be saved.
  const expected = isBlind ? undefined : report?.expected_cash;
  const verdict = typed !== '' && expected !== undefined ? countVerdict(t, counted, expected) : '';

  const save = async () => {
    if (typed === '') return setError(t('till.amountInvalid'));
    await attempt(async () => {
      // The event id comes with the opened form instead of being made here, so another try from
      // the same sheet carries the same id.
      const about = { clientEventId: opened.clientEventId, shiftId: shift.id, actorUserId, counted };
      // Entered as an opening of the drawer with amount 0, so the money found stands in counted
      // and not as a movement.
      await recordTillMovementOrQueue({ ...about, type: 'no_sale', amount: 0, reason: t('till.r.check') });
      // Without a verdict the toast merely says that the count was saved, so a blind count gives
      // nothing away here.
      toast.show(verdict || t('till.count.saved'), { tone: 'success' });
      onClose();
    });
  };
  return (
    <DrawerAmountSheet
      title={t('closeShift.title.count')}
      about={t('till.count.about')}
      typed={typed}
      onType={(digits) => {
        // The old problem goes with the next digit, as it was about the earlier entry.
        setError(null);
        setTyped(digits);
      }}
      save={{ testID: 'save-count', label: t('till.count.save') }}
      busy={busy}
      problem={problem}
      onSave={save}
      onClose={onClose}
    >
      <AllDrawersNote tills={report?.tills} />
      {!isBlind && (
        // Its place is kept, so that the keys don't jump.
        <View style={styles.verdict}>
          {verdict !== '' && (
            <NoteRow
              tone={counted === expected ? theme.tonesGreen : theme.tonesGold}
              icon={counted === expected ? I.Check : I.Info}
              text={verdict}
            />
          )}
        </View>
      )}
    </DrawerAmountSheet>
  );
}

const styles = StyleSheet.create({ verdict: { minHeight: 44 } });
