import type { NewExpense } from '@meradin/wire/shift/expenses';
import { recordExpense } from '../../../api/shift/recordExpense';
import { newClientEventId } from '../../../api/write/clientEventId';
import { useT } from '../../../i18n/I18nProvider';
import { useKept } from '../../../payment/useKept';
import type { DrawerForm } from '../openDrawerSheet';
import { useExpenseCategories } from '../useExpenseCategories';

/** What of somebody's wages stays here for an advance that they had taken. */
export interface KeptAdvance {
  id: string;
  name: string;
  person: Pick<NewExpense, 'staff_user_id' | 'service_staff_id' | 'person_name'>;
  typed: string;
  owedMinor: number;
  /** The same for every try, so that the server takes it once. */
  clientEventId: string;
}

interface Wages {
  outletId: string;
  actorUserId: string;
  paidAt?: string | undefined;
  recurring?: NewExpense['recurring'];
}

/** Wages are a cost in full, also the part of them that was handed over weeks ago. */
export function useKeptAdvance(opened: DrawerForm, categoryId: string | undefined) {
  const t = useT();
  const [kept, setKept] = useKept<KeptAdvance | null>(opened, 'keptAdvance', null);
  const wages = useExpenseCategories().find(({ id }) => id === categoryId && categoryId !== undefined);
  const isWages = wages?.key === 'gaji';
  const amountMinor = isWages && kept ? Math.min(Number(kept.typed), kept.owedMinor) : 0;
  return {
    isWages,
    kept,
    amountMinor,
    choose: (next: Omit<KeptAdvance, 'clientEventId' | 'typed'> | null) =>
      setKept(next && { ...next, typed: String(next.owedMinor), clientEventId: newClientEventId() }),
    type: (typed: string) => kept && setKept({ ...kept, typed }),
    /** After the money that they get has been written down. */
    record: async (about: Wages) => {
      if (!kept || amountMinor === 0) return;
      const { clientEventId, person, name } = kept;
      const note = t('pg.kept.noteTpl', { name });
      const wagesKept = {
        category: 'gaji',
        categoryId,
        amountMinor,
        note,
        paymentSource: 'advance' as const,
      };
      await recordExpense({ ...about, ...wagesKept, clientEventId, person });
    },
  };
}

export type KeptAdvanceForm = ReturnType<typeof useKeptAdvance>;
