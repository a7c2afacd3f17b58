import { StyleSheet, View } from 'react-native';
import { recordTillMovementOrQueue } from '../../api/shift/recordTillMovement';
import type { Shift } from '../../api/shift/shifts';
import { useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { useAttempt } from '../../kit/load/useAttempt';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { useKept } from '../../payment/useKept';
import { useSession } from '../../session/SessionContext';
import { useCashCountBlind } from '../cashCount';
import { useCloseSize } from '../close/closeSize';
import { NoteRow } from '../NoteRow';
import { useRunningReport } from '../running/useRunningReport';
import { AmountEntry } from './AmountEntry';
import { countVerdict } from './countVerdict';
import type { DrawerForm } from './openDrawerSheet';

/** A look into the drawer while the shift goes on: what was found stays in its list. */
export function CountDrawerSheet(props: { opened: DrawerForm; shift: Shift; onClose: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const toast = useToast();
  const size = useCloseSize();
  const { opened, shift, onClose } = props;
  const { staffId: actorUserId } = useSession().session;
  const isBlind = useCashCountBlind(shift.outlet_id);
  const { report } = useRunningReport(shift);
  const [typed, setTyped] = useKept(opened, 'typed', '');
  const { busy, problem, setError, attempt } = useAttempt({ failedKey: 'till.saveFailed' });
  const counted = Number(typed);
  const expected = isBlind ? undefined : report?.expected_cash;
  const verdict = typed !== '' && expected !== undefined ? countVerdict(t, counted, expected) : '';

  const save = async () => {
    if (typed === '') return setError(t('till.amountInvalid'));
    await attempt(async () => {
      const about = { clientEventId: opened.clientEventId, shiftId: shift.id, actorUserId, counted };
      await recordTillMovementOrQueue({ ...about, type: 'no_sale', amount: 0, reason: t('till.r.check') });
      toast.show(verdict || t('till.count.saved'), { tone: 'success' });
      onClose();
    });
  };
  return (
    <ModalSheet
      open
      title={t('closeShift.title.count')}
      subtitle={t('till.count.about')}
      onClose={busy ? undefined : onClose}
      footer={
        <PrimaryCta
          testID="save-count"
          label={t('till.count.save')}
          inactive={typed === ''}
          busy={busy}
          onPress={save}
          style={styles.fill}
        />
      }
    >
      <View style={styles.parts}>
        {problem && <NoteRow tone={theme.tonesRose} icon={I.AlertTri} text={problem} alert />}
        <AmountEntry
          label={t('till.amount')}
          typed={typed}
          onType={(digits) => {
            setError(null);
            setTyped(digits);
          }}
          onEnter={save}
          keyHeight={size.isPhone ? size.keyHeight : 60}
          room={size.isPhone ? size.room : 440}
          disabled={busy}
        />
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
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  parts: { gap: 10, paddingBottom: 8 },
  verdict: { minHeight: 44 },
});
