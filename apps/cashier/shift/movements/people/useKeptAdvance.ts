import type { NewExpense } from '@meradin/wire/shift/expenses';
import { recordExpense } from '../../../api/shift/recordExpense';
import type { RecurringDue } from '../../../api/shift/recurringDue';
import { newClientEventId } from '../../../api/write/clientEventId';
import { useT } from '../../../i18n/I18nProvider';
import { fmtIDR } from '../../../kit/format/money';
import { useKept } from '../../../payment/useKept';
import { askManager } from '../../../session/approval/askManager';
import type { ManagerApproval } from '../../../session/approval/useManagerPin';
import { useCan } from '../../../session/permissions/useCan';
import type { DrawerForm } from '../openDrawerSheet';
import { useExpenseCategories } from '../useExpenseCategories';

/** What of somebody's wages stays here for an advance that they had taken. */
export interface KeptAdvance {
  id: string;
  name: string;
  person: Pick<NewExpense, 'staff_user_id' | 'service_staff_id' | 'person_name'>;
  /** Null as long as nobody has. */
  typed: string | null;
  owedMinor: number;
  /** The same for every try, so that the server takes it once. */
  clientEventId: string;
}

interface Wages {
  outletId: string;
  actorUserId: string;
  paidAt?: string | undefined;
  recurring?: NewExpense['recurring'];
  /** What has paid the rest of them. */
  keptFrom?: string | undefined;
  /** Of whoever has agreed. */
  approval?: ManagerApproval | undefined;
}

/**
 * Wages are a cost in full, also the part of them that was handed over weeks ago. Of those that are due, what is paid and
 * what stays here make the whole, as long as nobody types both: `typed` is null until somebody has said what is paid.
 */
export function useKeptAdvance(
  opened: DrawerForm,
  categoryId: string | undefined,
  due: RecurringDue | null,
  typed: string | null,
) {
  const t = useT();
  const [kept, setKept] = useKept<KeptAdvance | null>(opened, 'keptAdvance', null);
  const wages = useExpenseCategories().find(({ id }) => id === categoryId && categoryId !== undefined);
  const isWages = wages?.key === 'gaji';
  const maySettle = useCan('staff.advance.settle');
  const owed = kept?.owedMinor ?? 0;
  const dueMinor = due?.amount_minor ?? 0;
  const unpaid = Math.max(0, dueMinor - Number(typed));
  // An advance that takes up all of the wages says nothing of how much of it stays here. Of a smaller one all does, unless
  // less is paid than is due: who gets all of that, or more, has worked longer.
  const isPart = dueMinor > 0 && (owed >= dueMinor || (unpaid > 0 && !due?.amount_varies));
  const proposed = isPart ? Math.min(unpaid, owed) : owed;
  const amountMinor = isWages && kept ? Math.min(Number(kept.typed ?? proposed), owed) : 0;
  return {
    isWages,
    kept,
    amountMinor,
    /** What is still owed then. */
    leftMinor: owed - amountMinor,
    /** In its field. */
    typed: kept?.typed ?? (proposed ? String(proposed) : ''),
    /** What is paid: until somebody types it, the rest of what is due. */
    paid: typed ?? (dueMinor > amountMinor ? String(dueMinor - amountMinor) : ''),
    /** What the amount is called: what stays here isn't part of it. */
    paidText: amountMinor > 0 && kept ? t('pg.kept.paidTpl', { name: kept.name }) : null,
    /**
     * On the button: what they get and what stays here are booked as their wages together. There before anything is typed,
     * or its line would move the keys under the finger.
     */
    fullText: (paidMinor: number) =>
      amountMinor > 0 && t('pg.kept.fullTpl', { amount: fmtIDR(paidMinor + amountMinor) }),
    choose: (next: Omit<KeptAdvance, 'clientEventId' | 'typed'> | null) =>
      setKept(next && { ...next, typed: null, clientEventId: newClientEventId() }),
    type: (typed: string) => kept && setKept({ ...kept, typed }),
    /** Before any money is written down. Null when a manager was needed and none agreed. */
    agree: async (): Promise<ManagerApproval | null | undefined> =>
      !kept || amountMinor === 0 || maySettle
        ? undefined
        : askManager({
            title: t('pg.kept.title'),
            subtitle: `${kept.name} · ${fmtIDR(amountMinor)}`,
            capability: 'staff.advance.settle',
            requireOnline: true,
            endsWithPin: true,
          }),
    /** After the money that they get has been written down. */
    record: async ({ approval, ...about }: Wages) => {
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
      await recordExpense({ ...about, ...wagesKept, clientEventId, person }, approval?.token);
    },
  };
}

export type KeptAdvanceForm = ReturnType<typeof useKeptAdvance>;
