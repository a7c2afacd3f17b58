import { correctFloat, type Shift } from '../../api/shift/shifts';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { useAttempt } from '../../kit/load/useAttempt';
import { useToast } from '../../kit/toast/useToast';
import { useKept } from '../../payment/useKept';
import { withManager } from '../withManager';
import { DrawerAmountSheet } from './DrawerAmountSheet';
import type { DrawerForm } from './openDrawerSheet';

/** Somebody mistyped what lay in the drawer when the shift began: until it ends, that can be put right. */
export function FloatSheet(props: { opened: DrawerForm; shift: Shift; onClose: () => void }) {
  const t = useT();
  const toast = useToast();
  const { opened, shift, onClose } = props;
  const [typed, setTyped] = useKept(opened, 'typed', String(shift.opening_float));
  const { busy, problem, setError, attempt } = useAttempt({ failedKey: 'till.saveFailed' });

  const save = async () => {
    if (typed === '') return setError(t('till.amountInvalid'));
    await attempt(async () => {
      await withManager(t, (approval) => correctFloat(shift, Number(typed), opened.clientEventId, approval));
      toast.show(t('till.float.savedTpl', { amount: fmtIDR(Number(typed)) }), { tone: 'success' });
      onClose();
    });
  };
  return (
    <DrawerAmountSheet
      title={t('closeShift.row.opening')}
      about={t('till.float.about')}
      typed={typed}
      proposed={shift.opening_float}
      onType={(digits) => {
        setError(null);
        setTyped(digits);
      }}
      save={{
        testID: 'save-float',
        label: t('till.float.save'),
        amount: typed === '' ? undefined : Number(typed),
      }}
      busy={busy}
      problem={problem}
      onSave={save}
      onClose={onClose}
    />
  );
}
