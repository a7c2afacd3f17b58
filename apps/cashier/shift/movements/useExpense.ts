import { outletClock } from '@meradin/domain/schedule/businessDay';
import { useState } from 'react';
import { translateApiError } from '../../api/http/translateApiError';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { commitReceiptPhoto } from '../../api/payment/commitReceiptPhoto';
import { recordExpense } from '../../api/shift/recordExpense';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import type { PickedImage } from '../../kit/media/pickedImage';
import { useToast } from '../../kit/toast/useToast';
import { useKept } from '../../payment/useKept';
import { useSession } from '../../session/SessionContext';
import {
  catatBiayaBlockedBy,
  type ExpenseSource,
  expenseDayChoices,
  legacyCategoryKey,
  paidAtFor,
} from './expenseRules';
import type { DrawerForm } from './openDrawerSheet';
import { useExpenseCategories } from './useExpenseCategories';

const EMPTY = {
  typed: '',
  categoryId: undefined as string | undefined,
  note: '',
  daysBack: 0,
  source: 'cash_outside' as ExpenseSource,
};
const BLOCKED_KEYS = { amount: 'expense.amountRequired', category: 'pg.block.category' };

/** Money that the business spent elsewhere than from the drawer. */
export function useExpense(opened: DrawerForm, outletId: string, onDone: () => void) {
  const t = useT();
  const toast = useToast();
  const { staffId } = useSession().session;
  const categories = useExpenseCategories();
  const clock = outletClock(useTillOutlet());
  const { clientEventId } = opened;
  const [fields, setFields] = useKept(opened, 'fields', EMPTY);
  const [photo, setPhoto] = useKept<PickedImage | null>(opened, 'photo', null);
  const [error, setError] = useState<string | null>(null);
  const [isBusy, setBusy] = useState(false);
  const { categoryId, source, daysBack, note } = fields;
  const amount = Number(fields.typed);
  const blocked = catatBiayaBlockedBy({ amount, categoryId, categoriesAvailable: categories.length > 0 });

  const save = useOneAtATime(async () => {
    setError(blocked && t(BLOCKED_KEYS[blocked]));
    if (blocked) return;
    setBusy(true);
    try {
      await recordExpense({
        clientEventId,
        outletId,
        actorUserId: staffId,
        category: legacyCategoryKey(categories.find(({ id }) => id === categoryId)),
        categoryId,
        amountMinor: amount,
        note,
        paymentSource: source,
        paidAt: paidAtFor(daysBack, clock),
      });
      if (photo) void commitReceiptPhoto({ kind: 'expense', clientEventId }, photo);
      toast.show(t('expense.savedTpl', { amount: fmtIDR(amount) }), { tone: 'success' });
      onDone();
    } catch (failure) {
      setError(translateApiError(failure, t, 'expense.saveFailed'));
    } finally {
      setBusy(false);
    }
  });

  return {
    fields,
    change: (next: Partial<typeof fields>) => {
      setError(null);
      setFields({ ...fields, ...next });
    },
    photo,
    setPhoto,
    categories,
    days: expenseDayChoices(clock),
    isReady: blocked === null,
    error,
    isBusy,
    save,
  };
}
