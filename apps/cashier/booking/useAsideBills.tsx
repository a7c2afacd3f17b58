import { type ReactNode, useState } from 'react';
import { attachTabCustomer } from '../api/bills/tabsChanges';
import type { ActiveTab } from '../api/bills/tabsView';
import { translateApiError } from '../api/http/translateApiError';
import { useT } from '../i18n/I18nProvider';
import { useToast } from '../kit/toast/useToast';
import { AsideBillSheet } from './AsideBillSheet';
import { asideBills, recordOf, type SeatCandidate } from './seatPlan';

interface Question {
  guest: SeatCandidate;
  /** Still to be asked about, and those that turned out to be theirs. */
  bills: readonly ActiveTab[];
  theirs: readonly ActiveTab[];
  goOn: (theirs: readonly ActiveTab[]) => void;
}

/** Asks whose the bills at the other tables of a large party are, wherever it is told that they have come. */
export function useAsideBills(): {
  sheet: ReactNode;
  /** `open`: the outlet's bills. Goes on at once where nobody else could get their money. */
  ask: (guest: SeatCandidate, tableId: string, open: readonly ActiveTab[], goOn: Question['goOn']) => void;
} {
  const [asked, setAsked] = useState<Question | null>(null);
  const [bill, ...others] = asked?.bills ?? [];
  const sheet = asked && bill && (
    <AsideBillSheet
      bill={bill}
      guestName={recordOf(asked.guest).contact_name}
      onAnswer={(isTheirs) => {
        const theirs = isTheirs ? [...asked.theirs, bill] : asked.theirs;
        setAsked(others.length > 0 ? { ...asked, bills: others, theirs } : null);
        if (others.length === 0) asked.goOn(theirs);
      }}
      onClose={() => setAsked(null)}
    />
  );
  return {
    sheet,
    ask(guest, tableId, open, goOn) {
      const bills = asideBills(guest, tableId, open);
      if (bills.length > 0) setAsked({ guest, bills, theirs: [], goOn });
      else goOn([]);
    },
  };
}

/**
 * What they have paid ahead goes to the bill that has their name. Only once they sit there: whoever was refused must not
 * leave a name behind.
 */
export function useNameBills() {
  const t = useT();
  const toast = useToast();
  return async (bills: readonly ActiveTab[], guest: SeatCandidate): Promise<void> => {
    const { customer_id: customerId, contact_name: name } = recordOf(guest);
    try {
      for (const { id } of bills) await attachTabCustomer(id, customerId ?? null, name);
    } catch (error) {
      toast.show(translateApiError(error, t, 'tables.saveError'), { tone: 'warn' });
    }
  };
}
