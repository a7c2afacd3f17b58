import { StyleSheet, View } from 'react-native';
import { correctFloat, type Shift } from '../../api/shift/shifts';
import { useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { useAttempt } from '../../kit/load/useAttempt';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { useKept } from '../../payment/useKept';
import { useCloseSize } from '../close/closeSize';
import { NoteRow } from '../NoteRow';
import { notifyShiftCashChanged } from '../shiftCashSignal';
import { AmountEntry } from './AmountEntry';
import type { DrawerForm } from './openDrawerSheet';

/** Somebody mistyped what lay in the drawer when the shift began: until it ends, that can be put right. */
export function FloatSheet(props: { opened: DrawerForm; shift: Shift; onClose: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const toast = useToast();
  const size = useCloseSize();
  const { opened, shift, onClose } = props;
  const [typed, setTyped] = useKept(opened, 'typed', String(shift.opening_float));
  const { busy, problem, setError, attempt } = useAttempt({ failedKey: 'till.saveFailed' });

  const save = async () => {
    if (typed === '') return setError(t('till.amountInvalid'));
    await attempt(async () => {
      await correctFloat(shift, Number(typed), opened.clientEventId);
      notifyShiftCashChanged();
      toast.show(t('till.float.savedTpl', { amount: fmtIDR(Number(typed)) }), { tone: 'success' });
      onClose();
    });
  };
  return (
    <ModalSheet
      open
      title={t('closeShift.row.opening')}
      subtitle={t('till.float.about')}
      onClose={busy ? undefined : onClose}
      footer={
        <PrimaryCta
          testID="save-float"
          label={t('till.float.save')}
          amount={typed === '' ? undefined : Number(typed)}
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
          proposed={shift.opening_float}
          onType={(digits) => {
            setError(null);
            setTyped(digits);
          }}
          onEnter={save}
          keyHeight={size.isPhone ? size.keyHeight : 60}
          room={size.isPhone ? size.room : 440}
          disabled={busy}
        />
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  parts: { gap: 10, paddingBottom: 8 },
});
